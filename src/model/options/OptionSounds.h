// Plays the sound that the user has chosen for an event.
#pragma once

#include "model/options/OptionValues.h"

// Whether the path names a wave file on this computer. Other files are never played.
bool isLocalWaveFile(const QString& file);

// `builtIn` is the program's own sound for the event.
void playChosenSound(const SoundChoice& sound, const QString& builtIn);
