// A message that comes up by itself takes the keyboard from a number that is being typed, and perhaps the rest of it.
// Whoever goes on afterwards as if nothing had happened would send that rest as the whole. (Order pads show their next
// order before it leaves.)
#pragma once

class QWidget;

void noteCutShort(QWidget& field);
// For a form, as the user confirms it. True: it may say something else than they mean, and they have been told; once.
bool wasCutShort(const QWidget& form);
