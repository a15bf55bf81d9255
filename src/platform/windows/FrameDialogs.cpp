#include "platform/windows/FrameDialogs.h"

#include <QDialog>

#include <vector>

#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"

namespace platform {
namespace {

std::vector<OpenedDialog>& dialogs() { return Application::input().openedDialogs; }

}  // namespace

void rememberOpener(QWidget& dialog, MdiFrame& opener) {
  std::erase_if(dialogs(), [&](const OpenedDialog& d) { return !d.dialog || d.dialog == &dialog; });
  dialogs().push_back({&dialog, &opener});
}

MdiFrame* openerOf(const QWidget& dialog) {
  for (const OpenedDialog& d : dialogs())
    if (d.dialog == &dialog) return d.opener;
  return nullptr;
}

void endDialogsOf(const MdiFrame& opener) {
  const auto now = dialogs();
  for (auto d = now.rbegin(); d != now.rend(); ++d) {
    if (d->opener != &opener || !d->dialog || !d->dialog->isVisible()) continue;
    if (auto* dialog = qobject_cast<QDialog*>(d->dialog))
      dialog->done(QDialog::Rejected);
    else
      d->dialog->hide();
  }
}

void forgetDialogsOf(const MdiFrame& opener) {
  std::erase_if(dialogs(), [&](const OpenedDialog& d) { return d.opener == &opener; });
}

}  // namespace platform
