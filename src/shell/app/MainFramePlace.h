// Where the main window appears when a session begins.
#pragma once

class CAccountStorage;
class QWidget;

// Where it stood when the user last saved the layout; without that it fills the screen.
void showMainFrame(QWidget& frame, const CAccountStorage& settings);
