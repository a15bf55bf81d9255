#include "orders/change/OrderDialog.h"

#include <QApplication>
#include <QComboBox>
#include <QGridLayout>
#include <QLineEdit>

#include "controls/button/CButtonToolTip.h"
#include "controls/text/ColourControls.h"
#include "model/records/COrders.h"
#include "model/routing/ReplyTable.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/SizeButtons.h"
#include "orders/change/StepField.h"
#include "orders/entry/BoundKeys.h"
#include "platform/windows/KeyNames.h"
#include "resources/icons/ResourceIcons.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/FormZoom.h"

using namespace std::chrono_literals;

namespace {

constexpr int kNothingSent = 200300, kLostBeforeAnswer = 200305;
constexpr int kMargin = 8, kButtonHeight = 34;

}  // namespace

OrderDialog::OrderDialog(COrders& order, int titleId, int confirmId)
    : form_(new QGridLayout),
      buttons_(new QHBoxLayout),
      order_(order),
      titleId_(titleId),
      facts_(new OrderFacts(order)),
      notice_(new QLabel),
      confirm_(new CButtonToolTip) {
  setWindowTitle(theApp().GetText(titleId));
  setWindowIcon(resourceIcon(357));

  auto* side = new CColorStatic;
  side->setText(theApp().GetText(order.IsBuy ? 103810 : 103815));
  side->SetBkColor(look::kPaper);
  side->SetTextColor(order.IsBuy ? look::kBuyText : look::kSellText);
  side->setAlignment(Qt::AlignCenter);
  side->setFont(look::font(29, QFont::Bold));
  side->setFixedSize(82, kButtonHeight);

  confirm_->setText(theApp().GetText(confirmId));
  confirm_->setFont(look::font(13, QFont::Bold));
  confirm_->setDefault(true);
  look::setFace(*confirm_, order.IsBuy ? look::kBuy : look::kSell);
  auto* cancel = new CButtonToolTip;
  cancel->setText(theApp().GetText(300001));
  cancel->setFont(look::font(13));
  cancel->setMinimumWidth(72);
  confirm_->setMinimumWidth(90);
  for (CButtonToolTip* button : {confirm_, cancel}) button->setFixedHeight(kButtonHeight);
  connect(confirm_, &QPushButton::clicked, this, &OrderDialog::confirm);
  connect(cancel, &QPushButton::clicked, this, &QDialog::reject);

  form_->setHorizontalSpacing(kMargin);
  form_->setVerticalSpacing(30 - look::kDialogField);
  form_->setContentsMargins(kMargin, 0, kMargin, 0);
  notice_->setWordWrap(true);
  look::setTextColour(*notice_, look::kError);
  notice_->hide();
  buttons_->setSpacing(kMargin);
  buttons_->addWidget(side);
  buttons_->addWidget(confirm_, 1);
  buttons_->addWidget(cancel);

  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(kMargin, kMargin, kMargin, kMargin);
  box->setSpacing(kMargin);
  box->setSizeConstraint(QLayout::SetFixedSize);
  box->addWidget(facts_);
  box->addLayout(form_);
  box->addWidget(notice_);
  box->addLayout(buttons_);
  if (!symbol()) theApp().m_mainStorage.symbols.RequestSymbol(order.Symbol, order.Exchange);
}

void OrderDialog::addSizes(const QString& section, const QString& entry) {
  sizes_ = new SizeButtons(section, entry);
  buttons_->addWidget(sizes_);
  connect(sizes_, &SizeButtons::chosen, this, &OrderDialog::resizeTo);
}

// Pushes, a reload after a lost link and the end of a trading day all change orders, and none of them tells a dialog.
void OrderDialog::finish() {
  lookAgain();
  resizeTo(sizes_ ? sizes_->level() : 0);
  watch_.start(100ms, [this] { lookAgain(); });
  focusConfirm();
}

void OrderDialog::focusConfirm() { confirm_->setFocus(); }

void OrderDialog::lookAgain() {
  if (const Seen now{version(), order_.isLinked(), symbol()}; now != seen_) {
    seen_ = now;
    FillFromOrder();
    enableConfirm();
  }
  if (waitsFor_.isEmpty() || (gate() && gate()->isConnected())) return;
  waitsFor_.clear();
  showNotice(kLostBeforeAnswer);
  enableConfirm();
}

qint64 OrderDialog::version() const { return order_.VersionNo; }

void OrderDialog::resizeTo(int level) {
  const QPoint centre = geometry().center();
  SetZoomType(level);
  zoomForm(*this, zoomType());
  facts_->fit();
  adjustSize();
  if (isVisible()) move(pos() + centre - geometry().center());
}

void OrderDialog::enableConfirm() { confirm_->setEnabled(waitsFor_.isEmpty() && order_.isLinked() && isPossible()); }

void OrderDialog::confirm() {
  lookAgain();
  if (confirm_->isEnabled()) OnConfirm();
}

void OrderDialog::refuse(int textId, QWidget* field) {
  CAlertDlg alert;
  alert.SetTitle(titleId_);
  alert.SetText(textId);
  alert.DoModal();
  if (auto* number = qobject_cast<StepField*>(field))
    number->refuse();
  else
    field->setFocus();
}

void OrderDialog::send(const std::optional<QString>& request) {
  if (request) send(QStringList(*request));
}

void OrderDialog::send(const QStringList& requests) {
  showNotice(0);
  isRefused_ = false;
  for (const QString& request : requests) {
    if (!SendRequest(request)) return CAlertDlg::Show(kNothingSent);
    waitsFor_ << request.section(u' ', 0, 0).mid(1);
  }
  enableConfirm();
}

void OrderDialog::OnApiReply(const CApiReplyData& reply) {
  if (!waitsFor_.removeOne(reply.API)) return;
  const bool isLast = waitsFor_.isEmpty();
  if (isRefusal(reply)) {
    isRefused_ = true;
    enableConfirm();
    CAlertDlg alert;
    alert.SetTitle(titleId_);
    alert.SetReply(reply.element);
    alert.DoModal();
    focusAfterRefusal();
  } else if (isLast) {
    isRefused_ ? enableConfirm() : accept();
  }
}

void OrderDialog::showNotice(int textId) {
  notice_->setText(textId ? theApp().GetText(textId) : QString());
  notice_->setVisible(textId);
}

const CSymbol* OrderDialog::symbol() const {
  return theApp().m_mainStorage.symbols.GetSymbol(order_.Symbol, order_.Exchange);
}

QString OrderDialog::symbolName() const { return symbol() ? symbol()->GetName() : QString(); }

bool OrderDialog::isPriceChangeable() const {
  return order_.CanModifyPrice(theApp().m_mainStorage.system.GetOrderType(order_.GetDisplayOrdType(), order_.Exchange));
}

bool OrderDialog::mayIncreaseQuantity() {
  const CMainStorage& model = theApp().m_mainStorage;
  return theApp().m_nUserLevel == 2 && model.options.current().allowIncQty &&
         model.system.GetSystemSettingValue(QStringLiteral("HV_AllowIncrementQty")) == u"Y";
}

void OrderDialog::showFacts(std::vector<OrderFact> facts) { facts_->show(std::move(facts)); }

// In a field, Enter moves on like Tab, and the slash goes back: the hand stays on the keypad.
bool OrderDialog::takeKey(const QKeyEvent& key) {
  using namespace platform;
  QWidget* focus = QApplication::focusWidget();
  const bool inField = qobject_cast<QLineEdit*>(focus) || qobject_cast<QComboBox*>(focus);
  if (!inField || !isAlone(key)) return false;
  const int code = keyCode(key);
  const bool isSlash = code == keys::Slash || code == keys::NumDivide;
  return (code == keys::Enter || isSlash) && focusNextPrevChild(!isSlash);
}
