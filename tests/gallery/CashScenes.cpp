// Every page of the cash voucher windows, with vouchers in each state, and the two confirmations.
#include "account/cash/CashConfirmations.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/tab/CTabWnd.h"
#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "model/Zone.h"
#include "practice/MarketThread.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/TabFrame.h"
#include "shell/windows/WindowKind.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

void enterSampleVouchers(PracticeMarket& market) {
  if (!market.cash.vouchers().empty()) return;
  market.cash.approvalSeconds = 3600;
  const QDate today = market.calendar.tradeDate();
  const auto enter = [&](const char* type, const char* currency, double amount, const char* method,
                         Voucher::Status status) {
    market.cash.enter({.accountId = u"880101"_s,
                       .accountType = type,
                       .currency = currency,
                       .amount = amount,
                       .indicator = amount < 0 ? u"A"_s : u"N"_s,
                       .bankId = u"004"_s,
                       .method = method,
                       .date = today,
                       .status = status});
  };
  enter("M", "HKD", 250'000, "2", Voucher::Approved);
  enter("M", "CNY", 8'000, "1", Voucher::Rejected);
  enter("M", "HKD", -12'500, "N", Voucher::Cancelled);
  enter("M", "HKD", 5'000, "6", Voucher::New);
  enter("M", "HKD", -40'000, "N", Voucher::New);
  enter("MG", "USD", -2'500, "N", Voucher::New);
}

void showVoucherPages(const Stage& stage, WindowKind kind, const QString& name) {
  stage.market.run(enterSampleVouchers);
  auto* frame = static_cast<TabFrame*>(theApp().m_windows.open(kind));
  for (int tab = 0; tab < int(frame->GetPages().size()); ++tab) {
    frame->tabs().SetActiveTab(tab);
    if (auto* amount = frame->GetActiveView()->findChild<CFloatEdit*>()) amount->SetValue(12'500);
    letTimePass(300);  // for what the page asks the server
    stage.pictures.take(*frame, u"%1-%2"_s.arg(name).arg(tab + 1));
  }
  frame->closeFrame();
}

// As wide as the default layout has it on a large screen, and on a small one.
void showNarrowServices(const Stage& stage) {
  stage.market.run([](PracticeMarket& market) {
    auto& services = market.accounts.find(u"880101"_s, u"M"_s)->services;
    services[u"SV01"_s] = {u"3"_s, u"Until the end of May"_s, true, market.calendar.nowText()};
  });
  CChildFrame& frame = *theApp().m_windows.open(WindowKind::AdditionalServicesView);
  theApp().SendRequest(
      uR"(<ACCOUNTSERVICE_UPDATESTATUSFLAG AccountID="880101" AccountType="M" ServiceID="SV01")"
      uR"( Pos="1" Value="Y" />)"_s);
  frame.GetActiveView()->SetZoomType(0);
  frame.GetActiveView()->ApplyZoom();
  for (const int width : {485, 320}) {
    frame.resize(width, 343);
    letTimePass(300);
    stage.pictures.take(frame, u"services-%1"_s.arg(width));
  }
  frame.closeFrame();
}

void confirmSampleWithdrawal(bool takesAll) {
  CCashWithdrawConfirm dialog(Zone::HongKong);
  dialog.SetWithdrawal(*Zone::HongKong.tradingAccount(), u"HKD"_s, 12'500, QDate::currentDate(), takesAll);
  dialog.exec();
}

void confirmSampleTransfer() {
  CashTransfer transfer{
      .fromCurrency = u"HKD"_s, .toCurrency = u"USD"_s, .amount = 12'500, .rate = 0.1282, .finalAmount = 1'602.5};
  transfer.from = CNorlaAccount::CreateFromXml(XmlNode::parse("<ROW AccountNo='880101-3' AccountType='3'/>"_ba));
  transfer.to = CNorlaAccount::CreateFromXml(XmlNode::parse("<ROW AccountNo='880101-5' AccountType='5'/>"_ba));
  CCashTransferConfirm dialog(Zone::HongKong);
  dialog.SetTransfer(transfer);
  dialog.exec();
}

}  // namespace

std::vector<Scene> cashScenes(const Stage& stage) {
  return {
      {"voucher", [stage] { showVoucherPages(stage, WindowKind::CashVoucherView, u"voucher"_s); }},
      {"voucher-global", [stage] { showVoucherPages(stage, WindowKind::CashVoucherViewGlobal, u"voucher-global"_s); }},
      {"voucher-confirm-withdrawal", [] { confirmSampleWithdrawal(false); }},
      {"voucher-confirm-all", [] { confirmSampleWithdrawal(true); }},
      {"voucher-confirm-transfer", confirmSampleTransfer},
      {"services", [stage] { showNarrowServices(stage); }},
  };
}
