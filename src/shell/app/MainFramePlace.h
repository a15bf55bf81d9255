// Where the main window appears when a session begins.
#pragma once

class CAccountStorage;
class QWidget;

// Shows the main window where it stood when the layout was saved; without a saved place, maximised.
void showMainFrame(QWidget& frame, const CAccountStorage& settings);
