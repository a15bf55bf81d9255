// Remembers which frame opened which modal dialog. Dialogs belong to the main window, but end with the frame that
// opened them.
#pragma once

#include <QWidget>

namespace platform {

class MdiFrame;

// Call this when a modal dialog appears while a handler of the frame runs.
void rememberOpener(QWidget& dialog, MdiFrame& opener);
MdiFrame* openerOf(const QWidget& dialog);
// Closes the dialogs of a frame as if the user had cancelled them, the innermost first.
void endDialogsOf(const MdiFrame& opener);
void forgetDialogsOf(const MdiFrame& opener);

}  // namespace platform
