// The way of a key or click through the program, stage by stage. Each stage is one rule: it lets the press pass, or
// ends it there, by dropping it, keeping it for later, or sending a better one in its place. PressStages.cpp lists them
// in their order. What comes between, the hotkeys of the windows, is in KeyChain. A dialog may have no ear for a press,
// too: see shell/views/DialogKeys.
//
// With QT_LOGGING_RULES="halvex.presses=true", the log has a line for each key that is led to the windows, and for each
// rule that a key or click has met. It never names what was typed.
#pragma once

#include <QEvent>
#include <QLoggingCategory>

Q_DECLARE_LOGGING_CATEGORY(pressLog)

namespace platform {

class KeyTaker;

// Each returns true when the event has ended: nobody else is to get it.
bool endsAtWindow(QObject& receiver, QEvent& event, KeyTaker* mainWindow);   // as the system tells it
bool endsBeforeControl(QObject& receiver, QEvent& event);                    // before it counts as the user's turn
bool endsAtControl(QObject& receiver, QEvent& event, KeyTaker* mainWindow);  // when no window has taken it

}  // namespace platform
