#include "platform/windows/EarlyKeys.h"

#include <QApplication>
#include <QEventLoop>
#include <QTimer>
#include <QWindow>

#include "platform/windows/KeyMessage.h"

using namespace std::chrono_literals;

namespace platform {
namespace {

constexpr quint32 kKeyPause = 700;  // milliseconds

WId frontDialog() {
  const QWidget* dialog = QApplication::activeModalWidget();
  return dialog ? dialog->winId() : 0;
}

// Other keys and clicks wait meanwhile. All else goes on.
void awaitKeyboard(const QWindow& dialog) {
  QEventLoop loop;
  QObject::connect(&dialog, &QWindow::activeChanged, &loop, &QEventLoop::quit);
  QObject::connect(&dialog, &QWindow::visibleChanged, &loop, &QEventLoop::quit);
  QTimer::singleShot(500ms, &loop, &QEventLoop::quit);
  loop.exec(QEventLoop::ExcludeUserInputEvents);
}

}  // namespace

// Some input methods hand a key on without its time or its code.
void EarlyKeys::noteArrival(const QKeyEvent& key) {
  const bool isWhole = key.timestamp() && key.nativeScanCode();
  arrived_ = isWhole ? Press{quint32(key.timestamp()), key.nativeScanCode()} : pressed_;
}

bool EarlyKeys::nativeEventFilter(const QByteArray& type, void* message, qintptr*) {
  KeyMessage* key = KeyMessage::in(type, message);
  if (!key) return false;
  if (key->isPress()) {
    const Press last = std::exchange(pressed_, {key->time, key->key});
    if (frontDialog() != front_) {
      isTorn_ = last != arrived_;
      const QWidget* dialog = QApplication::activeModalWidget();
      if (dialog && !dialog->isActiveWindow()) awaitKeyboard(*dialog->windowHandle());
    }
    front_ = frontDialog();
    isTorn_ = isTorn_ && key->time - last.time < kKeyPause;
    if (isTorn_) return true;
  }
  // A list that is open in the dialog has the keys to itself.
  const QWidget* active = QApplication::activeWindow();
  if (active && active->isModal() && !QApplication::activePopupWidget()) key->window = quint32(active->winId());
  return false;
}

}  // namespace platform
