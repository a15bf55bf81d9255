// The fields of a pad by name, with their locks, keep marks and steps. Parts enter theirs here, so that clearing,
// keys, checks and layout reach them without knowing whose they are.
#pragma once

#include <map>

#include "orders/pad/PadPart.h"
#include "orders/pad/TicketField.h"

class QWheelEvent;

class PadFields : public PadPart {
 public:
  using PadPart::PadPart;
  using Step = std::function<void(bool up)>;

  TicketField& add(PadField name, QWidget* editor);
  TicketField& add(PadField name, int caption, QWidget* editor);  // with a label
  // A number with a label. Clearing sets it to 0. Buttons, the arrow keys and the wheel call `step`, if there is one.
  TicketField& addNumber(PadField name, int caption, int decimals, Step step);
  void addSteps(PadField name, const SteppedNumber& number, Step step, bool byWheel = true);
  // A lock box and a keep mark, as far as the pad's LockStyle has them. `tip`: 0 for none.
  void addLock(PadField name, int tip);
  void addMark(PadField name);

  TicketField* find(PadField name);
  TicketField& at(PadField name) { return fields_.at(name); }
  const std::map<PadField, TicketField>& all() const { return fields_; }
  std::optional<PadField> focused() const;
  CFloatEdit& number(PadField name);

  bool isLocked(PadField name);
  void unlock(PadField name);
  void proposeQuantity(double value, OrderSide side);  // a quantity that was worked out for that side
  // These three leave a locked field as it is.
  void setNumber(PadField name, double value);
  void step(PadField name, bool up);
  void clear(bool afterOrder, bool keepsExchange);
  // Removes all locks and keep marks, and clears all fields but the exchange.
  void UnlockAll();
  void clearAllButExchange();

  void setResting(bool resting);  // closes all fields while their order is being sent again and again
  void showMarks();
  // Gives the wheel to the focused number. Over any other control of the pad, the wheel does nothing.
  void turnWheel(QWheelEvent& wheel);

 private:
  void opened() override;
  bool eventFilter(QObject* watched, QEvent* event) override;
  bool& keepFlag(PadField name);
  void OnLock(PadField name);
  bool isMarking(const QEvent& event) const;

  std::map<PadField, TicketField> fields_;
  std::map<PadField, bool> unsavedKeeps_;
};
