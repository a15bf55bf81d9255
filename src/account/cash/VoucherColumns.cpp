#include "account/cash/VoucherColumns.h"

#include "account/cash/CashRules.h"
#include "core/Format.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

void paintVoucherStatus(const CCashVoucher& voucher, CellLook& cell) {
  constexpr QColor waiting{255, 245, 61}, approved{255, 179, 102}, ended{255, 102, 102};
  const bool hasEnded = voucher.Status == u"1" || voucher.Status == u"3" || voucher.Status == u"5";
  cell.ground = hasEnded ? ended : voucher.Status == u"2" ? approved : waiting;
  cell.ink = look::kInk;
  cell.keepsColours = true;
}

QString voucherAmount(const CCashVoucher& voucher) { return FormatAmount(std::abs(voucher.Amount)); }

QString voucherMethod(const CCashVoucher& voucher) {
  const CDepositMethod* method = theModel().system.GetDepositMethod(voucher.DepositMethod);
  return method ? descriptionOf(*method, theApp().GetLanguage()) : textOf(Text::NotAvailable);
}

QString voucherBank(const CCashVoucher& voucher) {
  if (voucher.Amount <= 0) return textOf(Text::NotAvailable);
  const CBank* bank = theModel().system.GetBank(voucher.BankID);
  return bank ? bank->GetName(theApp().GetLanguage()) : voucher.BankID;
}

}  // namespace

std::vector<ColumnSpec<CCashVoucher>> voucherColumns() {
  constexpr auto left = Qt::AlignLeft, right = Qt::AlignRight;
  using V = CCashVoucher;
  return {
      {0, Text::VoucherStatus, 76, left, &V::GetStatusText, &paintVoucherStatus},
      {1, Text::Currency, 60, left, &V::Currency},
      {2, Text::Amount, 96, right, voucherAmount, SortAs::Number},
      {3, Text::VoucherType, 84, left, &V::GetVoucherTypeText},
      {4, Text::DepositMethod, 150, left, voucherMethod},
      {5, Text::VoucherBank, 120, left, voucherBank},
      {6, Text::VoucherNo, 76, left, &V::VoucherNo},
      {7, Text::VoucherDate, 84, right, [](const V& v) { return FormatDate(v.VoucherDate); }},
      {8, Text::InputDateTime, 124, right, [](const V& v) { return FormatDateTime(v.InputDateTime); }},
      {9, Text::DepositDate, 84, right, [](const V& v) { return FormatDate(v.DepositDate); }},
      {10, Text::WithdrawAllAvailable, 280, left, &V::GetSourceText},
  };
}
