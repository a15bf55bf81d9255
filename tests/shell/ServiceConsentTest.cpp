// Orders that are refused for want of a service, and the offer that follows.
#include <QCheckBox>
#include <QPushButton>

#include "model/options/OptionValues.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/frame/ServiceConsent.h"
#include "tests/support/ShellFixture.h"

using namespace Qt::StringLiterals;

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
  static MessageDialog* openOffer() { return MessageDialog::saying(u"Borrow <b>more</b>?"_s); }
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
    answerOrder(c.answer);
    MessageDialog* offer = openOffer();
    EXPECT_EQ(bool(offer), c.isOffered) << c.answer;
    if (!offer) continue;
    EXPECT_EQ(offer->m_nHeadingId, c.isRejected ? Text::OrderNotPlaced : 0);
    offer->reject();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(isServiceWindowOpen());
  }
}

TEST_F(ServiceOffer, IsNotOfferedAgainToWhoeverWantsToHearNoMoreOfIt) {
  answerOrder("<ANSWER OrderNo='7' Status='401'/>");
  ASSERT_TRUE(openOffer());
  openOffer()->findChild<QCheckBox*>()->click();
  openOffer()->findChild<QPushButton*>()->click();
  QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  EXPECT_TRUE(isServiceWindowOpen());
  EXPECT_TRUE(app.m_mainStorage.options.current().noRemindExtraCredit);
  answerOrder("<ANSWER OrderNo='7' Status='401'/>");
  EXPECT_FALSE(openOffer());
}
