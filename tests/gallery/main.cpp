// Opens every window and dialog of the program against a practice market, and saves a picture of each.
//
//   gallery FOLDER [WORD...]   with words: only what has one of them in its name, such as "alert" or "OrdBk"
#include <QTemporaryDir>

#include "features/Features.h"
#include "gallery/BusyDay.h"
#include "gallery/ControlsSheet.h"
#include "gallery/PadScenes.h"
#include "gallery/Pictures.h"
#include "gallery/PracticeSession.h"
#include "gallery/Scenes.h"
#include "gallery/Visitor.h"
#include "platform/windows/Application.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"
#include "support/Wait.h"

namespace {

void speak(int language) {
  theApp().m_pLogonInfo->Language = language;
  QApplication::setFont(look::font(look::kSizes[0].text, QFont::Normal, look::Language(language)));
  theApp().mainFrame().RefreshLanguage();
}

void showControls(Pictures& pictures, look::Language language) {
  const std::pair<const char*, QImage (*)(look::Language, int)> sheets[] = {
      {"controls", controlsSheet}, {"controls-large", largeControlsSheet}, {"controls-grids", gridsSheet}};
  for (const auto& [name, paint] : sheets)
    for (const int zoom : {0, 2})
      if (pictures.isWanted(name)) pictures.add(paint(language, zoom), pictures.fileName(name, zoom));
}

void showScenes(const Stage& stage) {
  for (const auto& scenes :
       {dialogScenes(), frameScenes(), sessionScenes(), orderDetailScenes(stage), accountScenes(stage),
        cashScenes(stage), quotesScenes(stage), informationScenes(stage), prefsScenes(stage)}) {
    for (const Scene& scene : scenes) {
      if (!stage.pictures.isWanted(scene.name)) continue;
      stage.visitor.setName(scene.name);
      scene.show();
    }
  }
}

// Every kind that a feature provides, small and large.
void showWindows(Pictures& pictures) {
  for (const WindowRow& row : WindowCatalogue::rows()) {
    const QString name =
        *row.positionKey ? QString::fromLatin1(row.positionKey) : QStringLiteral("window-%1").arg(int(row.kind));
    CChildFrame* frame = pictures.isWanted(name) ? theApp().m_windows.open(row.kind) : nullptr;
    CProcessorView* view = frame ? frame->GetActiveView() : nullptr;
    if (!view) continue;
    for (const int zoom : {0, 2}) {
      view->SetZoomType(zoom);
      view->ApplyZoom();
      frame->fitContent();
      letTimePass(300);  // for what the window asks the server
      pictures.take(*frame, name, zoom);
    }
    frame->closeFrame();
  }
}

}  // namespace

int main(int argc, char** argv) {
  if (argc < 2) {
    qCritical("usage: gallery FOLDER [WORD...]");
    return 2;
  }
  platform::Application application(argc, argv);
  QApplication::setQuitOnLastWindowClosed(false);
  look::dress();
  QTemporaryDir settings;
  qputenv("HALVEX_SETTINGS", settings.filePath("settings.json").toUtf8());

  qputenv("HALVEX_PLUGINS", (QApplication::applicationDirPath() + "/../src").toUtf8());
  PracticeSession session;
  CHalvexClientApp app;
  registerFeatures(app);
  Pictures pictures(QString::fromLocal8Bit(argv[1]), QApplication::arguments().mid(2));
  Visitor visitor(pictures);
  session.logOn(visitor);
  app.m_bReloadingLayout = true;  // no window remembers anything: the next picture begins as this one did
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  const BusyDay day(session.market);
  for (const int language : {0, 1, 2}) {
    speak(language);
    letTimePass(500);
    pictures.take(app.mainFrame(), "main-window");
    showControls(pictures, look::Language(language));
    showScenes({pictures, visitor, session.market});
    showWindows(pictures);
    showPads(pictures, visitor);
    day.showBook(pictures);
    day.showDialogs(pictures, visitor);
  }
  app.m_bClosing = app.m_bForcedOff = true;
  app.StopThreads();
  if (pictures.count() == 0) {
    qCritical("No picture has such a name. A window is called by the positionKey of its row in WindowRows.cpp.");
    return 1;
  }
  pictures.saveSheets();
  qInfo("%d pictures", pictures.count());
}
