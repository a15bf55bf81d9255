#include "shell/dialogs/CInformationDlg.h"

#include "platform/UsersTurn.h"
#include "platform/windows/InsideDialog.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/FormTexts.h"

CInformationDlg::CInformationDlg() : MessageDialog(340) {}

void CInformationDlg::Tell(int titleId, int textId, look::Icon icon) {
  if (!platform::isUsersTurn() && !platform::frontDialog()) return TellAside(titleId, labelText(textOf(textId)), icon);
  CInformationDlg report;
  report.icon = icon;
  report.SetTitle(titleId);
  report.SetText(textId);
  report.DoModal();
}

void CInformationDlg::TellAside(int titleId, const QString& text, look::Icon icon, const QString& topic,
                                const QWidget* subject) {
  const QString& about = topic.isEmpty() ? text : topic;
  EndAside(about);
  auto* report = new CInformationDlg;  // the main window owns it until it is closed
  report->isAside_ = true;
  report->topic = about;
  if (subject) report->leaveInSight(*subject);
  report->icon = icon;
  report->SetTitle(titleId);
  report->SetPlainText(text);
  report->DoModal();
}

void CInformationDlg::EndAside(const QString& topic) {
  if (topic.isEmpty()) return;
  for (auto* note : platform::dialogsOf<MessageDialog>(theApp().mainFrame())) {
    if (note->topic != topic) continue;
    note->topic.clear();  // the note is freed later, and must not be found any more
    note->SetPlainText({});
    note->close();
  }
}

void CInformationDlg::prepare() {
  setPicture(icon);
  addButton(Text::ConfirmButton, [this] { accept(); });
}

void tellNothingWasDone(const QString& text, bool awaitsFigures, const QString& topic) {
  if (awaitsFigures) return CAlertDlg::ShowOnce(0, text);
  CInformationDlg::TellAside(Text::Alert, text, look::Icon::Warning, topic);
}
