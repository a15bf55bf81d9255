// The grey-market mart: live prices of a stock on the day before its listing, as one grey-market broker has them, and a
// small box for orders through that broker. A click on a price puts it into the box.
#pragma once

#include "model/requests/OrderSide.h"
#include "quotes/feed/FeedUser.h"
#include "quotes/feed/LiveStock.h"
#include "quotes/panels/QuotePanel.h"
#include "shell/views/CProcessorView.h"

class CGreyMktBroker;
class MartOrderBox;
class OrderCounter;
class QComboBox;
class QLabel;
class StockName;
class TextLink;

class CCorvanMartQuoteView : public CProcessorView {
  Q_OBJECT
 public:
  CCorvanMartQuoteView();
  ~CCorvanMartQuoteView() override;

  void OnInitialUpdate() override;
  void ApplyZoom() override {}  // it has one size
  void OnApiPush(const CApiReplyData& push) override;

 protected:
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  QLayout* buildHead();
  QLayout* buildSummary();
  QLayout* buildSide(BookSide side);
  QLayout* buildFoot();
  void readRecords();

  void fillChoices();
  QString GetSelectedCode() const;
  QString GetSelectedSource() const;
  const CGreyMktBroker* selectedBroker() const;  // null when there is none
  void LoadSymbol();
  void takeStock(StockRecord stock);

  void showStock();
  QString nameLine() const;
  void showProvider();
  void showDisclaimer() const;

  void SetPrice(double price);
  void SubmitOrder(OrderSide side);

  QString chosenCode_, chosenBroker_;  // kept while the lists are empty during a new load
  QComboBox* stocks_;
  QComboBox* brokers_;
  StockName* name_;
  MartOrderBox* box_;
  QLabel* provider_;
  TextLink* disclaimer_;
  QuotePanels panels_;
  const std::unique_ptr<OrderCounter> counter_;
  FeedUser feed_{*this, {}};
  LiveStock stock_{*this, [this] { showStock(); }};
  platform::Timer refill_;
};
