// The panel for orders that wait for a price or a time, and the button that opens it.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "model/InstrumentKey.h"
#include "orders/entry/TriggerPanel.h"
#include "orders/pad/PadPart.h"
#include "orders/ticket/AwaitedAnswer.h"

class Conditions : public PadPart {
 public:
  Conditions(COrderTicketView& pad, TriggerPanel::Kind kind);

  void ToggleConditionPanel(bool shown);

  TriggerPanel* const panel;
  CButtonToolTip* const button;

 private:
  void cleared() override;
  void orderHandedIn(const OrderFillRequest& order) override;
  void exchangeChanged() override;
  void retext() override;
  void instrumentShown(const CSymbol& symbol) override;
  void instrumentGone() override { panel->forgetInstrument(); }
  void orderTypeChanged() override;
  void fieldLeft(PadField field) override;
  void fieldRefused(PadField field) override;
  void lookUpTyped() override { OnEnKillfocusEditTriggerSymbol(); }
  void addTo(OrderDraft& order) override;
  void onReply(const CApiReplyData& reply) override;
  void OnEnKillfocusEditTriggerSymbol();

  const TriggerPanel::Kind kind_;
  InstrumentKey askedTrigger_;
  AwaitedAnswer trigger_;
};
