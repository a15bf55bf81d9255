#include "controls/button/OneAction.h"

#include <QAbstractButton>
#include <QKeyEvent>

#include "platform/windows/LastPress.h"

namespace {

class RepeatFilter : public QObject {
 public:
  using QObject::QObject;

 protected:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() != QEvent::KeyPress) return false;
    const auto& key = *static_cast<QKeyEvent*>(event);
    return key.isAutoRepeat() && (key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter);
  }
};

}  // namespace

void actOncePerGesture(QAbstractButton& button) {
  platform::takeDoubleClickAsOne(button);
  button.installEventFilter(new RepeatFilter(&button));
}
