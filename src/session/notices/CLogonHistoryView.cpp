#include "session/notices/CLogonHistoryView.h"

#include <QPushButton>
#include <QVBoxLayout>

#include <ranges>

#include "controls/button/ImageButtons.h"
#include "core/Format.h"
#include "core/XmlElement.h"
#include "look/Look.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"

namespace {

constexpr int kMostRecords = 30;
constexpr QSize kHistorySize(320, 360);

const std::vector<ColumnSpec<CLogonHistory>> kHistoryColumns = {
    {.id = 0,
     .title = Text::LoginDateTime,
     .width = 130,
     .align = Qt::AlignRight,
     .text = [](const auto& visit) { return FormatDateTime(visit.DateTime); }},
    {.id = 1, .title = Text::LoginResult, .width = 160, .text = &CLogonHistory::GetActionText},
};

}  // namespace

CLogonHistoryView::CLogonHistoryView()
    : refresh_(actionButton(look::Icon::Refresh)),
      error_(new ErrorLine),
      list_(new CGridListCtrlQuorvin<CLogonHistory>),
      question_(*this, {.setWaiting = [this](bool waits) { refresh_->setDisabled(waits); },
                        .sayError = [this](const QString& sentence) { error_->say(sentence); }}) {
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins({});
  layout->setSpacing(4);
  auto* actions = new QHBoxLayout;
  actions->setContentsMargins(8, 8, 8, 0);
  actions->addWidget(refresh_);
  actions->addStretch();
  layout->addLayout(actions);
  layout->addWidget(error_);
  layout->addWidget(list_, 1);
  list_->setFrameShape(QFrame::NoFrame);
  list_->setMinimumSize(kHistorySize);
  list_->setColumns(kHistoryColumns);
  connect(refresh_, &QPushButton::clicked, this, [this] { requestHistory(); });
  texts.title(this, Text::LoginHistoryTitle);
  captionIcon = look::Icon::Waiting;
  texts.caption(refresh_, Text::RefreshButton);
  texts.add([this] { list_->retranslate(); });
}

void CLogonHistoryView::OnInitialUpdate() {
  AttachProcessor(false);
  requestHistory();
}

void CLogonHistoryView::OnRefresh(qintptr wParam, qintptr) {
  if (wParam == 1) requestHistory();
}

void CLogonHistoryView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  requestHistory();
}

void CLogonHistoryView::requestHistory() {
  question_.ask(XmlElement("ESERVICE_ACTIVITIES")
                    .attr("AccountID", theApp().GetUserID())
                    .attr("NumOfRec", kMostRecords)
                    .attr("Channel", "1")
                    .text());
}

void CLogonHistoryView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  error_->say(isRefusal(reply) ? refusalReason(reply.element) : QString());
  const auto* answer = dynamic_cast<const RecordRows<CLogonHistory>*>(reply.rows.get());
  std::vector<CLogonHistory> visits;
  if (answer)
    for (const auto& visit : answer->records | std::views::reverse) visits.push_back(*visit);
  list_->setValues(std::move(visits));
}
