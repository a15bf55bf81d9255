#include "session/notices/CExchangeCalendarStatusDlg.h"

#include <QCheckBox>

#include "core/Format.h"
#include "core/XmlElement.h"
#include "look/Look.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kListWidth = 400, kMostRows = 12;

QString statusText(const CExchangeCalendarStatus& day) {
  return textOf(!day.IsTradeDate ? Text::TradingClosed : day.IsHalfDay ? Text::HalfTradingDay : Text::FullTradingDay);
}

const std::vector<ColumnSpec<CExchangeCalendarStatus>> kColumns = {
    {.id = 0, .title = Text::Exchange, .width = 70, .text = &CExchangeCalendarStatus::Exchange},
    {.id = 1, .title = Text::TradingDay, .width = 140, .text = [](const auto& day) { return FormatDate(day.Date); }},
    {.id = 2, .title = Text::CalendarStatus, .width = 100, .text = statusText},
};

}  // namespace

CExchangeCalendarStatusDlg::CExchangeCalendarStatusDlg(std::vector<CExchangeCalendarStatus> days)
    : SessionDialog(Text::MarketEventsTitle),
      list_(new CGridListCtrlQuorvin<CExchangeCalendarStatus>),
      oncePerDay_(new QCheckBox) {
  removeCloseBox();
  list_->setColumns(kColumns);
  list_->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  list_->setFixedHeight((std::min(int(days.size()), kMostRows) + 1) * look::kSizes[0].row + 4);
  list_->setMinimumWidth(kListWidth);
  QStringList words;
  for (const auto& day : days) words << QStringList{day.Exchange, FormatDate(day.Date), statusText(day)}.join(u' ');
  setAccessibleDescription(words.join(u", "));
  list_->setValues(std::move(days));
  form_.addWide(list_);
  oncePerDay_->setChecked(true);
  form_.addWide(texts.caption(oncePerDay_, Text::RemindOncePerDayButton));
  connect(form_.addAction(Text::OkButton), &QPushButton::clicked, this, [this] { OnOk(); });
}

void CExchangeCalendarStatusDlg::OnOk() {
  const Zone zone = theApp().GetZone();
  const CAccountType* account = theModel().accounts.GetTradingAccountType(zone);
  if (account && oncePerDay_->isChecked())
    theModel().settings.send(XmlElement("ACCOUNTSETTINGS_CALENDAR_SKIPNOTIFY")
                                 .attr("AccountID", account->AccountID)
                                 .attr("Zone", zone)
                                 .text());
  accept();
}
