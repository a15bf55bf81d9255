// Orders that are refused for want of a service, and the offer that follows.
#include <QCheckBox>
#include <QPushButton>

#include "model/options/OptionValues.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/frame/ServiceConsent.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ShellFixture.h"

namespace {

struct ServiceOffer : ShellFixture {
  ServiceOffer() {
    app.m_windows.provide<PlainView>(WindowKind::AdditionalServicesView);
    file("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS><ROW AccountID='H1' AccountType='M'/></ANSWERS>");
    file("SERVICES_LISTBYACCOUNTID",
         "<ANSWERS><ROW ServiceID='S1' OpenFor='NY' PopupMsg1='Borrow &lt;b&gt;more&lt;/b&gt;?'/></ANSWERS>");
    file("SERVICESPOPUP_LISTALL", "<ANSWERS><ROW ServiceID='S1' RejectCode='50999'/></ANSWERS>");
    file("ORDERS_LISTBYACCOUNTID",
         "<ANSWERS><ROW OrderNo='7' AccountID='H1' AccountType='M' RejectCode='50999' StatusFlag='NCN' VersionNo='1'/>"
         "<ROW OrderNo='8' AccountID='H1' AccountType='M' RejectCode='50999' StatusFlag='NNN' "
         "VersionNo='1'/></ANSWERS>");
  }
  void answerOrder(const char* answer) {
    CheckOrderServiceReply(XmlNode::parse(QByteArray(answer)));
    settle();
  }
  bool isServiceWindowOpen() const { return app.m_windows.find(WindowKind::AdditionalServicesView); }
};

}  // namespace

TEST_F(ServiceOffer, OffersTheServiceThatWouldHaveLetTheOrderThrough) {
  const struct {
    const char* answer;
    bool isOffered, isRejected = false;
  } cases[] = {{"<ANSWER OrderNo='7' Status='401'/>", true, true},
               {"<ANSWER OrderNo='8' Status='401'/>", false},  // refused for another reason
               {"<ANSWER OrderNo='7' Status='301'/>", false},
               {"<ANSWER OrderNo='9' Status='401'/>", false},
               {"<ANSWER OrderNo='8' Status='301' ServiceID='S1'/>", true},
               {"<ANSWER OrderNo='8' Status='301' ServiceID='S2'/>", false}};
  for (const auto& c : cases) {
    bool isOffered = false;
    if (c.isOffered)
      inNextDialog([&](QWidget& offer) {
        isOffered = true;
        EXPECT_EQ(static_cast<MessageDialog&>(offer).GetPlainText(), "Borrow <b>more</b>?");
        EXPECT_EQ(static_cast<MessageDialog&>(offer).m_nHeadingId, c.isRejected ? Text::OrderNotPlaced : 0);
        static_cast<QDialog&>(offer).reject();
      });
    answerOrder(c.answer);
    EXPECT_EQ(isOffered, c.isOffered) << c.answer;
    EXPECT_FALSE(isServiceWindowOpen());
  }
}

TEST_F(ServiceOffer, IsNotOfferedAgainToWhoeverWantsToHearNoMoreOfIt) {
  inNextDialog([&](QWidget& offer) {
    offer.findChild<QCheckBox*>()->click();
    offer.findChild<QPushButton*>()->click();
  });
  answerOrder("<ANSWER OrderNo='7' Status='401'/>");
  EXPECT_TRUE(isServiceWindowOpen());
  EXPECT_TRUE(app.m_mainStorage.options.current().noRemindExtraCredit);
  answerOrder("<ANSWER OrderNo='7' Status='401'/>");  // a dialog would hang here
}
