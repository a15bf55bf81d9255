// The part of a pad that names its instrument: a typed code (parts/SymbolEntry), or the lists of an option's contract
// (options/ContractPicker). It enters the field PadField::Symbol.
#pragma once

#include <optional>

#include "model/InstrumentKey.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadPart.h"

class ErrorLine;

class InstrumentPicker : public PadPart {
 public:
  explicit InstrumentPicker(COrderTicketView& pad);

  // The code that the user has typed or chosen, even if no such instrument exists.
  virtual QString code() const = 0;
  virtual void showName();
  virtual bool isLookingUp() const = 0;                        // the server has not answered for the code yet
  virtual bool lacksChoice() const { return false; }           // the focused list has no choice yet
  virtual bool accepts(const CSymbol&) const { return true; }  // false: as if it did not exist

  pad::NameLabel* const name;
  QLabel* const currency;

 protected:
  void accept(const CSymbol& symbol);
  void forget();
  void showUnknown();
  // `isRefusal`: the text says what is wrong with the code, in place of the name.
  void label(const QString& text, bool isRefusal = false);
  // Asks the server again for an instrument that the storage has dropped. The answer fills the same record, and the
  // fields stay as they are.
  void reload();
  void retext() override;

 private:
  std::optional<InstrumentKey> unknown_;
  ErrorLine* const spokenRefusal_;
};
