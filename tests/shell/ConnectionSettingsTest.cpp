// The dialog with the trading servers.
#include <QLineEdit>
#include <QPushButton>

#include "core/Deployment.h"
#include "resources/Text.h"
#include "shell/dialogs/CConnectionDlg.h"
#include "shell/dialogs/MessageDialog.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ShellFixture.h"

namespace {

struct ConnectionSettings : ShellFixture {
  CConnectionDlg dialog{*app.m_pLogonInfo};

  ConnectionSettings() { dialog.show(); }
  void fill(const QStringList& texts) {
    const char* fields[] = {"address1", "port1", "address2", "port2", "address3", "port3"};
    for (int i = 0; i < 6; ++i) dialog.findChild<QLineEdit*>(fields[i])->setText(texts.value(i));
  }
  void press(const char* button) { dialog.findChild<QPushButton*>(button)->click(); }
};

}  // namespace

TEST_F(ConnectionSettings, TellWhatIsWrongAndGoThere) {
  const struct {
    QStringList texts;
    int textId;
    const char* focus;
  } cases[] = {{{}, Text::FillInOneServer, "address1"},
               {{"a", "1", "b"}, Text::FillInServerAndPort, "address2"},
               {{"a", "1", "", "", "", "7"}, Text::FillInServerAndPort, "address3"},
               {{"a", "1", "b", "0"}, Text::InvalidPort, "port2"},
               {{"a", "1", "", "", "c", "65535"}, Text::InvalidPort, "port3"}};
  for (const auto& c : cases) {
    fill(c.texts);
    QString told;
    inNextDialog([&](QWidget& alert) {
      told = static_cast<MessageDialog&>(alert).GetPlainText();
      static_cast<QDialog&>(alert).accept();
    });
    press("save");
    EXPECT_EQ(told, app.GetText(c.textId));
    EXPECT_EQ(dialog.focusWidget()->objectName(), c.focus);
    EXPECT_TRUE(dialog.isVisible());
  }
}

TEST_F(ConnectionSettings, KeepTheServersForTheNextStart) {
  fill({"", "", " two.example ", "8443"});
  press("save");
  EXPECT_FALSE(dialog.isVisible());
  const CLogonInfo next;
  ASSERT_EQ(next.BuildServerList().size(), 1u);
  EXPECT_EQ(next.ServerSlot(2).text, "two.example:8443");
}
