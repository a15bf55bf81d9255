#include "shell/dialogs/CInformationDlg.h"

#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/FormTexts.h"

namespace {

QRect onScreen(const QWidget& widget) { return {widget.mapToGlobal(QPoint()), widget.size()}; }

}  // namespace

CInformationDlg::CInformationDlg() : MessageDialog(340) {}

void CInformationDlg::Tell(int titleId, int textId, look::Icon icon) {
  if (!platform::isUsersTurn() && !QApplication::activeModalWidget())
    return TellAside(titleId, labelText(textOf(textId)), icon);
  CInformationDlg report;
  report.icon = icon;
  report.SetTitle(titleId);
  report.SetText(textId);
  report.DoModal();
}

void CInformationDlg::TellAside(int titleId, const QString& text, look::Icon icon) {
  auto* report = new CInformationDlg;  // the main window's, until it is closed
  report->isAside_ = true;
  report->icon = icon;
  report->SetTitle(titleId);
  report->SetPlainText(text);
  report->DoModal();
}

int CInformationDlg::exec() {
  if (!isAside_) return MessageDialog::exec();
  setAttribute(Qt::WA_DeleteOnClose);
  setAttribute(Qt::WA_ShowWithoutActivating);
  adjustSize();
  move(placeAside().topLeft());
  theApp().mainFrame().screenLock().show(*this);
  return Accepted;
}

// In a corner where it doesn't cover the window in use, if there is one.
QRect CInformationDlg::placeAside() const {
  constexpr int margin = 32;  // also for its title
  CMdiBackground& desktop = theApp().mainFrame().desktop();
  const QRect all = onScreen(desktop).adjusted(margin, margin, -margin, -margin);
  const platform::MdiFrame* inUse = desktop.activeFrame();
  QRect place({}, size());
  for (const bool isAtRight : {true, false}) {
    for (const bool isBelow : {true, false}) {
      isAtRight ? place.moveRight(all.right()) : place.moveLeft(all.left());
      isBelow ? place.moveBottom(all.bottom()) : place.moveTop(all.top());
      if (!inUse || !place.intersects(onScreen(*inUse))) return place;
    }
  }
  return place;
}

void CInformationDlg::prepare() {
  setPicture(icon);
  addButton(Text::ConfirmButton, [this] { accept(); });
}
