// Opens every window and dialog of the program against a practice market, and saves a picture of each.
#include <QTemporaryDir>
#include <QTimer>

#include "controls/ControlsSheet.h"
#include "features/Features.h"
#include "gallery/BusyDay.h"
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

using namespace std::chrono_literals;

namespace {

void pause(std::chrono::milliseconds time) {
  QEventLoop loop;
  QTimer::singleShot(time, &loop, &QEventLoop::quit);
  loop.exec();
}

void speak(int language) {
  theApp().m_pLogonInfo->Language = language;
  QApplication::setFont(look::font(look::kSizes[0].text, QFont::Normal, look::Language(language)));
  theApp().mainFrame().RefreshLanguage();
}

void showControls(Pictures& pictures, look::Language language) {
  for (const int zoom : {0, 2}) {
    pictures.add(controlsSheet(language, zoom), pictures.fileName("controls", zoom));
    pictures.add(largeControlsSheet(language, zoom), pictures.fileName("lists", zoom));
  }
}

void showDialogs(Visitor& visitor) {
  for (const auto& scenes : {dialogScenes(), frameScenes(), sessionScenes()}) {
    for (const Scene& scene : scenes) {
      visitor.setName(scene.name);
      scene.show();
    }
  }
}

// Every kind that a feature provides, small and large.
void showWindows(Pictures& pictures) {
  for (const WindowRow& row : WindowCatalogue::rows()) {
    CChildFrame* frame = theApp().m_windows.open(row.kind);
    CProcessorView* view = frame ? frame->GetActiveView() : nullptr;
    if (!view) continue;
    const QString name = *row.positionKey ? QString::fromLatin1(row.positionKey) : QStringLiteral("window-%1").arg(int(row.kind));
    for (const int zoom : {0, 2}) {
      view->SetZoomType(zoom);
      view->ApplyZoom();
      frame->fitContent();
      pause(300ms);  // for what the window asks the server
      pictures.take(*frame, name, zoom);
    }
    frame->closeFrame();
  }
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

  PracticeSession session;
  CHalvexClientApp app;
  registerFeatures(app);
  Pictures pictures(QString::fromLocal8Bit(argv[1]));
  Visitor visitor(pictures);
  session.logOn(visitor);
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  const BusyDay day(session.market);
  for (const int language : {0, 1, 2}) {
    speak(language);
    pause(500ms);
    pictures.take(app.mainFrame(), "main-window");
    showControls(pictures, look::Language(language));
    showDialogs(visitor);
    if (language == 2) continue;  // Simplified Chinese takes no other room
    showWindows(pictures);
    showPads(pictures, visitor);
    day.showBook(pictures);
    day.showDialogs(visitor);
  }
  pictures.saveSheets();
  qInfo("%d pictures", pictures.count());
  app.m_bClosing = app.m_bForcedOff = true;
  app.StopThreads();
}
