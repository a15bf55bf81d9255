// Loaded into a program from outside: ends it when its first window has been painted, and prints the most memory that
// it has held.
#include <QCoreApplication>
#include <QFile>
#include <QWidget>

#include <cstdio>

namespace {

[[noreturn]] void reportAndEnd() {
  QFile status(QStringLiteral("/proc/self/status"));
  if (status.open(QFile::ReadOnly))
    for (const QByteArray& line : status.readAll().split('\n'))
      if (line.startsWith("VmHWM:")) std::puts(line.mid(6).trimmed().constData());
  std::fflush(stdout);
  std::_Exit(0);
}

class Watch : public QObject {
 public:
  using QObject::QObject;

  bool eventFilter(QObject* object, QEvent* event) override {
    if (event->type() == QEvent::Paint && object->isWidgetType() && static_cast<QWidget*>(object)->isWindow())
      QMetaObject::invokeMethod(this, reportAndEnd, Qt::QueuedConnection);
    return false;
  }
};

void watch() { QCoreApplication::instance()->installEventFilter(new Watch(QCoreApplication::instance())); }

}  // namespace

Q_COREAPP_STARTUP_FUNCTION(watch)
