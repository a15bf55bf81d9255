#include "quotes/oddlot/COddLotEnquiryView.h"

#include <QBoxLayout>
#include <QComboBox>

#include "model/requests/Requests.h"
#include "quotes/hk/CHKGQuoteController.h"
#include "quotes/lists/ListSettings.h"
#include "quotes/oddlot/AutoTradeBar.h"
#include "quotes/oddlot/BoardPrices.h"
#include "quotes/oddlot/OddLotColumns.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"
#include "quotes/panels/LineControls.h"
#include "quotes/panels/QuoteColours.h"
#include "quotes/panels/StockName.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"
#include "trading/OrderCounter.h"

namespace {

const QString kWidthSettings[] = {QStringLiteral("HV_ODDLOT_BID_COLWIDTH"), QStringLiteral("HV_ODDLOT_OFFER_COLWIDTH")};

}  // namespace

COddLotEnquiryView::COddLotEnquiryView()
    : codeEdit_(new CodeEdit(texts, 62)),
      name_(new StockName),
      prices_(new BoardPrices(texts, theApp().m_bOddLotAccount || theApp().m_bOddLotExtended)),
      notice_(new QLabel),
      counter_(theApp().m_features.get<OrderCounters>().open(*this, {codeEdit_})),
      feed_(*this, CHKGQuoteController::feedSource, "OB") {
  captionIcon = look::Icon::Quote;
  captionButtons = {.zoom = true};
  texts.title(this, Text::OddLotEnquiryTitle);
  notice_->setTextFormat(Qt::PlainText);
  notice_->setWordWrap(true);
  notice_->setContentsMargins(6, 4, 6, 4);
  look::setTextColour(*notice_, look::kError);

  auto* page = new QVBoxLayout(this);
  page->setContentsMargins(0, 0, 0, 0);
  page->setSpacing(0);
  page->addLayout(buildHead());
  page->addWidget(prices_);
  auto* halves = new QHBoxLayout;
  page->addLayout(halves, 1);
  halves->setSpacing(4);
  for (const BookSide side : {BookSide::Bid, BookSide::Ask}) halves->addLayout(buildHalf(side), 1);
  page->addWidget(notice_);
  notice_->hide();
  // Enter leads from the code to the limits, not to the list of servers: the next arrow key would choose another one.
  setTabOrder(half(BookSide::Ask).list, findChild<QComboBox*>());

  counter_->onAutomaticRefused = [this](const QString& why) { showNotice(why); };
  showBands();
  readRecords();
}

COddLotEnquiryView::~COddLotEnquiryView() = default;

QLayout* COddLotEnquiryView::buildHead() {
  codeEdit_->setMaxLength(6);  // cut to 5 digits, a mainland code would be one of Hong Kong
  codeEdit_->setFixedHeight(look::kDialogField);
  if (theApp().m_bOddLotExtended) codeEdit_->setEnterMovesOn();
  connect(codeEdit_, &CodeEdit::entered, this, &COddLotEnquiryView::ApplyCode);
  auto* row = new QHBoxLayout;
  row->setContentsMargins(6, 6, 6, 6);
  row->setSpacing(4);
  row->addWidget(codeEdit_);
  row->addWidget(name_, 1);
  row->addLayout(feedControls(texts, feed_));
  return row;
}

QLayout* COddLotEnquiryView::buildHalf(BookSide side) {
  const bool isBid = side == BookSide::Bid;
  auto* automatic = half(side).automatic = new AutoTradeBar(texts, side);
  auto* list = half(side).list = new RecordGrid<const COddLotItem>;
  list->setColumns(oddLotColumns(
      side, [this](const COddLotItem& item) { return canTrade(item); },
      [automatic](const COddLotItem& item) { return automatic->limits().admit(item); },
      [this](const COddLotItem&) { return feed_.state() == LineState::CutOff; }));
  list->setHeaderSorting(false);
  list->setSelectionMode(QAbstractItemView::SingleSelection);
  connect(list, &GridView::cellClicked, this, [this, list](int row, int column) {
    if (column == kOddLotButtonColumn) PlaceOrder(*list->record(row), true);
  });
  connect(automatic, &AutoTradeBar::limitsChanged, this, &COddLotEnquiryView::repaintLists);
  connect(automatic, &AutoTradeBar::buttonClicked, this, [this, side] { toggleAutomatic(side); });

  QBoxLayout* column = bookColumn(texts, isBid ? Text::BidCapitals : Text::AskCapitals, {list});
  column->insertWidget(0, automatic);
  if (!theApp().m_bOddLotExtended) automatic->hide();
  return column;
}

void COddLotEnquiryView::readRecords() {
  feed_.on<OddLotOrderRecord>([this](const OddLotOrderRecord& order) { book_.add(order); });
  feed_.on<OddLotGoneRecord>([this](const OddLotGoneRecord& gone) { book_.remove(gone); });
  feed_.on<BoardPricesRecord>([this](const BoardPricesRecord& prices) { prices_->take(prices); });
  feed_.onQuote([this](const SealedQuote& sealed) {
    if (const auto quote = sealed.open())
      prices_->take({.nominal = quote->nominal, .bid = quote->bid, .ask = quote->ask});
  });
  connect(&feed_, &FeedUser::stateChanged, this, &COddLotEnquiryView::onFeedState);
  // Trades after the whole batch of records: the same batch may withdraw an order again.
  connect(&feed_, &FeedUser::batchRead, this, [this] {
    AutoBuyPass();
    AutoSellPass();
    pacer_.request();
  });
}

QSize COddLotEnquiryView::sizeHint() const { return {zoomedWidth(868, zoomType()), zoomedWidth(340, zoomType())}; }

void COddLotEnquiryView::OnInitialUpdate() {
  AttachProcessor(false);
  for (size_t i = 0; i < halves_.size(); ++i) RestoreColumnWidths(*halves_[i].list, savedSetting(kWidthSettings[i]));
  feed_.join();
  codeEdit_->setFocus();
}

// The widths have settings of their own, which are saved whenever the window's place is.
QStringList COddLotEnquiryView::GetLayoutFields() const {
  saveSettings(
      {{kWidthSettings[0], columnWidthsOf(*halves_[0].list)}, {kWidthSettings[1], columnWidthsOf(*halves_[1].list)}});
  return code_.isEmpty() ? QStringList() : QStringList(code_);
}

void COddLotEnquiryView::RestoreLayoutFields(const QStringList& fields) {
  if (fields.isEmpty()) return;
  codeEdit_->setText(fields.front());
  ApplyCode();
}

void COddLotEnquiryView::OnLanguageChanged() {
  texts.apply();
  for (Half& half : halves_) half.list->retranslate();
  showName();
}

void COddLotEnquiryView::ApplyCode() {
  const QString code = InstrumentKey::typed(codeEdit_->text(), stock().exchange).code;
  if (code.isEmpty()) return;
  codeEdit_->showCode(code);
  if (code != code_) {
    code_ = code;
    isUnknownStock_ = false;
    ClearBook();
    shareSentList();
    feed_.wantOnly(code.size() > 5 ? QString() : code);  // the feed reads 000700 of the mainland as 00700
  }
  if (!stock().loaded()) SendRequest(BuildSymbolListSingleRequest(code, stock().exchange));
  showName();
}

void COddLotEnquiryView::OnApiReply(const CApiReplyData& reply) {
  if (reply.API != u"SYMBOL_LISTSINGLE" || InstrumentKey::askedBy(reply) != stock()) return;
  isUnknownStock_ = reply.element.is("ANSWER") && !stock().loaded();
  showName();
}

void COddLotEnquiryView::ClearBook() {
  for (Half& half : halves_) {
    half.list->setRecords(half.shown = {});
    half.automatic->clearLimits();
  }
  book_ = {};
  prices_->clear();
  showNotice({});
}

// Empties the book for a new connection: orders that went while the line was cut are not reported.
void COddLotEnquiryView::onFeedState() {
  if (feed_.state() == LineState::Connected) book_.removeAll();
  if (feed_.state() == LineState::CutOff) prices_->markStale();
  showBands();
  showBook();
  repaintLists();
}

void COddLotEnquiryView::showBands() {
  const bool isCutOff = feed_.state() == LineState::CutOff;
  half(BookSide::Bid).list->setBands(isCutOff ? look::kWindow : look::kZoneA.band);
  half(BookSide::Ask).list->setBands(isCutOff ? look::kWindow : quoted::kRose);
}

void COddLotEnquiryView::showBook() {
  if (loadOrAskFor(code_, stock().exchange)) showName();  // a new logon forgets all instruments
  prices_->showWhatIsDue();
  for (const BookSide side : {BookSide::Bid, BookSide::Ask})
    if (Half& shown = half(side); shown.shown != book_.side(side))
      shown.list->setRecords(shown.shown = book_.side(side));
}

void COddLotEnquiryView::repaintLists() {
  for (Half& half : halves_) half.list->viewport()->update();
}

void COddLotEnquiryView::showName() {
  const CSymbol* symbol = stock().loaded();
  if (!symbol) return name_->setName(isUnknownStock_ ? textOf(Text::SymbolNotExist) : QString());
  const int language = theApp().GetLanguage();
  const QString chinese = language == 1 ? symbol->Name1 : language == 2 ? symbol->Name2 : QString();
  name_->setName(chinese.isEmpty() ? symbol->SymbolShortName : chinese);
}

void COddLotEnquiryView::showNotice(const QString& sentence) {
  notice_->setText(sentence);
  notice_->setVisible(!sentence.isEmpty());
}
