#include "shell/dialogs/CInformationDlg.h"

#include "platform/UsersTurn.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/FormTexts.h"

namespace {
constexpr QLatin1StringView kBetweenReports("\n\n");
}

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

std::vector<CInformationDlg*> CInformationDlg::unreadAside() {
  std::vector<CInformationDlg*> notes;
  for (QWidget* window : QApplication::topLevelWidgets())
    if (auto* note = qobject_cast<CInformationDlg*>(window); note && note->isAside_ && !note->GetPlainText().isEmpty())
      notes.push_back(note);
  return notes;
}

void CInformationDlg::TellAside(int titleId, const QString& text, look::Icon icon, const QWidget* subject) {
  const auto notes = unreadAside();
  const auto earlier = std::ranges::find_if(notes, [=](const CInformationDlg* note) {
    return titleId != Text::Alert && note->m_nTitleId == titleId && note->icon == icon;
  });
  auto* report = new CInformationDlg;  // the main window's, until it is closed
  report->isAside_ = true;
  if (subject) report->leaveInSight(*subject);
  report->icon = icon;
  report->SetTitle(titleId);
  report->SetPlainText(text);
  if (earlier != notes.end()) {
    report->SetPlainText(text + kBetweenReports + (*earlier)->GetPlainText());
    report->takeOver(**earlier);
  }
  report->DoModal();
  if (earlier != notes.end()) (*earlier)->end();
}

void CInformationDlg::EndAside(const QString& text) {
  const QString ended = kBetweenReports + text + kBetweenReports;
  for (CInformationDlg* note : unreadAside()) {
    const QString all = kBetweenReports + note->GetPlainText() + kBetweenReports;
    if (!all.contains(ended)) continue;
    const QString rest = QString(all).replace(ended, kBetweenReports).trimmed();
    rest.isEmpty() ? note->end() : note->retell(rest);
  }
}

int CInformationDlg::exec() {
  if (!isAside_) return MessageDialog::exec();
  showAside();
  return Accepted;
}

// A note is there until the event loop frees it, but says nothing any more.
void CInformationDlg::done(int result) {
  if (isAside_) SetPlainText({});
  MessageDialog::done(result);
}

void CInformationDlg::end() {
  SetPlainText({});  // one that waits for a menu to close is not done(), but only closed
  close();
}

void CInformationDlg::prepare() {
  setPicture(icon);
  addButton(Text::ConfirmButton, [this] { accept(); });
}

void tellNothingWasDone(int text, bool awaitsDialog) {
  if (awaitsDialog) return CAlertDlg::Show(text);
  CInformationDlg::EndAside(textOf(text));
  CInformationDlg::TellAside(Text::Alert, textOf(text), look::Icon::Warning);
}
