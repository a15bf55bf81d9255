// Plays the program's sounds, and files that the user has chosen.
#pragma once

#include <QString>

// A sound by its resource name, such as "IDR_WAV_DING", or a WAVE file by its full path. Returns at once; what cannot
// be played is not heard. On the GUI thread only.
void playSound(const QString& source);
