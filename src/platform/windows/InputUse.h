// Keeps a menu or a button in memory until the handler of its click has returned. When that handler opens a modal
// dialog, the program goes on below the dialog, and may build the very menu anew. By `deleteLater`, Qt would free the
// old menu there and then.
#pragma once

#include <QEvent>
#include <QPointer>

#include <vector>

namespace platform {

class InputUse {
 public:
  // Stands around the delivery of an event. Does nothing unless the event comes from the mouse or the keyboard.
  InputUse(QObject* receiver, const QEvent& event);
  ~InputUse();
  InputUse(const InputUse&) = delete;
  InputUse& operator=(const InputUse&) = delete;

  // True when the object, or a part of it, is handling input. The object is then deleted when the handler has returned.
  static bool postponesDeleting(QObject* object);

 private:
  bool isInput_;
  QPointer<QObject> receiver_;
  InputUse* below_ = nullptr;
  std::vector<QPointer<QObject>> postponed_;
};

}  // namespace platform
