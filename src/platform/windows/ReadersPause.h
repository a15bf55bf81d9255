// Keeps from screen readers what tells them nothing: names that are set again, also by a list that is filled again, and
// what the program itself changes in the text or selection of a control without the keyboard. It begins with the first
// pause, and stays.
//
// While many windows open at once, screen readers hear only of windows of the desktop and of notifications. A second
// later they are told where the keyboard is. Each control that appears would be an event: Orca worked through 1,500 of
// them after a logon, and was silent meanwhile.
#pragma once

#include <QtGlobal>

namespace platform {

class ReadersPause {
 public:
  ReadersPause();
  ~ReadersPause();
  Q_DISABLE_COPY(ReadersPause)
};

}  // namespace platform
