// Where the main window appears when a session begins.
#pragma once

#include <QRect>

class CAccountStorage;
class QWidget;

// The same size, moved into the screen as far as it fits; its upper left corner comes first.
QRect movedInto(const QRect& screen, const QRect& place);

// Where it stood when the user last saved the layout; without that it fills the screen.
void showMainFrame(QWidget& frame, const CAccountStorage& settings);
