#include "orders/detail/OrderPage.h"

#include <QBoxLayout>

#include "controls/grid/GridView.h"
#include "core/AppMessages.h"
#include "model/records/CombinedOrder.h"
#include "model/records/RecordLookup.h"
#include "net/LinkFailure.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"

namespace {

// At most this often, the page asks again: an order may be filled in a thousand pieces.
constexpr std::chrono::milliseconds kBetweenUpdates{250};
constexpr std::chrono::seconds kPatience{30};
// Old figures stay this long while a new answer is awaited: one that comes at once replaces them without a flicker.
constexpr std::chrono::milliseconds kAtOnce{300};
// The window is built in steps, so that keys and prices are handled in between: its frame, the first page, the painting
// of that page, then the other pages one by one.
constexpr std::chrono::milliseconds kBreath{5}, kBetweenBuilds{60};

// The numbers by which the server knows the order: for a split one, those of its parts.
QStringList numbersOf(const COrders& order) {
  const CombinedOrder* group = order.IsGroupSummary ? lookUpOrderGroup(order.ROrderNo) : nullptr;
  if (!group) return {order.OrderNo};
  QStringList numbers;
  for (const COrders* part : group->Children) numbers << part->OrderNo;
  return numbers;
}

}  // namespace

void OrderPage::addQuestion(Request request, const char* outdatedBy) { questions_.push_back({request, outdatedBy}); }

std::vector<CApiReplyData> OrderPage::answersTo(Request request) const {
  std::vector<CApiReplyData> answers;
  const auto question = std::ranges::find(questions_, request, &Question::request);
  if (question == questions_.end()) return answers;
  for (const auto& [orderNo, answer] : question->answers)
    if (answer.reply.element) answers.push_back(answer.reply);
  return answers;
}

bool OrderPage::isOutdated(Request request) const {
  const auto question = std::ranges::find(questions_, request, &Question::request);
  return question != questions_.end() &&
         std::ranges::any_of(question->answers, [](const auto& answer) { return answer.second.isOutdated; });
}

QString OrderPage::whyEmpty(Request request) const {
  const auto& answers = std::ranges::find(questions_, request, &Question::request)->answers;
  const auto any = [&answers](bool Answer::*is) {
    return std::ranges::any_of(answers, [is](const auto& answer) { return answer.second.*is; });
  };
  // No question was sent when the order had left the book before the page was shown.
  if (answers.empty() || any(&Answer::isDue)) return textOf(Text::ListNotLoaded);
  return any(&Answer::isAwaited) ? textOf(Text::ListLoading) : QString();
}

QString OrderPage::whyIncomplete(Request request) const { return isOutdated(request) ? whyEmpty(request) : QString(); }

QString OrderPage::price(double value) const { return FormatNumber(value, priceDecimals_, true); }

void OrderPage::OnInitialUpdate() {
  if (!GetDocument().order) {
    GetParentFrame()->closeFrame();
    return;
  }
  AttachProcessor(true);
  ShowOrder();
  const std::vector<CProcessorView*> pages = GetParentFrame()->GetPages();
  building_.startOnce(kBreath + kBetweenBuilds * (std::ranges::find(pages, this) - pages.begin()), [this] {
    setUpdatesEnabled(false);
    buildOnce();
    showIfSeen();
    building_.startOnce(kBreath, [this] { setUpdatesEnabled(true); });
  });
}

// The window has the zoom level of the order book that has opened it, not the one saved with its place.
void OrderPage::ApplyZoom() {
  SetZoomType(GetDocument().zoomType);
  TabPage::ApplyZoom();
}

void OrderPage::OnTabPageActive(bool shown) {
  if (isShown()) buildOnce();
  if (shown) ShowOrder();
}

void OrderPage::ShowOrder() {
  if (order_ != GetDocument().order) {
    order_ = GetDocument().order;
    const CExchange* exchange = theModel().system.GetExchange(order_->Exchange);
    if (exchange && zone_.isGlobal()) priceDecimals_ = exchange->PrxPrecision;
    for (Question& question : questions_) question.answers.clear();
  }
  askWhatIsDue();
  showIfSeen();
}

void OrderPage::askWhatIsDue() {
  if (!order_->isLinked()) return;
  const auto now = platform::steadyNow();
  for (Question& question : questions_) {
    for (const QString& orderNo : numbersOf(*order_))
      if (Answer& answer = question.answers[orderNo]; answer.isDue && SendRequest(question.request(orderNo))) {
        answer.askedAt = now;
        answer.isDue = false;
        answer.isAwaited = true;
        patience_.startOnce(kPatience, [this] { giveUp(); });
        if (!flicker_.isActive()) flicker_.startOnce(kAtOnce, [this] { markOutdated(); });
      }
  }
}

void OrderPage::markOutdated() {
  for (Question& question : questions_)
    for (auto& [orderNo, answer] : question.answers) answer.isOutdated |= answer.isAwaited;
  showIfSeen();
}

// Stops waiting, and tells the user. An answer that comes later is still shown.
void OrderPage::giveUp() {
  for (Question& question : questions_)
    for (auto& [orderNo, answer] : question.answers)
      if (std::exchange(answer.isAwaited, false)) answer.refusal = textOf(linkFailureText(LinkFailure::NoAnswer));
  showIfSeen();
}

void OrderPage::showIfSeen() {
  if (!isBuilt_ || !isShown()) return;
  showRefusal();
  RefreshPage();
}

void OrderPage::showRefusal() {
  QStringList reasons;
  for (const Question& question : questions_)
    for (const auto& [orderNo, answer] : question.answers)
      if (!answer.refusal.isEmpty()) reasons << answer.refusal;
  reasons.removeDuplicates();
  refusal_->say(reasons.join(u'\n'));
}

void OrderPage::buildOnce() {
  if (std::exchange(isBuilt_, true)) return;
  build();
  refusal_ = new ErrorLine;
  static_cast<QBoxLayout*>(layout())->insertWidget(0, refusal_);
  ApplyZoom();
}

// Files an answer under its question. An answer about the order shown before has none, and is dropped.
void OrderPage::OnApiReply(const CApiReplyData& reply) {
  for (Question& question : questions_)
    for (auto& [orderNo, answer] : question.answers) {
      if (!reply.requestText || *reply.requestText != question.request(orderNo)) continue;
      if (reply.sentAt < std::exchange(answer.sentAt, std::max(answer.sentAt, reply.sentAt))) continue;
      if (reply.sentAt >= answer.askedAt) answer.isAwaited = answer.isOutdated = false;
      answer.reply = isRefusal(reply) ? CApiReplyData() : reply;
      answer.refusal = isRefusal(reply) ? refusalReason(reply.element) : QString();
      showIfSeen();
    }
}

// The model does not keep these answers, so a push about the order makes the page ask again.
void OrderPage::OnApiPush(const CApiReplyData& push) {
  const QString orderNo = push.element.attr("OrderNo");
  if (!push.API.startsWith(u"PUSH_ORD_") || !numbersOf(*order_).contains(orderNo)) return;
  for (Question& question : questions_)
    if (question.outdatedBy && push.API.startsWith(QLatin1String(question.outdatedBy)))
      question.answers[orderNo].isDue = true;
  noteNews();
}

void OrderPage::OnModelChanged(const ModelChanges& changes) {
  const auto isShownHere = [this](const COrders* changed) {
    const bool isItsWhole = order_->IsGroupChild && changed->IsGroupSummary && changed->ROrderNo == order_->ROrderNo;
    return changed == order_ || isItsWhole;
  };
  if (changes.orderLists || !changes.instruments.empty() || std::ranges::any_of(changes.orders, isShownHere))
    noteNews();
}

// Waits a moment: a push arrives first as a change of the model, and then as itself.
void OrderPage::noteNews() {
  hasNews_ = true;
  if (!pause_.isActive()) pause_.startOnce(kBreath, [this] { followNews(); });
}

void OrderPage::followNews() {
  if (!std::exchange(hasNews_, false) || !isShown()) return;
  ShowOrder();
  pause_.startOnce(kBetweenUpdates, [this] { followNews(); });
}

// Also called when everything has been loaded again after a lost link.
void OrderPage::OnLanguageChanged() {
  TabPage::OnLanguageChanged();
  for (GridView* list : findChildren<GridView*>()) list->retranslate();
  ShowOrder();
}

qintptr OrderPage::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED)
    for (Question& question : questions_)
      for (auto& [orderNo, answer] : question.answers) answer.isDue = true;  // pushes may be lost with the link
  return TabPage::onMessage(message);
}
