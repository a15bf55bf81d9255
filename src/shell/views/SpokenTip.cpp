#include "shell/views/SpokenTip.h"

#include <QToolTip>

#include "look/Look.h"
#include "shell/views/ErrorLine.h"

// One line in the main window is enough, as there is only one tip at a time.
void showSpokenTip(const QPoint& at, const QString& sentence, QWidget& owner, int milliseconds) {
  const QString name = QStringLiteral("spokenTip");
  QToolTip::showText(at, look::plainTip(sentence), &owner, {}, milliseconds);
  auto* spoken = owner.window()->findChild<ErrorLine*>(name, Qt::FindDirectChildrenOnly);
  if (!spoken) {
    spoken = new ErrorLine;
    spoken->setObjectName(name);
    spoken->standUnseenIn(*owner.window());
  }
  spoken->sayAgain(sentence);
}
