// Remembers when each field of the program last changed, so that no answer replaces what the user has entered since. An
// answer that would empty a form, or fill it anew, asks first:
//
//   if (platform::mayRefill(*this)) ClearForm();
//
// Windows need not register their fields: Application follows all fields, lists, dates and boxes.
#pragma once

#include <chrono>
#include <functional>

class QComboBox;
class QWidget;

namespace platform {

// False when a field in `whole` has changed since the user asked for what runs now. Ask before a dialog, not after it:
// what the user has confirmed is their doing.
bool mayRefill(const QWidget& whole);
// False when a field in `whole` has changed since `then`, also while the user acts.
bool isUntouchedSince(const QWidget& whole, std::chrono::milliseconds then);

// Empties the list and has `fill` put the entries in. The entry that was chosen, by its data or else by its text, stays
// chosen; when it has gone, the first one is.
void refill(QComboBox& list, const std::function<void()>& fill);

// From now on the time of each change of this field is noted.
void followChanges(QWidget& field);
// Notes a change now, also when the same text is put in again, which Qt does not report.
void noteEntry(QWidget& field);

}  // namespace platform
