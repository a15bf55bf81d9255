#include "shell/frame/ServiceConsent.h"

#include "core/AppMessages.h"
#include "core/XmlNode.h"
#include "model/options/CurrentOptions.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/windows/ServicesWindow.h"

namespace {

// Services that the account itself needs: their notices can't be switched off.
bool isNeeded(const CServices& service) {
  const CSystemStorage& system = theModel().system;
  return service.ServiceID == system.GetSystemSettingValue("ServiceIDForDormantAccount") ||
         service.ServiceID == system.GetSystemSettingValue("ServiceIDForBCAN");
}

bool isRejected(const XmlNode& answer) { return answer.attr("Status") == u"401"; }

const CServices* serviceFor(const XmlNode& answer) {
  CMainStorage& model = theModel();
  const COrders* order = model.orders.GetOrder(answer.attr("OrderNo"));
  if (!order) return nullptr;
  if (const QString named = answer.attr("ServiceID"); !named.isEmpty()) return model.system.GetService(named);
  const bool isCurable = isRejected(answer) && order->StatusFlag.size() > 1 && order->StatusFlag[1] == u'C';
  return isCurable ? FindServiceToConfirm(order->RejectCode, order->AccountID, order->AccountType) : nullptr;
}

// Shows the service's own text and, when the user agrees, the window where it can be applied for.
void askServiceConsent(const CServices& service, int headingId) {
  const bool mayDecline = !isNeeded(service);
  auto* question = new CMessageDlg;
  question->m_nHeadingId = headingId;
  question->SetTitleTextAndRemind(Text::ProductName, offerText(service), mayDecline);
  question->askAside([question, service, mayDecline](bool agreed) {
    if (mayDecline) theModel().options.SetNoRemindExtraCredit(question->m_bNeverRemind);
    if (agreed) openServices(service);
  });
}

}  // namespace

const QString& offerText(const CServices& service) {
  return localText(theApp().GetLanguage(), service.PopupMsg1, service.PopupMsg2, service.PopupMsg3);
}

void CheckOrderServiceReply(const XmlNode& answer) {
  if (currentOptions().noRemindExtraCredit) return;
  if (const CServices* service = serviceFor(answer))
    platform::post(theApp().mainFrame().targetId(), WM_APP_SERVICE_REQUIRED,
                   isRejected(answer) ? Text::OrderNotPlaced : 0, 0, std::make_unique<QString>(service->ServiceID));
}

void OnServiceRequired(platform::Message& message) {
  const auto id = message.payload.take<QString>();
  if (const CServices* service = id ? theModel().system.GetService(*id) : nullptr)
    askServiceConsent(*service, int(message.wParam));
}

const CServices* FindServiceToConfirm(const QString& rejectCode, const QString& accountId, const QString& accountType) {
  const CMainStorage& model = theModel();
  for (const CServices* service : model.system.GetServices()) {
    if (!service->IsOpenToUser || !service->RejectCodes.contains(rejectCode)) continue;
    const CAccountService* taken = model.accounts.GetAccountService(accountId, accountType, service->ServiceID);
    if (!taken || taken->Status == u"0") return service;
  }
  return nullptr;
}

void changeServices(const QString& request, int acceptedText) {
  // Destroyed with this function, so that the main window's watch reports the answer.
  WatchedRequests change(theApp().mainFrame(), RequestSubject::Record);
  if (acceptedText)
    change.afterClosing = [acceptedText](const CApiReplyData&) {
      CInformationDlg::Tell(Text::ProductName, acceptedText, look::Icon::Information);
    };
  change.send(request);
}
