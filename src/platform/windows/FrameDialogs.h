// Which frame opened which modal dialog. The dialogs belong to the main window, but end with the frame that asked.
#pragma once

#include <QWidget>

namespace platform {

class MdiFrame;

// A modal window has appeared while this frame's handler was running.
void rememberOpener(QWidget& dialog, MdiFrame& opener);
MdiFrame* openerOf(const QWidget& dialog);
// Ends them as if the user had cancelled, the innermost first.
void endDialogsOf(const MdiFrame& opener);
void forgetDialogsOf(const MdiFrame& opener);

}  // namespace platform
