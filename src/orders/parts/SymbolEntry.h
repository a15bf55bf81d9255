// The field in which an instrument is named by its code. The code is looked up when the user leaves the field.
#pragma once

#include <chrono>

#include "controls/edit/CSymbolEdit.h"
#include "orders/pad/InstrumentPicker.h"
#include "platform/Clock.h"

class SymbolEntry : public InstrumentPicker {
 public:
  using Accepts = bool (*)(const CSymbol&);
  static constexpr int kAnyLength = 0;
  SymbolEntry(COrderTicketView& pad, int length, Accepts accepts = nullptr);

  QString code() const override { return edit_->text().trimmed(); }
  void set(const InstrumentKey& instrument);  // in place of what was typed
  void lookUpAgain();                         // on another exchange, or after a lost answer
  bool isLookingUp() const override;
  bool accepts(const CSymbol& symbol) const override { return !accepts_ || accepts_(symbol); }

 private:
  void fieldLeft(PadField field) override;
  void lookUpTyped() override { OnEnKillfocusEditSymbol(); }
  void linkLost() override;
  void onReply(const CApiReplyData& reply) override;
  bool takeKey(const QKeyEvent& key) override;
  bool typesInPart(const QKeyEvent& key) override;
  void OnEnKillfocusEditSymbol();
  void keepTypedSince(std::chrono::milliseconds then);
  void lookUp(const InstrumentKey& instrument);
  void setAsked(const InstrumentKey& typed);
  void ShowSymbol(const CSymbol& symbol);

  CSymbolEdit* const edit_;
  // When the pad was cleared: numbers typed since then belong to the next code that exists. max() once that is there.
  std::chrono::milliseconds clearedAt_{};
  platform::Timer patience_;
  const Accepts accepts_;
};
