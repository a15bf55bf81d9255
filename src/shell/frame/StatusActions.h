// What a click on each pane of the status bar does.
#pragma once

class CMainFrame;

void connectStatusBar(CMainFrame& frame);
