#include "shell/views/SpokenTip.h"

#include <QTimer>
#include <QToolTip>

#include "look/Look.h"
#include "shell/views/ErrorLine.h"

using namespace std::chrono_literals;

// Each sentence has a line of its own: a screen reader looks at the text some time later, when the next sentence may
// have come.
void speak(const QString& sentence, const QWidget& part) {
  auto* line = new ErrorLine;
  line->standUnseenIn(*part.window());
  line->say(sentence);
  QTimer::singleShot(1min, line, &QObject::deleteLater);
}

void showSpokenTip(const QPoint& at, const QString& sentence, QWidget& owner, int milliseconds) {
  QToolTip::showText(at, look::plainTip(sentence), &owner, {}, milliseconds);
  speak(sentence, owner);
}
