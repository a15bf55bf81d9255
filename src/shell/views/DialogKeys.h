// Which keys a dialog of the program hears, and which are still meant for the work behind it.
#pragma once

#include <QKeyEvent>
#include <QPointer>
#include <QWidget>

#include <chrono>

#include "platform/Clock.h"

namespace dialogkeys {

inline constexpr std::chrono::milliseconds kRest{700};  // of hands that have been busy, until they mean the dialog

bool isEnter(const QKeyEvent& key);
bool isText(const QKeyEvent& key);
bool isCommand(const QKeyEvent& key);  // with Ctrl, Alt or Super
bool leadsOn(const QKeyEvent& key);    // to another control
bool isDeaf(const QWidget* focus);     // takes no text
// A letter or a digit where nothing takes it, or a hotkey of the windows behind.
bool isForNobody(const QKeyEvent& key, const QWidget* focus);
// The windows around that focus have missed it. Whether it would have changed what the user is about to do there.
bool tellThoseBehind(const QKeyEvent& key, QWidget* focusBehind);
// A window behind would have obeyed it: an order may still stand that was to be cancelled. Order pads show their next
// order before it leaves; the main window obeys the other keys that are pressed in one.
void tellOfLostCommand(const QKeyEvent& key, const QWidget* focusBehind);
// A click on a button of the main window has gone to a dialog that has just come up: the user is told.
void tellOfLostClick(const QPoint& onScreen);

// A dialog that no key or click has opened comes up under hands that are at something else. It hears keys once they
// have rested, or have clicked in it, and no click that was under way. Who types a code at its buttons has not seen it
// yet, however long it has stood there: the Enter that follows is meant for what lies behind it. There, only the
// beginning of a code or number has arrived: it goes, or the next hotkey would send it. The windows around it hear of
// each key that they have missed. An Enter that waits for a question of theirs does not answer this one, and no key of
// theirs leads to another of its buttons.
class BusyHandsFilter : public QObject {
 public:
  // `focusBehind` may change with a click beside the dialog.
  BusyHandsFilter(QWidget* dialog, const QPointer<QWidget>& focusBehind, bool isExpected, bool isQuestion)
      : QObject(dialog),
        dialog_(*dialog),
        focusBehind_(focusBehind),
        isExpected_(isExpected),
        isQuestion_(isQuestion) {}

  bool eventFilter(QObject*, QEvent* event) override;

 private:
  const QWidget& dialog_;
  const QPointer<QWidget>& focusBehind_;
  const std::chrono::milliseconds shownAt_ = platform::steadyNow();
  std::chrono::milliseconds last_ = shownAt_;
  bool rested_ = false, isExpected_, hasMissedKeys_ = false;
  const bool isQuestion_;
};

}  // namespace dialogkeys
