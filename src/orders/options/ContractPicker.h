// The instrument of an options pad: the four lists of a ContractChoice, under one lock. The underlying is the field
// PadField::Symbol, and its name is the one that the pad shows.
#pragma once

#include "controls/combo/CComboBoxExt.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/ticket/ContractChoice.h"
#include "platform/Clock.h"

class ContractPicker : public InstrumentPicker {
 public:
  ContractPicker(COrderTicketView& pad, int longestName);

  QString code() const override { return choice_.code(); }
  QString underlying() const { return choice_.value(ContractChoice::Underlying); }
  void showName() override;
  bool isLookingUp() const override { return choice_.isLookingUp() || awaitsTyped(); }
  bool lacksChoice() const override;

 private:
  using Level = ContractChoice::Level;

  bool ask(const QString& request);
  void addList(Level level, int caption, QComboBox* list);
  void clearList(Level level);
  void showList(Level level);
  void chooseTyped(Level level);
  bool awaitsTyped() const;
  void forgetTyped(int from);
  void completePlaced();
  void showUnderlyings();
  void showContract();

  void retext() override;
  void cleared() override;
  void lookUpTyped() override { choice_.leave(ContractChoice::Strike); }
  void exchangeChanged() override;
  void fieldLeft(PadField field) override;
  void onReply(const CApiReplyData& reply) override { choice_.onReply(reply); }
  void linkLost() override { choice_.onLinkLost(); }
  void addTo(OrderDraft& order) override;
  bool takeKey(const QKeyEvent& key) override;
  bool typesInPart(const QKeyEvent& key) override;

  const int longestName_;
  CComboBoxExt* const underlyings_;
  std::array<QComboBox*, ContractChoice::LevelCount> lists_{};
  std::array<QString, ContractChoice::LevelCount> typed_;  // in each list that was left before its items had come
  ContractChoice choice_;
  const CSymbol* pricedContract_ = nullptr;  // the contract that the pad's prices are for
  platform::Timer patience_;
};
