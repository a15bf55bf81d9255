// Keeps a menu or a button alive until the handler of its click has returned. That may have opened a modal dialog, and
// the program goes on below it: it may build the very menu anew. Qt would carry out `deleteLater` there and then.
#pragma once

#include <QEvent>
#include <QPointer>

#include <vector>

namespace platform {

class InputUse {
 public:
  // Around the delivery of an event. Does nothing unless it comes from the mouse or the keyboard.
  InputUse(QObject* receiver, const QEvent& event);
  ~InputUse();
  InputUse(const InputUse&) = delete;
  InputUse& operator=(const InputUse&) = delete;

  // True when the object, or a part of it, is handling input: it is then deleted once that is over.
  static bool postponesDeleting(QObject* object);

 private:
  bool isInput_;
  QPointer<QObject> receiver_;
  InputUse* below_ = nullptr;
  std::vector<QPointer<QObject>> postponed_;
};

}  // namespace platform
