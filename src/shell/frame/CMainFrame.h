// The main window: the desktop with all other windows, the zone they belong to, and the lock of their layout.
#pragma once

#include <QMainWindow>

#include "net/CApiProcessor.h"
#include "platform/Messages.h"

class CMdiBackground;

class CMainFrame : public QMainWindow, public CApiProcessor, public platform::MessageTarget {
  Q_OBJECT

 public:
  CMainFrame();
  ~CMainFrame() override;

  CMdiBackground& desktop() { return *m_desktop; }

  const QString& GetZone() const { return m_strZone; }  // "ZoneA" or "ZoneB"
  void SetZone(const QString& zone);
  // While it is locked, no window is opened, moved, sized or closed by the user.
  bool IsLayoutUnlocked() const { return m_bLayoutUnlocked; }
  void SetLayoutUnlocked(bool unlocked);

 protected:
  qintptr onMessage(platform::Message& message) override;

 private:
  CMdiBackground* m_desktop;
  QString m_strZone = QStringLiteral("ZoneA");
  bool m_bLayoutUnlocked = true;
};
