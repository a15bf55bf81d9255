#include "orders/detail/OrderPage.h"

#include "controls/grid/GridView.h"
#include "core/AppMessages.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

// An order that fills in a thousand pieces must not bring a thousand requests.
constexpr std::chrono::milliseconds kBetweenUpdates{250};
// The window opens in steps, between which keys and prices get through: its frame, the first page, the painting of
// that, and then the other pages one after the other.
constexpr std::chrono::milliseconds kBreath{5}, kBetweenBuilds{60};

}  // namespace

void OrderPage::addQuestion(Request request, const char* outdatedBy) { questions_.push_back({request, outdatedBy}); }

CApiReplyData OrderPage::answerTo(Request request) const {
  const auto question = std::ranges::find(questions_, request, &Question::request);
  return question == questions_.end() ? CApiReplyData() : question->answer;
}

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

// That of the order book which has opened the window, whatever was saved with its place.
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
    const CExchange* exchange = theApp().m_mainStorage.system.GetExchange(order_->Exchange);
    if (exchange && zone_.isGlobal()) priceDecimals_ = exchange->PrxPrecision;
    for (Question& question : questions_) question = {question.request, question.outdatedBy};
  }
  askWhatIsDue();
  showIfSeen();
}

void OrderPage::askWhatIsDue() {
  if (!order_->isLinked()) return;
  for (Question& question : questions_)
    if (question.isDue) question.isDue = !SendRequest(question.request(order_->OrderNo));
}

void OrderPage::showIfSeen() {
  if (isBuilt_ && isShown()) RefreshPage();
}

void OrderPage::buildOnce() {
  if (std::exchange(isBuilt_, true)) return;
  build();
  ApplyZoom();
}

// An answer about the order that was shown before belongs to no question any more.
void OrderPage::OnApiReply(const CApiReplyData& reply) {
  for (Question& question : questions_) {
    if (!reply.requestText || *reply.requestText != question.request(order_->OrderNo)) continue;
    question.answer = isRefusal(reply) ? CApiReplyData() : reply;
    showIfSeen();
  }
}

bool OrderPage::concerns(const QString& orderNo) const {
  if (orderNo == order_->OrderNo) return true;
  const COrders* member = order_->IsGroupSummary ? theApp().m_mainStorage.orders.GetOrder(orderNo) : nullptr;
  return member && member->ROrderNo == order_->ROrderNo;
}

// The model does not keep what the server answers here: a push says that an answer is out of date.
void OrderPage::OnApiPush(const CApiReplyData& push) {
  if (!push.API.startsWith(u"PUSH_ORD_") || !concerns(push.element.attr("OrderNo"))) return;
  for (Question& question : questions_)
    question.isDue |= question.outdatedBy && push.API.startsWith(QLatin1String(question.outdatedBy));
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

// A push comes as a change first, and then as itself: a breath later both are there.
void OrderPage::noteNews() {
  hasNews_ = true;
  if (!pause_.isActive()) pause_.startOnce(kBreath, [this] { followNews(); });
}

void OrderPage::followNews() {
  if (!std::exchange(hasNews_, false) || !isShown()) return;
  ShowOrder();
  pause_.startOnce(kBetweenUpdates, [this] { followNews(); });
}

// This also comes when everything has been loaded again after a lost link.
void OrderPage::OnLanguageChanged() {
  TabPage::OnLanguageChanged();
  for (GridView* list : findChildren<GridView*>()) list->retranslate();
  ShowOrder();
}

qintptr OrderPage::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED)
    for (Question& question : questions_) question.isDue = true;  // answers and pushes are lost with the link
  return TabPage::onMessage(message);
}
