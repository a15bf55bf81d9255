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

std::vector<CInformationDlg*> CInformationDlg::unreadNotes() {
  std::vector<CInformationDlg*> notes;
  for (QWidget* window : QApplication::topLevelWidgets())
    if (auto* note = qobject_cast<CInformationDlg*>(window); note && !note->reports_.isEmpty()) notes.push_back(note);
  return notes;
}

void CInformationDlg::TellAside(int titleId, const QString& text, look::Icon icon, const QWidget* subject) {
  auto* note = new CInformationDlg;  // the main window's, until it is closed
  if (subject) note->leaveInSight(*subject);
  note->icon = icon;
  note->SetTitle(titleId);
  const auto notes = unreadNotes();
  const auto earlier = std::ranges::find_if(notes, [=](const CInformationDlg* other) {
    return titleId != Text::Alert && other->m_nTitleId == titleId && other->icon == icon;
  });
  note->reports_ << text;
  if (earlier != notes.end()) {
    note->reports_ << (*earlier)->reports_;
    note->takeOver(**earlier);
  }
  note->SetPlainText(note->reports_.join(kBetweenReports));
  note->DoModal();
  if (earlier != notes.end()) (*earlier)->end();
}

void CInformationDlg::EndAside(const QString& text) {
  for (CInformationDlg* note : unreadNotes()) {
    if (note->reports_ == QStringList(text))
      note->end();
    else if (note->reports_.removeOne(text))
      note->retell(note->reports_.join(kBetweenReports));
  }
}

int CInformationDlg::exec() {
  if (reports_.isEmpty()) return MessageDialog::exec();
  showAside();
  return Accepted;
}

void CInformationDlg::done(int result) {
  forget();
  MessageDialog::done(result);
}

// One that waits for a menu to close is not done(), but only closed.
void CInformationDlg::end() {
  forget();
  close();
}

// A note is there until the event loop frees it, and would be taken for the next one.
void CInformationDlg::forget() {
  if (!reports_.isEmpty()) SetPlainText({});
  reports_.clear();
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
