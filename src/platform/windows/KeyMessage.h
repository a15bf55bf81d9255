// A press or release of a key as the X11 protocol reports it, up to the last field that is needed here.
#pragma once

#include <QByteArray>

namespace platform {

struct KeyMessage {
  quint8 type, key;
  quint16 sequence;
  quint32 time, root, window, child;
  qint16 x, y, xInWindow, yInWindow;
  quint16 state;  // the modifiers

  bool isPress() const { return kind() == 2; }
  bool isRelease() const { return kind() == 3; }

  // The message of a native event filter as a key message. Null when it is no press or release of a key.
  static KeyMessage* in(const QByteArray& type, void* message) {
    if (type != "xcb_generic_event_t") return nullptr;
    auto* key = static_cast<KeyMessage*>(message);
    return key->isPress() || key->isRelease() ? key : nullptr;
  }

 private:
  static constexpr quint8 kSentByProgram = 0x80;
  int kind() const { return type & ~kSentByProgram; }
};

}  // namespace platform
