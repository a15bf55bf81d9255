#include "shell/views/ProgramDialog.h"

#include <QScreen>
#include <QWindow>

#include "resources/icons/ResourceIcons.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

ProgramDialog::ProgramDialog() : QDialog(&theApp().mainFrame()) { setWindowIcon(resourceIcon(354)); }

void ProgramDialog::setVisible(bool visible) {
  if (visible && !isVisible() && !testAttribute(Qt::WA_Moved)) place();
  QDialog::setVisible(visible);
}

void ProgramDialog::place() {
  ensurePolished();
  if (!testAttribute(Qt::WA_Resized)) adjustSize();
  const QWidget* below = QApplication::activeModalWidget();
  // Stacked on it, though that dialog may end first.
  if (below) {
    winId();
    windowHandle()->setTransientParent(below->windowHandle());
  } else if (theApp().mainFrame().isVisible()) {
    below = &theApp().mainFrame();
  }
  const QRect screen = (below ? below->screen() : QGuiApplication::primaryScreen())->availableGeometry();
  QRect place({}, frameGeometry().size());
  place.moveCenter(below ? below->frameGeometry().center() : screen.center());
  move(std::clamp(place.left(), screen.left(), std::max(screen.left(), screen.right() - place.width())),
       std::clamp(place.top(), screen.top(), std::max(screen.top(), screen.bottom() - place.height())));
}
