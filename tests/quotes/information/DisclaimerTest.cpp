#include <QTextEdit>

#include "quotes/disclaimers/Disclaimers.h"
#include "quotes/information/InformationFixture.h"
#include "resources/Text.h"
#include "support/Dialogs.h"

namespace {

using Disclaimers = InformationFixture;

TEST_F(Disclaimers, TheLinksOfTheStatusBarOpenThemInTheUsersLanguage) {
  const struct {
    int language, linkText;
    const char* text;
  } cases[] = {{0, Text::BasicMarketPrice, "BASIC MARKET PRICE (BMP)\nThe Basic"},
               {0, Text::Disclaimer, "failures.\n\nNorthbound Trading Quote\n\n"},
               {2, Text::BasicMarketPrice, "\n\n免责声明\nNorla"}};
  for (const auto& one : cases) {
    speak(one.language);
    QString shown;
    inNextDialog([&](QWidget& dialog) {
      shown = dialog.findChild<QTextEdit*>()->toPlainText();
      dialog.close();
    });
    button(app.mainFrame().statusPanes(), app.GetText(one.linkText)).click();
    EXPECT_TRUE(shown.contains(one.text)) << qPrintable(shown);
  }
}

TEST_F(Disclaimers, ABrokersTextIsPlainAndHasItsLines) {
  CCorvanMartDisclaimerDlg dialog;
  dialog.SetText("<b>one|two\r\nthree");
  EXPECT_EQ(dialog.findChild<QTextEdit*>()->toPlainText(), "<b>one\ntwo\nthree");
}

}  // namespace
