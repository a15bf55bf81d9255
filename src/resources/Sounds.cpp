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
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <QHash>
#include <QStandardPaths>
#include <cerrno>
#include <memory>
#include <thread>

extern char** environ;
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

// Players of the system's: no audio library has to be loaded, and none can hold up a window. A player may be installed
// without the sound server that it speaks to, so the next is tried when one fails.
const char* const kPlayers[] = {"pw-play", "paplay", "aplay", "afplay"};

// Returns when it has ended. Not by QProcess: that forks, which holds up all threads of a large program.
bool playWith(QByteArray player, QByteArray file) {
  posix_spawn_file_actions_t silent;
  posix_spawn_file_actions_init(&silent);
  for (const int output : {STDOUT_FILENO, STDERR_FILENO})
    posix_spawn_file_actions_addopen(&silent, output, "/dev/null", O_WRONLY, 0);
  char* const arguments[] = {player.data(), file.data(), nullptr};
  pid_t process = 0;
  const bool hasStarted = posix_spawn(&process, player.data(), &silent, nullptr, arguments, environ) == 0;
  posix_spawn_file_actions_destroy(&silent);
  int status = -1;
  while (hasStarted && waitpid(process, &status, 0) < 0 && errno == EINTR) continue;
  return status == 0;
}

void play(const QString& file) {
  // A sound that is still playing is not started again: a flood of fills would start hundreds at once.
  static QHash<QString, std::weak_ptr<const QByteArray>> playing;
  if (!playing[file].expired()) return;
  const auto sound = std::make_shared<const QByteArray>(QFile::encodeName(file));
  playing[file] = sound;

  QByteArrayList players;
  for (const char* name : kPlayers)
    if (const QString program = QStandardPaths::findExecutable(QLatin1String(name)); !program.isEmpty())
      players << QFile::encodeName(program);
  // Detached: a sound may outlast the program.
  std::thread([players, sound] {
    for (const QByteArray& player : players)
      if (playWith(player, *sound)) return;
    // No player works, perhaps for lack of a sound card. The sound counts as playing for two seconds more, so that a
    // flood of fills does not start all players each time.
    std::this_thread::sleep_for(std::chrono::seconds(2));
  }).detach();
}

#endif

}  // namespace

void playSound(const QString& source) {
  if (const QString file = fileOf(source); !file.isEmpty()) play(file);
}
