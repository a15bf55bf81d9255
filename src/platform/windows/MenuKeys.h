// Gives the window behind a menu or list the keys that X11 has sent to that menu or list, when it has closed since.
//
// An open menu or list is a window of its own, and gets all keys. When the program stands still while the user clicks
// an entry and types on, those keys come after that window has closed: a price that was typed right after "Modify" in
// the menu of an order lost its first digits, and 25.7 became 5.7.
#pragma once

#include <QAbstractNativeEventFilter>
#include <QEvent>
#include <QWindow>

namespace platform {

class MenuKeys : public QAbstractNativeEventFilter {
 public:
  // The window to which this event of a closed menu or list belongs. Null when it is no key, or for another window.
  static QWindow* behindClosed(const QObject& receiver, const QEvent& event);

  // Qt drops the keys for a window that is deleted, as a menu is soon after it has closed. Here they get the window
  // with the keyboard as their receiver.
  bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
};

}  // namespace platform
