// The part of a pad that names its instrument: a typed code (parts/SymbolEntry), or the lists of an option's contract
// (options/ContractPicker). It enters the field PadField::Symbol.
#pragma once

#include <optional>

#include "model/InstrumentKey.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadPart.h"

class InstrumentPicker : public PadPart {
 public:
  explicit InstrumentPicker(COrderTicketView& pad);

  // What the user has named, whether there is such an instrument or not.
  virtual QString code() const = 0;
  virtual void showName();
  virtual bool isLookingUp() const = 0;                        // the server has yet to tell of it
  virtual bool lacksChoice() const { return false; }           // in the list that has the keyboard
  virtual bool accepts(const CSymbol&) const { return true; }  // else the pad treats it as one that does not exist

  pad::NameLabel* const name;
  QLabel* const currency;

 protected:
  void accept(const CSymbol& symbol);
  void forget();
  void showUnknown();
  // `isRefusal`: it says what is wrong with the code, in the place of the name.
  void label(const QString& text, bool isRefusal = false);
  // The storage had dropped the instrument. It comes back as the same record, and the fields stay as they are.
  void reload();
  void retext() override;

 private:
  std::optional<InstrumentKey> unknown_;
};
