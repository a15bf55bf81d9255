// Orders against the odd-lot book: by the button of a row, and automatically.
#include "quotes/oddlot/AutoTradeBar.h"
#include "quotes/oddlot/BoardPrices.h"
#include "quotes/oddlot/COddLotEnquiryView.h"
#include "quotes/panels/CodeEdit.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "trading/OrderCounter.h"

// Shares the list of sent orders with another window of this stock, so that no order is traded against twice.
void COddLotEnquiryView::shareSentList() {
  for (const CChildFrame* frame : theApp().m_oddLots.frames()) {
    const auto* other = qobject_cast<const COddLotEnquiryView*>(frame->GetActiveView());
    if (other && other != this && other->code_ == code_) return book_.shareSentWith(other->book_);
  }
}

// False while the feed is cut: the order may be gone.
bool COddLotEnquiryView::canTrade(const COddLotItem& item) const {
  return book_.isListed(item) && !book_.isSent(item) && feed_.state() == LineState::Connected;
}

// `item` is a copy, since the book changes while the confirmation is open.
void COddLotEnquiryView::PlaceOrder(COddLotItem item, bool isInteractive) {
  if (!canTrade(item)) return;
  const bool isSent = counter_->place({.kind = CounterOrder::Kind::OddLot,
                                       .code = code_,
                                       .side = item.side == BookSide::Bid ? SellSide : BuySide,
                                       .price = item.price / 1000.0,
                                       .quantity = double(item.quantity),
                                       .matchingRefNo = QString::number(qint64(item.orderId)),
                                       .counterPartyId = QString::number(item.broker),
                                       .isAutomatic = !isInteractive,
                                       .isChoiceCertain = half(item.side).list->choice().isCertain(),
                                       .isStillWanted = [&] { return canTrade(item); }});
  if (!isSent) return;
  book_.markSent(item);
  theApp().m_oddLots.Broadcast(0);  // disables its button in every window
}

void COddLotEnquiryView::toggleAutomatic(BookSide side) {
  AutoTradeBar& bar = *half(side).automatic;
  showNotice({});
  const bool startsBuying = side == BookSide::Ask && !bar.isRunning();
  if (startsBuying && bar.limits().priceInThousandths() >= prices_->shownNominal()) {
    showNotice(textOf(Text::BuyLimitNotBelowNominal));
    return bar.refusePrice();
  }
  bar.setRunning(!bar.isRunning());
  codeEdit_->setEnabled(std::ranges::none_of(halves_, [](const Half& half) { return half.automatic->isRunning(); }));
  tradeWhatIsDue(side);
}

void COddLotEnquiryView::tradeWhatIsDue(BookSide side) {
  const AutoTradeBar& bar = *half(side).automatic;
  if (!bar.isRunning() || !loadOrAskFor(code_, stock().exchange)) return;
  for (const COddLotItem& item : book_.due(side, bar.limits())) PlaceOrder(item, false);
}
