#include "model/options/OptionSounds.h"

#include <QFileInfo>

#include "model/ModelHost.h"

// Settings travel between computers and come from the server: a path in them may name anything.
bool isLocalWaveFile(const QString& file) {
  const QFileInfo info(file);
  const bool onNetwork = file.startsWith(QLatin1String("//")) || file.startsWith(QLatin1String("\\\\"));
  return !onNetwork && file.endsWith(QLatin1String(".wav"), Qt::CaseInsensitive) && info.isAbsolute() && info.isFile();
}

void playChosenSound(const SoundChoice& sound, const QString& builtIn) {
  if (sound.kind == SoundChoice::BuiltIn) ModelHost::current().onSound(builtIn);
  if (sound.kind == SoundChoice::File && isLocalWaveFile(sound.file)) ModelHost::current().onSound(sound.file);
}
