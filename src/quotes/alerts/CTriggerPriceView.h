// The price alerts that have triggered and wait for the user, each with a button that acknowledges it.
#pragma once

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "quotes/alerts/PriceAlert.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/CProcessorView.h"

class QCheckBox;

class CTriggerPriceView : public CProcessorView {
 public:
  explicit CTriggerPriceView(Zone zone = Zone::HongKong);

  void OnInitialUpdate() override;
  QSize sizeHint() const override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnLanguageChanged() override;

 private:
  void RebuildRows();
  void showAutoPopup();
  void OnGridClick(int row, int column);
  void OnOpenEntry();

  const Zone zone_;
  QCheckBox* const autoPopup_;
  CGridListCtrlQuorvin<const PriceAlert>* const list_;
  const PriceAlert* newest_ = nullptr;
  WatchedRequests changes_{*this, RequestSubject::Record};
};

class CTriggerPriceGlobalView : public CTriggerPriceView {
 public:
  CTriggerPriceGlobalView() : CTriggerPriceView(Zone::Global) {}
};
