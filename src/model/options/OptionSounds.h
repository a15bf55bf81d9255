// Plays what the user has chosen for an event.
#pragma once

#include "model/options/OptionValues.h"

// A wave file of this computer: no other is played.
bool isLocalWaveFile(const QString& file);

// `builtIn` is the program's own sound for it.
void playChosenSound(const SoundChoice& sound, const QString& builtIn);
