#include "account/profit/CPLOffsetDlg.h"

#include "account/profit/ProfitView.h"
#include "account/view/EnterAsTab.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/edit/StepField.h"
#include "controls/text/ColourControls.h"
#include "model/MarketTime.h"
#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "model/requests/Requests.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {

constexpr int kOffsetDecimals = 4;
constexpr double kLowestOffsetPrice = 0.00001;

QLineEdit* readOnlyEdit(const QString& text) {
  auto* edit = new CSymbolEdit;
  edit->setText(text);
  edit->setReadOnly(true);
  return edit;
}

}  // namespace

CPLOffsetDlg::CPLOffsetDlg(Mode mode, Zone zone, const OffsetKey& offset, double price)
    : mode_(mode),
      offset_(offset),
      form_(*this, texts, titleId()),
      question_(*this, form_),
      code_(readOnlyEdit(offset.instrument.code)),
      name_(new CColorStatic),
      day_(new DateEdit),
      price_(new StepField(kOffsetDecimals, [this](double now, bool up) { return steppedPrice(symbol_, now, up); })) {
  day_->offerDays([zone, day = offset.day] {
    const DateSpan allowed = profitDays(zone, tradingDayOf(zone));
    return DayChoice{day, allowed.from, allowed.to};
  });
  keepToAllowedDates(*day_);
  day_->setEnabled(mode == Insert);
  price_->setValue(price);

  form_.addRow(Text::Exchange, readOnlyEdit(offset.instrument.exchange));
  form_.addRow(Text::Symbol, code_);
  form_.addRow(Text::SymbolName, name_);
  form_.addRow(Text::ValueDate, day_);
  form_.addRow(Text::Price, price_);
  connect(form_.addAction(Text::ConfirmButton), &QPushButton::clicked, this, [this] { send(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, &QDialog::reject);
  layout()->setSizeConstraint(QLayout::SetFixedSize);

  if (zone.isHongKong())
    findSymbol();
  else
    form_.setRowShown(name_, false);
  mode == Insert ? day_->setFocus() : price_->select();
}

int CPLOffsetDlg::titleId() const { return mode_ == Insert ? Text::InsertOffsetTitle : Text::ModifyOffsetTitle; }

void CPLOffsetDlg::findSymbol() {
  if (offset_.instrument.loaded()) return showSymbol();
  SendRequest(BuildSymbolListSingleRequest(offset_.instrument.code, offset_.instrument.exchange));
}

void CPLOffsetDlg::showSymbol() {
  symbol_ = offset_.instrument.loaded();
  if (!symbol_) return name_->setText(textOf(Text::SymbolNotExist));
  name_->setText(symbol_->GetName().isEmpty() ? symbol_->SymbolShortName : symbol_->GetName());
  // An answer that comes late leaves alone what the user has typed meanwhile.
  if (mode_ == Insert && price_->value() == 0) price_->setValue(symbol_->ClosingPrice);
}

void CPLOffsetDlg::send() {
  if (price_->value() < kLowestOffsetPrice) {
    CAlertDlg::Show(Text::FillInPrice);
    return price_->refuse();
  }
  const auto build = mode_ == Insert ? BuildPLOffsetInsertRequest : BuildPLOffsetUpdateRequest;
  hasSent_ = true;
  question_.change(build({offset_.account, offset_.instrument, day_->date()}, price_->value()));
}

void CPLOffsetDlg::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"SYMBOL_LISTSINGLE") return showSymbol();
  if (!question_.isAnsweredBy(reply)) return;
  if (reply.element.is("ANSWER")) return accept();
  alertRefusal(titleId(), reply.element);
  if (mode_ == Modify) return price_->select();
  code_->setFocus();
  code_->selectAll();
}

bool CPLOffsetDlg::takeKey(const QKeyEvent& key) {
  const int code = platform::keyCode(key);
  const bool isSlash = code == platform::keys::Slash || code == platform::keys::NumDivide;
  // A slash goes back to the control before. In the date, it is typed between the day, the month and the year.
  if (!isSlash || day_->hasFocus()) return EnterAsTabTranslate(key);
  moveFocusAlong(false);
  return true;
}
