// Where the keyboard goes in a pad: by the Tab key, after clearing, and after a refusal.
#pragma once

#include <QPointer>
#include <QWidget>

#include "orders/pad/PadPart.h"

class PadFocus : public PadPart {
 public:
  using PadPart::PadPart;

  // Tab and Enter lead through `way` to the order buttons. Then come `extras`, the other fields, and the locks.
  void orderTabs(const QList<PadField>& way, const QList<QWidget*>& extras = {});

  // What is typed next replaces what stands in the field that has the keyboard. A locked one does not look as if it
  // would be.
  void selectFocusedText();
  // Selects its text. Nothing happens in a pad without that field, or one that the user has left.
  void moveTo(PadField field);
  void moveToUnlocked(PadField wanted);  // or another
  // To the first field that is not locked, from the one on that the user has chosen; else to the order button. Without
  // a code, to that.
  void FocusAfterEntry(bool afterMaximum = false);
  bool lacksCode() const;  // there is none, or only that of an order that has left

  // Takes the user there. The field wears the mark of a refusal until it changes.
  void refuse(PadField field);
  void unmarkRefused();

 private:
  void cleared() override { unmarkRefused(); }
  void instrumentShown(const CSymbol&) override;
  bool takeKey(const QKeyEvent& key) override;
  void give(QWidget& to);

  std::chrono::milliseconds lastKeyAt_{};
  QPointer<QWidget> refused_;
};
