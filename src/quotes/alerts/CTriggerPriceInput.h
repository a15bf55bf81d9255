// Where the client sets price alerts and looks after them: their tree on the left, one alert's form on the right. The
// server watches the prices.
#pragma once

#include "model/Zone.h"
#include "quotes/alerts/PriceAlert.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/PriceAlertWindow.h"

class AlertForm;
class AlertTree;
class QPushButton;

class CTriggerPriceInput : public CProcessorView, public PriceAlertWindow {
 public:
  explicit CTriggerPriceInput(Zone zone = Zone::HongKong);

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void PresetAlert(const InstrumentKey& instrument, const QString& typeFlag, double price) override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnLanguageChanged() override;
  qintptr onMessage(platform::Message& message) override;

 private:
  QPushButton* makeButton(int textId, look::Icon icon, void (CTriggerPriceInput::*action)());

  void OnRefreshList();
  void OnAdd();
  void OnSave();
  void OnDelete();
  void OnAcknowledge();
  void OnTreeRightClick(const QPoint& position);

  void onInserted(const XmlNode& answer);
  void onInstrument(const CApiReplyData& reply);
  void onMarketPrice(const XmlNode& answer);

  void beginNewAlert();
  void showAlert(const PriceAlert* alert);
  void followStorage();
  void showButtons();

  const Zone zone_;
  AlertTree* const tree_;
  AlertForm* const form_;
  QPushButton* const refresh_;
  QPushButton* const add_;  // in the same place as `save_`
  QPushButton* const save_;
  QPushButton* const delete_;
  QPushButton* const acknowledge_;
  bool isSaving_ = false;
  WatchedRequests changes_{*this, RequestSubject::Record};
};

class CTriggerPriceGlobalInput : public CTriggerPriceInput {
 public:
  CTriggerPriceGlobalInput() : CTriggerPriceInput(Zone::Global) {}
};
