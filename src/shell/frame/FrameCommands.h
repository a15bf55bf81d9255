// The commands that open no window of the catalogue: the program's own, the layout, the language, and pages that open
// in the system's browser.
#pragma once

class CMainFrame;

void attachFrameCommands(CMainFrame& frame);
