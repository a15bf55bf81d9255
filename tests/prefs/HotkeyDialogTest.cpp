#include <QLabel>
#include <QLineEdit>
#include <QTabBar>
#include <QToolTip>

#include "prefs/PrefsFixture.h"
#include "prefs/hotkeys/HotkeyDialogs.h"
#include "resources/Text.h"

namespace {

class HotkeyDialogTest : public PrefsFixture {
 protected:
  template <class Dialog>
  void open() {
    dialog = std::make_unique<Dialog>();
    dialog->show();
  }
  QTabBar& tabs() const { return *dialog->findChild<QTabBar*>(); }
  // On its tab.
  QLineEdit& field(const char* word) {
    auto& edit = named<QLineEdit>(*dialog, word);
    for (int tab = 0; !edit.isVisible() && tab < tabs().count(); ++tab) tabs().setCurrentIndex(tab);
    return edit;
  }
  void press(const char* word, Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    QTest::keyClick(&field(word), key, modifiers);
  }
  void clickBeside(const char* word, const char* button) {
    clock.advance(platform::kTimeToSee);  // the rows may have scrolled
    click(named(*dialog, field(word).objectName() + u'.' + button));
  }
  void apply() { click(captioned(*dialog, Text::Apply)); }
  // The question whether the first action is to give its key to the second.
  QStringList about(int textId, const char* key, const char* owner, const char* taker) const {
    return {QString(app.GetText(textId)).replace("%s", key) +
            QStringLiteral("\nIt belongs to \"%1\". Use it for \"%2\" instead?").arg(owner, taker)};
  }

  platform::TestClock clock;
  std::unique_ptr<QDialog> dialog;
};

}  // namespace

TEST_F(HotkeyDialogTest, EachPageIsSavedInItsOwnSetting) {
  open<CKeystrokeView>();
  int key = Qt::Key_F1;
  for (const char* word : {"ODDLOT", "SL", "NOTED", "STL14MAXB", "SBESTASKP8SEND", "SH5THASKSEND"})
    press(word, Qt::Key(key++), Qt::ControlModifier);
  apply();
  EXPECT_FALSE(dialog->isVisible());
  EXPECT_EQ(takeSent(),
            QStringList({"HV_KEYSTROKE_WINDOWS=Ctrl+F1,ODDLOT;", "HV_KEYSTROKE_ORDERENTRY=Ctrl+F2,SL;",
                         "HV_KEYSTROKE_ORDERBOOK=Ctrl+F3,NOTED;", "HV_KEYSTROKE_BUY=Ctrl+F4,STL14MAXB;",
                         "HV_KEYSTROKE_SELL=Ctrl+F5,SBESTASKP8SEND;", "HV_KEYSTROKE_SELLHOLD=Ctrl+F6,SH5THASKSEND;"}));

  open<CKeystrokeGlobalView>();
  press("CASHBALANCE", Qt::Key_F1);
  press("PXUP", Qt::Key_Up);
  press("CANCEL", Qt::Key_Delete);
  apply();
  EXPECT_EQ(takeSent(),
            QStringList({"HV_KEYSTROKE_GLOBAL_WINDOWS=F1,CASHBALANCE;", "HV_KEYSTROKE_GLOBAL_ORDERENTRY=Up,PXUP;",
                         "HV_KEYSTROKE_GLOBAL_ORDERBOOK=Delete,CANCEL;"}));
  EXPECT_EQ(alerts.take(), QStringList());
}

TEST_F(HotkeyDialogTest, AKeyThatEveryPadNeedsForItselfCannotBeAnActionOfThePads) {
  open<CKeystrokeView>();
  for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Enter, Qt::Key_Escape, Qt::Key_Space, Qt::Key_Slash}) {
    press("ORDERBUY", key);
    EXPECT_EQ(field("ORDERBUY").text(), "");
    press("CANCEL", key);
    EXPECT_EQ(field("CANCEL").text(), key == Qt::Key_Slash ? "/" : "") << "the order book has no use for it";
  }
  press("ORDERBUY", Qt::Key_Return, Qt::ControlModifier);
  EXPECT_EQ(field("ORDERBUY").text(), "Ctrl+Enter");
}

TEST_F(HotkeyDialogTest, EscBoundInAnEarlierVersionIsKeptButNotGivenAnew) {
  store("HV_KEYSTROKE_ORDERBOOK", "Esc,CANCEL;");
  open<CKeystrokeView>();
  EXPECT_EQ(field("CANCEL").text(), "Esc");
  press("DETAIL", Qt::Key_Escape);
  EXPECT_EQ(field("DETAIL").text(), "");
  EXPECT_TRUE(QToolTip::text().contains("Esc alone can't be a hotkey"));
  press("CANCEL", Qt::Key_F5);
  clickBeside("CANCEL", "undo");
  press("REFRESH", Qt::Key_F5);
  apply();
  EXPECT_EQ(takeSent(), QStringList({"HV_KEYSTROKE_ORDERBOOK=F5,REFRESH;Esc,CANCEL;"}));
  EXPECT_EQ(Zone::HongKong.keyAction("Esc"), "CANCEL");
}

TEST_F(HotkeyDialogTest, ThePriceWordsSayWhatTheirCaptionsSay) {
  open<CKeystrokeView>();
  const std::pair<const char*, const char*> rows[] = {{"B5THBID", "5th Bid"},
                                                      {"S3RDASK", "3rd Ask"},
                                                      {"SH4THBIDSEND", "4th Bid + Send"},
                                                      {"B2NDASKSEND", "2nd Ask + Send"},
                                                      {"STL12MAXS", "1/2 Max S"},
                                                      {"SBESTBIDM8SEND", "Best Bid - 8 & Send"},
                                                      {"SHBESTASKM10SLSEND", "Best Ask - 10 & SL & Send"}};
  for (const auto& [word, caption] : rows) EXPECT_EQ(field(word).accessibleName(), caption);
}

TEST_F(HotkeyDialogTest, CloseSavesNothing) {
  open<CKeystrokeView>();
  press("ORDERBUY", Qt::Key_F5);
  click(captioned(*dialog, Text::CloseButton));
  EXPECT_FALSE(dialog->isVisible());
  EXPECT_EQ(takeSent(), QStringList());
  EXPECT_EQ(Zone::HongKong.keyAction("F5"), "");
}

TEST_F(HotkeyDialogTest, HongKongRefusesADoubleKeyAtApplyAndShowsWhere) {
  store("HV_KEYSTROKE_WINDOWS", "F2,BUYINPUT;");
  open<CKeystrokeView>();
  press("SBESTBID", Qt::Key_F2);
  EXPECT_EQ(alerts.take(), QStringList());

  tabs().setCurrentIndex(1);
  alerts.confirms = false;
  apply();
  EXPECT_EQ(alerts.take(), about(Text::KeyDefinedTwice, "F2", "Window > Buy Input", "Sell Input > Best Bid"));
  EXPECT_TRUE(named<QLineEdit>(*dialog, "BUYINPUT").isVisible());
  EXPECT_EQ(takeSent(), QStringList());

  alerts.confirms = true;
  apply();
  EXPECT_EQ(takeSent(), QStringList({"HV_KEYSTROKE_WINDOWS=", "HV_KEYSTROKE_SELL=F2,SBESTBID;"}));
}

TEST_F(HotkeyDialogTest, ADoubleKeyIsOfferedToTheActionThatGotItLast) {
  open<CKeystrokeView>();
  press("SBESTBID", Qt::Key_F2);
  press("BUYINPUT", Qt::Key_F2);
  alerts.take();
  apply();
  EXPECT_EQ(alerts.take(), about(Text::KeyDefinedTwice, "F2", "Sell Input > Best Bid", "Window > Buy Input"));
}

TEST_F(HotkeyDialogTest, GlobalRefusesATakenKeyAtOnce) {
  store("HV_KEYSTROKE_GLOBAL_WINDOWS", "F2,BUYINPUT;Ctrl+B,ORDERBOOK;");
  store("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "F5,ORDERBUY;");
  open<CKeystrokeGlobalView>();
  press("ORDERBUY", Qt::Key_F5);
  EXPECT_EQ(alerts.take(), QStringList()) << "its own key";

  alerts.confirms = false;
  press("ORDERBUY", Qt::Key_F2);
  EXPECT_EQ(alerts.take(), about(Text::KeyAlreadyDefined, "F2", "Window > Buy Input", "Place Order > Buy Button"));
  EXPECT_EQ(field("ORDERBUY").text(), "F5");
  press("ORDERBUY", Qt::Key_B, Qt::ControlModifier);
  EXPECT_EQ(alerts.take(), about(Text::KeyAlreadyDefined, "Ctrl+B", "Window > Order Book", "Place Order > Buy Button"));
  EXPECT_EQ(field("ORDERBUY").text(), "F5") << "not the Ctrl that went down first";
  EXPECT_EQ(field("BUYINPUT").text(), "F2");

  alerts.confirms = true;
  press("ORDERBUY", Qt::Key_F2);
  EXPECT_EQ(alerts.take().size(), 1);
  EXPECT_EQ(field("ORDERBUY").text(), "F2");
  EXPECT_EQ(field("BUYINPUT").text(), "");

  clickBeside("ORDERBUY", "clear");
  press("REFRESH", Qt::Key_F5);
  apply();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(takeSent(), QStringList({"HV_KEYSTROKE_GLOBAL_WINDOWS=Ctrl+B,ORDERBOOK;",
                                     "HV_KEYSTROKE_GLOBAL_ORDERENTRY=", "HV_KEYSTROKE_GLOBAL_ORDERBOOK=F5,REFRESH;"}));
}

TEST_F(HotkeyDialogTest, TheKeyOfAnActionWithoutAFieldCanBeTaken) {
  app.m_nUserLevel = 0;
  store("HV_KEYSTROKE_WINDOWS", "Ctrl+M,MINIQUOTE;");
  open<CKeystrokeView>();
  alerts.confirms = false;
  press("BUYINPUT", Qt::Key_M, Qt::ControlModifier);
  EXPECT_EQ(field("BUYINPUT").text(), "");
  alerts.confirms = true;
  press("BUYINPUT", Qt::Key_M, Qt::ControlModifier);
  EXPECT_EQ(alerts.take().size(), 2);
  apply();
  EXPECT_EQ(takeSent(), QStringList({"HV_KEYSTROKE_WINDOWS=Ctrl+M,BUYINPUT;"}));
}

TEST_F(HotkeyDialogTest, UndoBringsBackTheFirstKeyUnlessItIsTaken) {
  store("HV_KEYSTROKE_WINDOWS", "F2,BUYINPUT;");
  store("HV_KEYSTROKE_GLOBAL_WINDOWS", "F2,BUYINPUT;");
  for (const Zone zone : Zone::both()) {
    zone.isGlobal() ? open<CKeystrokeGlobalView>() : open<CKeystrokeView>();
    press("BUYINPUT", Qt::Key_F3);
    press("DETAIL", Qt::Key_F2);
    alerts.confirms = false;
    clickBeside("BUYINPUT", "undo");
    EXPECT_EQ(alerts.take(), about(Text::KeyAlreadyDefined, "F2", "Order Book > Detail", "Window > Buy Input"));
    EXPECT_EQ(field("BUYINPUT").text(), "F3");

    clickBeside("DETAIL", "undo");
    EXPECT_EQ(field("DETAIL").text(), "");
    clickBeside("BUYINPUT", "undo");
    EXPECT_EQ(field("BUYINPUT").text(), "F2");
    EXPECT_EQ(dialog->focusWidget(), &field("BUYINPUT"));
  }
}

TEST_F(HotkeyDialogTest, ABeginnerSeesWhatIsLockedAndWhy) {
  app.m_nUserLevel = 0;
  store("HV_KEYSTROKE_BUY", "F6,B2NDBID;");
  open<CKeystrokeView>();
  EXPECT_EQ(field("B2NDBID").text(), "F6");
  EXPECT_FALSE(field("B2NDBID").isEnabled() || named(*dialog, "B2NDBID.clear").isEnabled());
  for (int tab = 0; tab < tabs().count(); ++tab) {
    tabs().setCurrentIndex(tab);
    EXPECT_EQ(named<QLabel>(*dialog, "editionNote").isVisible(), tab != 1);
  }

  for (const bool isRunning : {false, true}) {
    file("ACCOUNTQUOTE_LISTSINGLE",
         QByteArray("<ANSWER AccountID='U1' QuoteProvider='ETNet' WithinRanage='") + (isRunning ? "Y" : "N") + "'/>");
    open<CKeystrokeView>();
    EXPECT_EQ(field("B2NDBID").isEnabled(), isRunning);
  }
}

TEST_F(HotkeyDialogTest, FitsALowScreenAndScrollsToTheFieldInUse) {
  open<CKeystrokeView>();
  dialog->resize(dialog->width(), 400);
  EXPECT_EQ(dialog->height(), 400);
  tabs().setCurrentIndex(3);
  QLineEdit& last = field("BBESTBIDP10SLSEND");
  field("BBESTBID").setFocus();
  for (int tab = 0; tab < 60 && dialog->focusWidget() != &last; ++tab)
    QTest::keyClick(dialog->focusWidget(), Qt::Key_Tab);
  EXPECT_EQ(dialog->focusWidget(), &last);
  EXPECT_FALSE(last.visibleRegion().isEmpty());
}

TEST_F(HotkeyDialogTest, WithoutALinkKeysHoldButAreNotCalledSaved) {
  open<CKeystrokeView>();
  press("ORDERBUY", Qt::Key_F5);
  gate.connected = false;
  apply();
  EXPECT_TRUE(alerts.take().value(0).contains(u"not saved yet"));
  EXPECT_EQ(Zone::HongKong.keyAction("F5"), "ORDERBUY");

  gate.connected = true;
  app.m_mainStorage.settings.request();
  EXPECT_EQ(takeSent().value(0), "HV_KEYSTROKE_ORDERENTRY=F5,ORDERBUY;");
}
