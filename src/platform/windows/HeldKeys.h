// Tells a key that is held down from a key that is pressed again.
//
// X11 reports each repeat of a held key as a release and a press of the same moment, and Qt judges by that. But two
// real presses can come in one moment as well, from a remote desktop or a macro. So X11 is asked to leave out the
// releases that the user has not made. Here, each press of a key that is still down then gets a mark, which Qt hands on
// with the key. Elsewhere Qt knows by itself.
#pragma once

#include <QAbstractNativeEventFilter>
#include <QKeyEvent>

#include <array>
#include <bitset>

namespace platform {

class HeldKeys : public QAbstractNativeEventFilter {
 public:
  // Asks X11 to report no releases of held keys. True when it has agreed. Only once the application object exists.
  static bool askX11();
  explicit HeldKeys(bool isTold) : isTold_(isTold) {}

  bool isRepeat(const QKeyEvent& key) const;

  bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

 private:
  const bool isTold_;
  // By the codes of the keys:
  std::bitset<256> down_;
  std::array<quint32, 256> pressedAt_{};  // by the clock of X11, repeats included
};

}  // namespace platform
