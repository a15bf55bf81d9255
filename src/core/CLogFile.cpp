#include "core/CLogFile.h"

#include <QDir>

#include "core/Folders.h"
#include "platform/Clock.h"

namespace {

QString resolve(const QString& path) {
  const bool full = path.size() <= 3 || path[1] == u':' || QDir::isAbsolutePath(path) || GetExeFolder().isEmpty();
  return full ? path : GetExeFolder() + u'/' + QDir::fromNativeSeparators(path);
}

// One line for each message, one byte for each character: what has none is written by its number.
QByteArray toLine(const QString& text) {
  QByteArray line;
  line.reserve(text.size() + 1);
  for (const QChar c : text) {
    if (c == u'\n')
      line += "\\n";
    else if (c == u'\r')
      line += "\\r";
    else if (c.unicode() <= 0xFF)
      line += char(c.unicode());
    else
      line += "\\u" + QByteArray::number(c.unicode(), 16).rightJustified(4, '0');
  }
  return line + '\n';
}

// Guards what follows: messages come from any thread, also while the log is being destroyed.
std::mutex takerLock;
CLogFile* taker = nullptr;
bool listening = false;
QtMessageHandler formerHandler = nullptr;
QStringList& held = *new QStringList;  // never destroyed: messages come to the very end
constexpr int kMostHeld = 100;

void onMessage(QtMsgType type, const QMessageLogContext& context, const QString& text) {
  {
    std::lock_guard guard(takerLock);
    if (taker)
      taker->Write(text);
    else if (held.size() < kMostHeld)
      held << text;
  }
  if (formerHandler) formerHandler(type, context, text);
}

void listen() {
  if (!std::exchange(listening, true)) formerHandler = qInstallMessageHandler(onMessage);
}

}  // namespace

CLogFile::CLogFile(const QString& path)
    : file_(resolve(path)), lines_("log", [this](const LogMsg& message) { WriteQueuedLine(message); }) {
  const auto ownerOnly = QFile::ReadOwner | QFile::WriteOwner;
  if (file_.open(QFile::Append | QFile::Text | QFile::Unbuffered, ownerOnly))
    file_.setPermissions(ownerOnly);
  else
    qWarning("The log %s can't be opened: %s", qUtf8Printable(file_.fileName()), qUtf8Printable(file_.errorString()));
}

CLogFile::~CLogFile() {
  {
    std::lock_guard guard(takerLock);
    if (taker == this) {
      qInstallMessageHandler(formerHandler);
      listening = false;
      taker = nullptr;
    }
  }
  lines_.finish();
}

void CLogFile::Write(const QString& line) {
  if (isOpen()) lines_.push({platform::wallNow(), line});
}

void CLogFile::takeMessages() {
  std::lock_guard guard(takerLock);
  listen();
  taker = this;
  for (const QString& text : std::exchange(held, {})) Write(text);
}

void CLogFile::holdMessages() {
  std::lock_guard guard(takerLock);
  listen();
}

void CLogFile::WriteQueuedLine(const LogMsg& message) {
  file_.write(message.time.toString(QStringLiteral("yyyy-MM-dd hh:mm:ss:zzz \t")).toLatin1() + toLine(message.text));
}
