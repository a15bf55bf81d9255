// All that the quote distributor says of one Hong Kong stock. A double click on a price fills an order pad; its menu
// leads to a price alert. The linked one of the mini quotes follows the order pads.
#pragma once

#include "model/requests/OrderSide.h"
#include "quotes/feed/LiveStock.h"
#include "quotes/hk/DistributorUser.h"
#include "quotes/panels/QuotePanel.h"
#include "shell/views/CProcessorView.h"

class CLinkButton;
class CodeEdit;
class LineLamp;
class MarketPanel;
class StockName;

class CMiniQuoteView : public CProcessorView {
  Q_OBJECT
 public:
  CMiniQuoteView();

  void OnInitialUpdate() override;
  void ApplyZoom() override {}  // it has one size

  bool isLinked() const;
  void setLinked(bool isLinked);
  void joinLine();
  void leaveLine();  // the prices stay on screen as old ones

 protected:
  qintptr onMessage(platform::Message& message) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;
  QStringList GetLayoutFields() const override;
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  QWidget* BuildLists();
  QWidget* buildDayFigures();
  QLayout* buildSide(BookSide side);
  QLayout* buildQueue(BookSide side);

  void SubscribeCode(const QString& typed);
  void showStock();
  void showMarket();
  QString nameLine() const;
  void fillPad(OrderSide side, double price);

  CMiniQuoteManager& manager_;
  MarketPanel* market_;
  CodeEdit* code_;
  CLinkButton* link_;
  StockName* name_;
  LineLamp* lamp_;
  QuotePanels panels_;
  DistributorUser line_{*this, manager_};
  LiveStock stock_{*this, [this] { showStock(); }};
  FramePacer marketPacer_{*this, [this] { showMarket(); }};
  std::chrono::milliseconds followedAt_{};  // when the window last followed an order pad to another stock
  std::chrono::milliseconds pressedAt_{};   // when a price was last pressed
  bool isTooEarly_ = false;
};
