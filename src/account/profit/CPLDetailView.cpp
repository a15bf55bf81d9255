#include "account/profit/CPLDetailView.h"

#include <QCheckBox>

#include "account/profit/CPLOffsetDlg.h"
#include "account/view/Columns.h"
#include "controls/edit/CSymbolEdit.h"
#include "model/MarketTime.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"

namespace {

constexpr int kOffsetType = 6;

// All amounts of the list are in the currency that the instrument is traded in.
QString currencyOf(const CPLDetail& row) {
  const CSymbol* symbol = theModel().symbols.GetSymbol(row.Symbol, row.Exchange);
  return symbol ? symbol->Currency : QString();
}

std::vector<ColumnSpec<CPLDetail>> profitDetailColumns(Zone zone) {
  using D = CPLDetail;
  using C = Columns<D>;
  return C::numbered({
      C::text(Text::Type, 120, &D::GetPLTypeText),
      C::time(Text::ValueDate, 82, &D::TradeDate),
      C::quantity(Text::BuyShare, 76, &D::BuyQty),
      C::number(Text::BuyPx, 68, &D::BuyPx, zone.priceDecimals()),
      C::number(Text::BuyAmt, 92, &D::BuyAmt, 2),
      C::quantity(Text::SellShare, 76, &D::SellQty),
      C::number(Text::SellPx, 68, &D::SellPx, zone.priceDecimals()),
      C::number(Text::SellAmt, 92, &D::SellAmt, 2),
      C::number(Text::Compensate, 90, &D::Compense, 2),
      C::quantity(Text::OverallShare, 90, &D::OverallQty),
      C::number(Text::AvgPx, 76, &D::AvgPx, 4),
      C::number(Text::PLClosingPx, 76, &D::ClosingPx, zone.priceDecimals()),
      C::inCurrency(currencyOf, C::gain(Text::TotalPl, 96, &D::TotalPL)),
      C::number(Text::Fee, 72, &D::Fees, 2),
      C::number(Text::PLCashDiv, 76, &D::Dividend, 2),
  });
}

OffsetKey keyOfOffset(const CPLDetail& row) {
  return {{row.AccountID, row.AccountType}, {row.Symbol, row.Exchange}, DateOf(row.TradeDate)};
}

}  // namespace

CPLDetailView::CPLDetailView(Zone zone)
    : ProfitView(zone, {1266, 300}, Text::PLDetailTitle),
      symbol_(new CSymbolEdit),
      resetOnSettled_(texts.caption(new QCheckBox, Text::ResetOnSettled)),
      list_(new AnswerList<CPLDetail>(profitDetailColumns(zone))),
      deletion_(*this, {.setWaiting =
                            [this](bool waits) {
                              isDeleting_ = waits;
                              enableOffsetButtons();
                            },
                        .sayError = [this](const QString& sentence) { sayError(sentence); }}) {
  symbol_->setFixedWidth(zone.pick(72, 120));
  if (zone.isHongKong()) allowDigitsOnly(*symbol_);
  symbol_->installEventFilter(this);
  resetOnSettled_->setChecked(true);
  addField(Text::Symbol, symbol_);
  addDayFields();
  addToBar(resetOnSettled_);
  addRefreshButton();
  addButton(Text::InsertOffsetButton, look::Icon::Add, [this] { insertOffset(); });
  modify_ = addButton(Text::ModifyOffsetButton, look::Icon::Modify, [this] { modifyOffset(); });
  delete_ = addButton(Text::DeleteOffsetButton, look::Icon::Cancel, [this] { deleteOffset(); });
  addList(list_);
  setFocusProxy(symbol_);
  enableOffsetButtons();
  connect(list_, &GridView::selectionMoved, this, [this] { enableOffsetButtons(); });
}

void CPLDetailView::SetQuery(const QString& exchange, const QString& symbol, const QDate& from, const QDate& to) {
  exchange_->choose(exchange);
  symbol_->setText(symbol);
  completeSymbol();
  days_.setSpan(from.isValid() || to.isValid() ? DateSpan{from, to} : firstProfitSpan(tradingDayOf(zone_)));
  forgetQuestion();
}

bool CPLDetailView::eventFilter(QObject* watched, QEvent* event) {
  if (watched == symbol_ && event->type() == QEvent::FocusOut) completeSymbol();
  return ProfitView::eventFilter(watched, event);
}

void CPLDetailView::completeSymbol() { symbol_->setText(instrument().code); }

InstrumentKey CPLDetailView::instrument() const {
  const QString exchange = exchange_->currentText();
  return {padSymbol(symbol_->text().trimmed().toUpper(), exchange, zone_), exchange};
}

bool CPLDetailView::checkFields() {
  if (!ProfitView::checkFields()) return false;
  if (!instrument().code.isEmpty()) return true;
  CAlertDlg::Show(Text::FillInSymbol);
  symbol_->setFocus();
  return false;
}

QString CPLDetailView::request(const TradingAccount& account) const {
  return BuildPLListDetailRequest(account, instrument(), days_.span(), resetOnSettled_->isChecked());
}

void CPLDetailView::showAnswer(const CApiReplyData& reply) { list_->showRows(rowsOf<CPLDetail>(reply)); }

void CPLDetailView::clearAnswer() { list_->showRows({}); }

void CPLDetailView::OnApiReply(const CApiReplyData& reply) {
  if (!deletion_.isAnsweredBy(reply)) return ProfitView::OnApiReply(reply);
  isRefusal(reply) ? showRefusal(reply.element) : askAgain();
}

const CPLDetail* CPLDetailView::selectedOffset() const {
  const CPLDetail* row = list_->selectedRecord();
  return row && row->PLType == kOffsetType ? row : nullptr;
}

void CPLDetailView::enableOffsetButtons() {
  for (QPushButton* button : {modify_, delete_}) button->setEnabled(selectedOffset() && !isDeleting_);
}

void CPLDetailView::insertOffset() {
  if (!account_ || !checkFields()) return;
  const OffsetKey offset{*account_, instrument(), tradingDayOf(zone_)};
  CPLOffsetDlg dialog(CPLOffsetDlg::Insert, zone_, offset);
  dialog.exec();
  if (dialog.hasSent()) ask();
}

void CPLDetailView::modifyOffset() {
  const CPLDetail* offset = selectedOffset();
  if (!offset) return;
  CPLOffsetDlg dialog(CPLOffsetDlg::Modify, zone_, keyOfOffset(*offset), offset->AvgPx);
  dialog.exec();
  if (dialog.hasSent()) askAgain();
}

void CPLDetailView::deleteOffset() {
  const CPLDetail* offset = selectedOffset();
  if (!offset) return;
  const QString request = BuildPLOffsetDeleteRequest(keyOfOffset(*offset));  // the row may be gone after the question
  if (CMessageDlg::Ask(titleId_, Text::ConfirmDelete)) deletion_.change(request);
}
