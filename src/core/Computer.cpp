#include "core/Computer.h"

#include <QNetworkInterface>
#include <QSysInfo>
#include <QUdpSocket>
#include <QUuid>

#include "core/CRegistry.h"

#ifdef Q_OS_WIN
#include <shlobj.h>
#else
#include <unistd.h>

#include <cerrno>
#include <csignal>
#endif

QString GetMacAddress() {
  // The system chooses the way to an outside address when a datagram socket is tied to it. Nothing is sent.
  QUdpSocket socket;
  socket.connectToHost(QHostAddress(QStringLiteral("192.0.2.1")), 9);
  if (socket.localAddress().isNull() || socket.localAddress().isLoopback()) return {};
  for (const QNetworkInterface& adapter : QNetworkInterface::allInterfaces())
    for (const QNetworkAddressEntry& entry : adapter.addressEntries())
      if (entry.ip() == socket.localAddress()) return adapter.hardwareAddress().toUpper().replace(u':', u'-');
  return {};
}

QString GetDeviceId() {
  if (const QString address = GetMacAddress(); !address.isEmpty()) return address;
  CRegEntry kept = CRegistry::profile(QStringLiteral("Computer")).GetEntry(QStringLiteral("Device ID"));
  if (kept.GetString().isEmpty()) kept.SetString(CreateGuidText());
  return kept.GetString();
}

QString GetComputerNameText() { return QSysInfo::machineHostName(); }

QString CreateGuidText() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

bool IsUserAdministrator() {
#ifdef Q_OS_WIN
  return IsUserAnAdmin();
#else
  return geteuid() == 0;
#endif
}

bool IsProcessRunning(qint64 id) {
#ifdef Q_OS_WIN
  const HANDLE process = OpenProcess(SYNCHRONIZE, false, DWORD(id));
  const bool isRunning = process && WaitForSingleObject(process, 0) == WAIT_TIMEOUT;
  if (process) CloseHandle(process);
  return isRunning;
#else
  return id > 0 && (kill(pid_t(id), 0) == 0 || errno == EPERM);
#endif
}
