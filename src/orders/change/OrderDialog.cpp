#include "orders/change/OrderDialog.h"

#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLineEdit>

#include "controls/button/CButtonToolTip.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "look/Look.h"
#include "model/records/COrders.h"
#include "orders/change/Dialogs.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "orders/change/SizeButtons.h"
#include "orders/pad/BoundKeys.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/Outcomes.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/FormZoom.h"
#include "shell/windows/DefaultLayout.h"
#include "shell/windows/WindowKind.h"

using namespace std::chrono_literals;

namespace {

constexpr int kMargin = 8, kButtonHeight = 34;

std::array<double, 5> termsOf(const COrders& order) {
  return {order.Price, order.OrderQty, order.TriggerPx, order.OCOPx, order.OCOTrigPx};
}

std::array<double, 5> termsToComeOf(const COrders& order) {
  const auto toCome = [&order](const char* name, double now) { return valueToCome(order, name, now); };
  return {toCome("Price", order.Price), toCome("Qty", order.OrderQty), toCome("TriggerPx", order.TriggerPx),
          toCome("OCOPx", order.OCOPx), toCome("OCOTrigPx", order.OCOTrigPx)};
}

}  // namespace

OrderDialog::OrderDialog(COrders& order, int titleId, int confirmId)
    : form_(new QGridLayout),
      buttons_(new QHBoxLayout),
      order_(order),
      titleId_(titleId),
      head_(new QHBoxLayout),
      status_(new CColorStatic),
      side_(new CColorStatic),
      facts_(new OrderFacts(order)),
      notice_(new ErrorLine),
      confirm_(new CButtonToolTip),
      cancel_(new CButtonToolTip),
      firstTerms_(termsOf(order)),
      expectedTerms_(termsToComeOf(order)) {
  setWindowTitle(textOf(titleId));
  setWindowIcon(look::icon(look::Icon::New));

  status_->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  status_->setAlignment(Qt::AlignCenter);
  status_->setContentsMargins(kMargin, 0, kMargin, 0);
  status_->setFixedHeight(look::kSizes[0].row);
  head_->addWidget(status_);
  head_->addStretch(1);
  form_->setHorizontalSpacing(kMargin);
  form_->setVerticalSpacing(30 - look::kDialogField);
  notice_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);  // it never widens the dialog
  notice_->setContentsMargins({});
  layOutButtons(confirmId);

  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(kMargin, kMargin, kMargin, kMargin);
  box->setSpacing(kMargin);
  box->setSizeConstraint(QLayout::SetFixedSize);
  box->addLayout(head_);
  box->addWidget(facts_);
  box->addLayout(form_);
  box->addWidget(notice_);
  box->addLayout(buttons_);
  if (!symbolOf(order)) theModel().symbols.RequestSymbol(order.Symbol, order.Exchange);
}

void OrderDialog::layOutButtons(int confirmId) {
  side_->setText(textOf(order_.IsBuy ? Text::Buy : Text::Sell));
  side_->SetBkColor(look::kPaper);
  side_->SetTextColor(order_.IsBuy ? look::kBuyText : look::kSellText);
  side_->setAlignment(Qt::AlignCenter);
  side_->setFont(look::font(27, QFont::Bold));
  side_->setFixedSize(70, kButtonHeight);

  confirm_->setText(textOf(confirmId));
  confirm_->setFont(look::font(13, QFont::Bold));
  look::setFace(*confirm_, order_.IsBuy ? look::kBuy : look::kSell);
  cancel_->setText(textOf(Text::CancelButton));
  cancel_->setFont(look::font(13));
  for (CButtonToolTip* button : {confirm_, cancel_}) {
    button->setFixedHeight(kButtonHeight);
    button->setAutoDefault(true);  // Enter on "Cancel" must not confirm
    button->installEventFilter(this);
  }
  confirm_->setDefault(true);
  confirm_->setMaximumWidth(140);
  cancel_->setMaximumWidth(90);
  connect(confirm_, &QPushButton::clicked, this, &OrderDialog::confirm);
  connect(cancel_, &QPushButton::clicked, this, &QDialog::reject);
  buttons_->setSpacing(6);
  buttons_->addWidget(side_);
  buttons_->addStretch(0);  // takes the width that the buttons leave in a wide dialog
  buttons_->addWidget(confirm_, 3);
  buttons_->addWidget(cancel_, 2);
}

void OrderDialog::showAsCancellation() {
  side_->hide();
  look::setFace(*confirm_, look::kButton);
  showOutcomes(*confirm_, *cancel_, kOrderOutcomes);
  for (CButtonToolTip* button : {confirm_, cancel_}) button->setMaximumWidth(QWIDGETSIZE_MAX);
  auto* purpose = new CColorStatic;
  purpose->setText(windowTitle());
  purpose->SetBkColor(look::kPaper);
  purpose->setAlignment(Qt::AlignCenter);
  purpose->setFont(look::font(20, QFont::Bold));
  purpose->setFixedHeight(kButtonHeight);
  auto* box = static_cast<QBoxLayout*>(layout());
  box->insertWidget(box->count() - 1, purpose);
}

void OrderDialog::addSizes(const QString& section, const QString& entry) {
  sizes_ = new SizeButtons(zoneOf(order_), section, entry);
  head_->addWidget(sizes_);
  connect(sizes_, &SizeButtons::chosen, this, &OrderDialog::ApplySizeProfile);
}

// Looks at the order every 100 ms: a dialog is not told of pushes, a reload after a lost link, or the end of the day.
void OrderDialog::finish() {
  updateIfChanged();
  ApplySizeProfile(sizes_ ? sizes_->level() : 0);
  watch_.start(100ms, [this] { updateIfChanged(); });
  focusConfirm();
}

void OrderDialog::focusConfirm() { confirm_->setFocus(); }

bool OrderDialog::eventFilter(QObject* button, QEvent* event) {
  if (event->type() == QEvent::FocusIn) static_cast<QWidget*>(button)->setAccessibleDescription(inWords());
  return false;
}

QString OrderDialog::inWords() const {
  QStringList words{orderInWords(order_.IsBuy, order_.Symbol, order_.OrderQty), symbolNameOf(order_)};
  for (const StepField* field : findChildren<StepField*>())
    if (field->isEditable()) words << field->edit().accessibleName() + u' ' + field->edit().text();
  if (words.size() == 2)
    words << textOf(Text::OrderPrice) + u' ' + FormatNumber(order_.Price, zoneOf(order_).priceDecimals(), true);
  words << notice_->text();
  words.removeAll(QString());
  return words.join(u", ");
}

void OrderDialog::updateIfChanged() {
  const bool isAwaited = !order_.isLinked() && isBookIncompleteFor(order_);
  if (const Seen now{order_.VersionNo, order_.isLinked(), isAwaited, bool(symbolOf(order_))}; now != seen_) {
    seen_ = now;
    status_->setVisible(order_.isLinked());  // an order that has gone has no status any more
    status_->setText(FormatStatusText(order_.GetStatusDisplay()));
    status_->SetBkColor(QColor(order_.StatusBackColor));
    FillFromOrder();
    showState();
  }
}

void OrderDialog::ApplySizeProfile(int level) {
  const QPoint centre = geometry().center();
  SetZoomType(level);
  zoomForm(*this, zoomType());
  facts_->setMinimumWidth(std::max(0, widths_[size_t(zoomType())] - 2 * kMargin));
  fitScreen();
  adjustSize();
  if (isVisible()) move(pos() + centre - geometry().center());
}

void OrderDialog::showState() {
  confirm_->setEnabled(order_.isLinked() && isPossible());
  notice_->say(notice());
  fitScreen();
}

void OrderDialog::fitScreen() {
  facts_->fit();
  layout()->activate();
  facts_->shrinkBy(height() - highest());
  layout()->activate();
}

QString OrderDialog::notice() const {
  if (seen_.isAwaited) return textOf(Text::OrderMayHaveChanged);
  if (!order_.isLinked() || !isPossible()) return textOf(Text::OrderNoLongerAllows);
  const bool isAsSeen = termsOf(order_) == firstTerms_ || termsOf(order_) == expectedTerms_;
  if (!isAsSeen) return textOf(Text::OrderHasChanged);
  return isChoiceCertain_ ? QString() : textOf(Text::IsThisMeant);
}

void OrderDialog::confirm() {
  updateIfChanged();
  if (result() != Accepted && confirm_->isEnabled()) OnConfirm();  // accepted: the change has been sent
}

// Marks the field while the user reads the alert, and selects its number afterwards, to be typed over.
void OrderDialog::refuse(int textId, QWidget* field) {
  auto* number = qobject_cast<StepField*>(field);
  if (number)
    number->refuse();
  else if (field)
    field->setFocus();
  CAlertDlg alert;
  alert.SetTitle(titleId_);
  alert.SetText(textId);
  alert.DoModal();
  if (number) number->select();
}

bool OrderDialog::passes(std::initializer_list<Check> checks) {
  const auto wrong = std::ranges::find_if(checks, &Check::isWrong);
  if (wrong != checks.end()) refuse(wrong->textId, wrong->field);
  return wrong == checks.end();
}

void OrderDialog::send(const std::optional<QString>& request) {
  if (request) send(QStringList(*request));
}

void OrderDialog::send(const QStringList& requests) {
  if (changes_.send(requests)) accept();
}

bool OrderDialog::isOpenFor(const COrders& order) {
  const auto* dialog = dynamic_cast<const OrderDialog*>(platform::frontDialog());
  return dialog && &dialog->order_ == &order;
}

bool OrderDialog::ask(std::unique_ptr<OrderDialog> dialog, bool isChoiceCertain) {
  const WindowKind quotes = defaultWindow(WindowKind::RealTimeQuoteView, zoneOf(dialog->order_));
  if (const CChildFrame* frame = theApp().m_windows.find(quotes)) dialog->leaveInSight(*frame);
  if (!isChoiceCertain) dialog->askIfMeant();
  if (auto* field = qobject_cast<QLineEdit*>(dialog->focusWidget()))
    field->setAccessibleDescription(orderInWords(dialog->order_.IsBuy, dialog->order_.Symbol, dialog->order_.OrderQty));
  return dialog->exec() == Accepted;
}

// Has the dialog ask whether this order is meant. The keyboard stays in the field for which the dialog was opened, so
// that a price which is typed without looking is there when the user looks. Without such a field, it is at "Cancel",
// which comes between the fields and "Confirm": the keys of a habit send nothing.
void OrderDialog::askIfMeant() {
  isChoiceCertain_ = false;
  setTabOrder(cancel_, confirm_);
  showState();
  auto* field = qobject_cast<QLineEdit*>(focusWidget());
  beginWithRefusal(*cancel_);
  if (field) field->setFocus();
}

StepField::Step OrderDialog::ticks() const {
  return [this](double price, bool up) { return steppedPrice(symbolOf(order_), price, up); };
}

bool OrderDialog::mayIncreaseQuantity() { return theApp().m_nUserLevel == 2 && isQuantityIncreaseAllowed(); }

void OrderDialog::showFacts(std::vector<OrderFact> facts) {
  if (side_->isHidden()) facts.insert(facts.begin() + 1, {Text::BuySell, side_->text(), true});
  facts_->show(std::move(facts));
}

// In a field or tick box, Enter moves on like Tab, and the slash moves back: the hand can stay on the number pad.
bool OrderDialog::takeKey(const QKeyEvent& key) {
  using namespace platform;
  const int code = keyCode(key);
  if (!isAlone(key)) return false;
  if (code == keys::Slash || code == keys::NumDivide) return focusPreviousChild();
  const QWidget* focus = focusWidget();
  const bool inField = qobject_cast<const QLineEdit*>(focus) || qobject_cast<const QComboBox*>(focus) ||
                       qobject_cast<const QCheckBox*>(focus);
  if (code != keys::Enter || !inField) return false;
  QWidget* field = focusWidget();
  focusNextChild();
  // "Confirm" is disabled, or the user may mean another order: the next Enter must press neither button.
  if (focusWidget() == cancel_) field->setFocus();
  return true;
}
