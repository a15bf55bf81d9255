#include "quotes/us/CUSQuoteView.h"

#include <QBoxLayout>
#include <QLabel>

#include "model/InstrumentKey.h"
#include "model/requests/Requests.h"
#include "net/feed/CMDFConnector.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/subscription/CUSQuoteTnC.h"
#include "quotes/us/CUSQuoteController.h"
#include "quotes/us/UsFigures.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/WindowKind.h"

namespace {

const QString kUsExchange = QStringLiteral("USEX");

// False while the trading server has not sent the instrument.
bool takeNames(CMultiQuoteItem& item) {
  const CSymbol* symbol = InstrumentKey{item.symbol, kUsExchange}.loaded();
  if (!symbol) return false;
  item.englishName = symbol->SymbolShortName;
  item.traditionalName = symbol->Name1.trimmed();
  item.simplifiedName = symbol->Name2.trimmed();
  return true;
}

}  // namespace

CUSQuoteView::CUSQuoteView()
    : QuoteListView({.zone = Zone::Global,
                     .titleId = Text::UsQuoteTitle,
                     .icon = look::Icon::Quote,
                     .feedSource = CUSQuoteController::feedSource,
                     .settingStem = QStringLiteral("HV_USQUOTE"),
                     .longestCode = 8,  // the length of that field in the feed's records
                     .columns = quoteColumn::all(Zone::Global)}),
      isDelayed_(theApp().USQuoteDelay),
      status_(new QLabel),
      subscribe_(texts.caption(dialogButton({}), Text::SubscriptionButton)),
      renew_(texts.caption(dialogButton({}), Text::UpdateButton)) {
  status_->setTextFormat(Qt::PlainText);
  auto* line = new QHBoxLayout;
  line->setSpacing(8);
  line->addWidget(status_);
  line->addWidget(subscribe_);
  line->addWidget(renew_);
  line->addStretch(1);
  addLine(line);
  texts.add([this] { showService(); });

  connect(subscribe_, &QPushButton::clicked, this, [] { theApp().OpenWindow(WindowKind::USQuoteSubscriptionView); });
  connect(renew_, &QPushButton::clicked, this, [this] { renewUsQuotes(*this); });
  feed().on<UsSymbolRecord>([this](const UsSymbolRecord& record) { takeSymbol(record.symbol); });
  feed().on<UsQuoteRecord>([this](const UsQuoteRecord& record) { ApplyUSQuote(record); });
}

void CUSQuoteView::OnInitialUpdate() {
  AttachProcessor(true);
  QuoteListView::OnInitialUpdate();
  askForService();
  theApp().RequestUSQuoteRenewal();
}

void CUSQuoteView::AddSymbol(const QString& symbol) {
  if (!symbol.isEmpty()) takeTypedCode(symbol);
}

void CUSQuoteView::takeSymbol(const QString& symbol) {
  CMultiQuoteItem* item = announce(NormalizeFeedCode(symbol));
  if (!item) return;
  item->symbol = symbol;
  item->exchange = kUsExchange;
  if (!takeNames(*item)) SendRequest(BuildSymbolListSingleRequest(symbol, kUsExchange));
}

// Ignores quotes of the other kind: the feed sends both delayed and real-time ones.
void CUSQuoteView::ApplyUSQuote(const UsQuoteRecord& quote) {
  if (isDelayed_ != theApp().USQuoteDelay) showService();  // another window has asked the server
  if (quote.isDelayed() != isDelayed_) return;
  CMultiQuoteItem* item = change(NormalizeFeedCode(quote.symbol));
  if (!item) return;
  if (item->englishName.isEmpty()) takeNames(*item);
  item->newest = figuresOf(quote);
}

void CUSQuoteView::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"CLIENTRTQ_GET_RENEWAL") showService();
  if (reply.API != u"SYMBOL_LISTSINGLE") return;
  if (CMultiQuoteItem* item = change(reply.element.attr("Symbol"))) takeNames(*item);
}

void CUSQuoteView::OnApiPush(const CApiReplyData& push) {
  if (push.API == u"PUSH_MSR_CLIENTRTQ") askForService();
}

void CUSQuoteView::askForService() {
  if (const CAccountType* account = Zone::Global.tradingAccount())
    SendRequest(BuildClientRtqRenewalRequest(account->AccountID));
}

void CUSQuoteView::showService() {
  const CHalvexClientApp& app = theApp();
  status_->setText(textOf(app.USQuoteRenewal ? Text::UsDelayedUpdateAgreement
                          : app.USQuoteDelay ? Text::UsDelayedSubscribe
                                             : Text::UsRealTimeSource));
  renew_->setVisible(app.USQuoteRenewal);
  subscribe_->setVisible(app.USQuoteDelay && !app.USQuoteRenewal);
  // Requests all quotes again after a change: prices of the other kind must not stay until their stocks trade.
  if (std::exchange(isDelayed_, app.USQuoteDelay) == app.USQuoteDelay) return;
  markRowsStale();
  feed().askAgain();
}
