// Tells a key that is held from one that is pressed again: a held one has not been released in between.
//
// X11 reports each repeat as a release and a press of the same moment, and Qt judges by that. But two real presses can
// come so as well, from a remote desktop or a macro. So X11 is asked to leave out the releases that nobody has made,
// and here each press that follows no release gets a mark, which Qt hands on with it. Elsewhere Qt knows by itself.
#pragma once

#include <QAbstractNativeEventFilter>
#include <QKeyEvent>

#include <bitset>

namespace platform {

class HeldKeys : public QAbstractNativeEventFilter {
 public:
  // Whether X11 has agreed. There is none before the application object.
  static bool askX11();
  explicit HeldKeys(bool isTold) : isTold_(isTold) {}

  bool isRepeat(const QKeyEvent& key) const;

  bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

 private:
  const bool isTold_;
  std::bitset<256> down_;  // by the codes of the keys
};

}  // namespace platform
