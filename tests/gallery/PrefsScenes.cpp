#include <QTabBar>

#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "prefs/hotkeys/HotkeyDialogs.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/WindowKind.h"
#include "support/Wait.h"

namespace {

void atBothLevels(const char* name, const std::function<void(const QString& pictureName)>& show) {
  const int ownLevel = theApp().m_nUserLevel;
  for (const int level : {0, 2}) {
    theApp().m_nUserLevel = level;
    show(QStringLiteral("%1-level%2").arg(QLatin1String(name)).arg(level));
  }
  theApp().m_nUserLevel = ownLevel;
}

template <class Dialog>
Scene hotkeyScene(const char* name, Pictures& pictures) {
  return {name, [name, &pictures] {
            atBothLevels(name, [&](const QString& pictureName) {
              Dialog dialog;
              dialog.show();
              QTabBar& tabs = *dialog.template findChild<QTabBar*>();
              for (int tab = 0; tab < tabs.count(); ++tab) {
                tabs.setCurrentIndex(tab);
                letTimePass(20);
                pictures.take(dialog, QStringLiteral("%1-page%2").arg(pictureName).arg(tab + 1));
              }
            });
          }};
}

void showPreferences(Pictures& pictures, const QString& pictureName) {
  CChildFrame* frame = theApp().m_windows.open(WindowKind::OptionView);
  letTimePass(20);
  pictures.take(*frame, pictureName);
  frame->closeFrame();
}

}  // namespace

std::vector<Scene> prefsScenes(const Stage& stage) {
  Pictures& pictures = stage.pictures;
  return {
      {"preferences",
       [&pictures] { atBothLevels("preferences", std::bind_front(showPreferences, std::ref(pictures))); }},
      hotkeyScene<CKeystrokeView>("hotkeys-hk", pictures),
      hotkeyScene<CKeystrokeGlobalView>("hotkeys-global", pictures),
  };
}
