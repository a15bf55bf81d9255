// The odd-lot orders of one Hong Kong stock. The button of a row trades against that very order; in the odd-lot mode of
// the program, all that are within the user's limits can be traded automatically. None is traded twice,
// however many windows show it.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/InstrumentKey.h"
#include "quotes/feed/FeedUser.h"
#include "quotes/feed/FramePacer.h"
#include "quotes/oddlot/OddLotBook.h"
#include "shell/views/CProcessorView.h"

class AutoTradeBar;
class BoardPrices;
class CodeEdit;
class OrderCounter;
class QLabel;
class StockName;

class COddLotEnquiryView : public CProcessorView {
  Q_OBJECT
 public:
  COddLotEnquiryView();
  ~COddLotEnquiryView() override;

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  QSize sizeHint() const override;

 protected:
  void OnLanguageChanged() override;
  void OnRefresh(qintptr, qintptr) override { repaintLists(); }
  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  struct Half {
    AutoTradeBar* automatic = nullptr;
    RecordGrid<const COddLotItem>* list = nullptr;
    OddLotBook::Items shown;
  };
  Half& half(BookSide side) { return halves_[size_t(side)]; }
  QLayout* buildHead();
  QLayout* buildHalf(BookSide side);
  void readRecords();
  InstrumentKey stock() const { return {code_, QStringLiteral("HKG")}; }

  void ApplyCode();
  void ClearBook();
  void onFeedState();
  void showBands();
  void showBook();
  void repaintLists();
  void showName();
  void showNotice(const QString& sentence);

  // COddLotEnquiryViewTrading.cpp
  void shareSentList();
  bool canTrade(const COddLotItem& item) const;
  void PlaceOrder(COddLotItem item, bool isInteractive);
  void toggleAutomatic(BookSide side);
  void AutoBuyPass() { tradeWhatIsDue(BookSide::Ask); }
  void AutoSellPass() { tradeWhatIsDue(BookSide::Bid); }
  void tradeWhatIsDue(BookSide side);

  QString code_;  // the stock of the book
  bool isUnknownStock_ = false;
  OddLotBook book_;
  CodeEdit* codeEdit_;
  StockName* name_;
  BoardPrices* prices_;
  QLabel* notice_;
  std::array<Half, 2> halves_;
  const std::unique_ptr<OrderCounter> counter_;
  FeedUser feed_;
  FramePacer pacer_{*this, [this] { showBook(); }};
};
