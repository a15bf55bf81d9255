// Plays what the user has chosen for an event.
#pragma once

#include "model/options/OptionValues.h"

// `builtIn` is the program's own sound for it. A file is played only when it is a wave file of this computer.
void playChosenSound(const SoundChoice& sound, const QString& builtIn);
