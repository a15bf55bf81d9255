#include "resources/Sounds.h"

#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>
#include <algorithm>

#ifdef Q_OS_WIN
#include <windows.h>
// after windows.h
#include <mmsystem.h>
#else
#include <QProcess>
#include <QSet>
#include <QStandardPaths>
#include <QTimer>
#endif

namespace {

struct Sound {
  QLatin1String name, file;
};
constexpr Sound kSounds[] = {
    {QLatin1String("IDR_WAV_ALERT"), QLatin1String("alert.wav")},
    {QLatin1String("IDR_WAV_DING"), QLatin1String("ding.wav")},
    {QLatin1String("IDR_WAV_FEX1"), QLatin1String("fill1.wav")},
    {QLatin1String("IDR_WAV_FEX2"), QLatin1String("fill2.wav")},
    {QLatin1String("IDR_WAV_PRICE_ALERT"), QLatin1String("price_alert.wav")},
};

// Players read files, so a sound of the program's own is written to one when it is first heard.
QString fileOf(const QString& source) {
  const auto sound = std::ranges::find(kSounds, source, &Sound::name);
  if (sound == std::end(kSounds)) return QFileInfo(source).isAbsolute() && QFile::exists(source) ? source : QString();
  static const QTemporaryDir folder;
  if (!folder.isValid()) return {};
  const QString file = folder.filePath(sound->file);
  return QFile::exists(file) || QFile::copy(":/sounds/" + sound->file, file) ? file : QString();
}

#ifdef Q_OS_WIN

void play(const QString& file) {
  PlaySoundW(reinterpret_cast<LPCWSTR>(file.utf16()), nullptr, SND_FILENAME | SND_ASYNC | SND_NODEFAULT);
}

#else

// Players of the system's: no audio library has to be loaded, and none can hold up a window. One may be installed
// without the sound server that it speaks to, so the next is tried when it fails.
const char* const kPlayers[] = {"pw-play", "paplay", "aplay", "afplay"};

QSet<QString> playing;

void playWith(size_t player, const QString& file) {
  QString program;
  for (; program.isEmpty() && player < std::size(kPlayers); ++player)
    program = QStandardPaths::findExecutable(QLatin1String(kPlayers[player]));
  // Without a sound card, every fill would start them all in vain.
  if (program.isEmpty()) return QTimer::singleShot(std::chrono::seconds(2), [file] { playing.remove(file); });

  // Nobody owns it: when the program ends, the sound may still ring out.
  auto* process = new QProcess;
  process->setStandardOutputFile(QProcess::nullDevice());
  process->setStandardErrorFile(QProcess::nullDevice());
  const auto end = [process, next = player, file](bool heard) {
    process->deleteLater();
    if (heard)
      playing.remove(file);
    else
      playWith(next, file);
  };
  QObject::connect(process, &QProcess::finished, process,
                   [end](int code, QProcess::ExitStatus status) { end(code == 0 && status == QProcess::NormalExit); });
  QObject::connect(process, &QProcess::errorOccurred, process, [end](QProcess::ProcessError error) {
    if (error == QProcess::FailedToStart) end(false);
  });
  process->start(program, {file});
}

void play(const QString& file) {
  // A flood of fills is one sound, not hundreds at once.
  if (playing.contains(file)) return;
  playing.insert(file);
  playWith(0, file);
}

#endif

}  // namespace

void playSound(const QString& source) {
  if (const QString file = fileOf(source); !file.isEmpty()) play(file);
}
