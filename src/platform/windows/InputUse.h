// A click or a key may lead to a modal dialog, and the program goes on below it: it may build the very menu anew whose
// handler is waiting for the dialog. Qt would carry out `deleteLater` there and then. This makes it wait for the
// handler.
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
