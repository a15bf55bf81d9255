// Saving and loading the user's desktop, each after a question. The server keeps it among their settings:
//
//   HV_W_Wnd       HV_W_OrdBkHK,HV_W_InstBal;Y      the open windows, topmost first; Y: not locked
//   HV_POS_MnFrm   28,320,1052,1600;3               top, left, bottom, right; 1 normal, 2 minimised, 3 maximised
#pragma once

#include "resources/Text.h"

class CMainFrame;

// Texts: the server has refused it; the server has not answered.
inline constexpr int kLayoutNotSaved = Text::LayoutNotSaved, kLayoutSavedLater = Text::LayoutKeptLocally;

// Puts the layout into the settings that the next flush sends.
void saveDesktop(CMainFrame& frame);

void askToSaveLayout(CMainFrame& frame);
void askToLoadLayout(CMainFrame& frame);
void askToLoadDefaultLayout(CMainFrame& frame);
