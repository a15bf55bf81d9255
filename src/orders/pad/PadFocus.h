// Where the keyboard goes in a pad: by the Tab key, after clearing, and after a refusal.
#pragma once

#include <QPointer>
#include <QWidget>

#include <span>

#include "orders/pad/PadPart.h"

class PadFocus : public PadPart {
 public:
  using PadPart::PadPart;

  // Tab and Enter lead through `way` to the order buttons. Then come `extras`, the other fields, and the locks.
  void orderTabs(const QList<PadField>& way, const QList<QWidget*>& extras = {});

  // Selects the text of the focused field, so that the next key replaces it. In a locked field, nothing is selected.
  void selectFocusedText();
  // Gives the field the keyboard, and selects its text. Not if the pad lacks it, or if the user has gone on.
  void moveTo(PadField field);
  void moveToUnlocked(PadField wanted);  // or to another field, if that one is locked or closed
  // Moves to where the next order begins: the code if it is missing, else the field that the options name for that, or
  // for the time after a Max key. Locked and closed fields are skipped; if all are locked, the order button gets the
  // keyboard.
  void FocusAfterEntry(bool afterMaximum = false);
  bool lacksCode() const;  // the field is empty, or shows the code of a placed order

  // Moves to a refused field, and marks it until it changes.
  void refuse(PadField field);
  void unmarkRefused();

 private:
  void cleared() override { unmarkRefused(); }
  void instrumentShown(const CSymbol&) override;
  bool takeKey(const QKeyEvent& key) override;
  bool moveToFirst(std::span<const PadField> way);
  bool isOpenNext(const TicketField& field) const;
  void give(QWidget& to);

  std::chrono::milliseconds lastKeyAt_{};
  QPointer<QWidget> refused_;
};
