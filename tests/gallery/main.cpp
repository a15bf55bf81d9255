// Opens every window and dialog of the program against a practice market, and saves a picture of each.
#include <QTemporaryDir>

#include "controls/ControlsSheet.h"
#include "core/Deployment.h"
#include "gallery/Scenes.h"
#include "gallery/Pictures.h"
#include "gallery/Visitor.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

namespace {

void speak(int language) {
  theApp().m_pLogonInfo->Language = language;
  QApplication::setFont(look::font(look::kSizes[0].text, QFont::Normal, look::Language(language)));
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) {
    qCritical("usage: gallery FOLDER");
    return 2;
  }
  platform::Application application(argc, argv);
  QApplication::setQuitOnLastWindowClosed(false);
  application.setStyle(new look::Style);
  application.setPalette(application.style()->standardPalette());
  QTemporaryDir settings;
  qputenv("HALVEX_SETTINGS", settings.filePath("settings.json").toUtf8());

  CHalvexClientApp app;
  app.mainFrame().resize(1280, 900);
  app.mainFrame().show();
  Pictures pictures(QString::fromLocal8Bit(argv[1]));
  Visitor visitor(pictures);
  for (const int language : {0, 1}) {
    speak(language);
    for (const int zoom : {0, 2}) {
      pictures.add(controlsSheet(look::Language(language), zoom), pictures.fileName("controls", zoom));
      pictures.add(largeControlsSheet(look::Language(language), zoom), pictures.fileName("lists", zoom));
    }
    for (const Scene& scene : dialogScenes()) {
      visitor.setName(scene.name);
      scene.show();
    }
  }
  pictures.saveSheets();
  qInfo("%d pictures", pictures.count());
}
