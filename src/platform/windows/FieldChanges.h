// Knows when each field of the program has last changed, so that no answer replaces what the user has entered since.
// An answer that would empty a form, or fill it anew, asks first:
//
//   if (platform::mayRefill(*this)) ClearForm();
//
// Windows do nothing for it: Application follows all fields, lists, dates and boxes.
#pragma once

#include <chrono>
#include <functional>

class QComboBox;
class QWidget;

namespace platform {

// False when something in the window has changed since what runs now was asked for. Ask before a dialog, not after it:
// what the user has confirmed is their doing.
bool mayRefill(const QWidget& whole);
// The same for something that was asked for earlier, whoever acts now.
bool isUntouchedSince(const QWidget& whole, std::chrono::milliseconds then);

// `fill` puts the entries into the emptied list. What was chosen stays chosen, by its data or else by its text; without
// it, the first entry is.
void refill(QComboBox& list, const std::function<void()>& fill);

// From now on it is known when the field changes.
void followChanges(QWidget& field);
// What is put in anew is as new as any change, though the same may have stood there before.
void noteEntry(QWidget& field);

}  // namespace platform
