#include "account/cash/CashReports.h"

#include "resources/Text.h"
#include "shell/dialogs/CInformationDlg.h"

namespace {
constexpr int kMostReports = 5;
constexpr QLatin1StringView kBetweenReports("\n\n");
}  // namespace

void CashReports::add(const QString& report, look::Icon icon) {
  const QString before = unread_.join(kBetweenReports);
  const bool isUnread = !unread_.isEmpty() && MessageDialog::saying(before);
  isUnread ? CInformationDlg::EndAside(before) : unread_.clear();
  unread_.prepend(report);
  if (unread_.size() > kMostReports) unread_.removeLast();
  const QString all = unread_.join(kBetweenReports);
  CInformationDlg::TellAside(Text::CashVoucherTitle, all, icon);
  if (MessageDialog* note = MessageDialog::saying(all)) note->speakOnly(report);
}
