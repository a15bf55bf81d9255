#include "web/WebEngineLoader.h"

#include <QCoreApplication>
#include <QDir>
#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QPluginLoader>

#include "core/Deployment.h"

#ifdef Q_OS_UNIX
#include <unistd.h>
#endif

// Qt's own hand-over of the context that all windows share. The engine wants one before it is loaded; the attribute that
// makes it at start-up would cost every start 80 milliseconds.
void qt_gl_set_global_share_context(QOpenGLContext* context);

namespace {

bool isPracticeMarket() {
  const auto& servers = Deployment::current().tradingServers;
  return !servers.isEmpty() && std::all_of(servers.begin(), servers.end(), [](const Deployment::Server& server) {
    return server.host == u"127.0.0.1" || server.host == u"localhost";
  });
}

// The engine keeps pages in a sandbox, which the system refuses to its administrator. Only pages of our own may then run
// without one.
bool mayRun() {
#ifdef Q_OS_UNIX
  if (geteuid() != 0 || qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX")) return true;
  if (!isPracticeMarket()) {
    qWarning() << "Web pages are not shown to the system's administrator";
    return false;
  }
  qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
#endif
  return true;
}

void shareGraphics() {
  if (QOpenGLContext::globalShareContext()) return;
  // Never freed: it must outlive the application object, as the engine does. One that can't be made counts, too: the
  // engine looks at it before it decides to paint without.
  auto* context = new QOpenGLContext;
  if (!context->create())
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", qgetenv("QTWEBENGINE_CHROMIUM_FLAGS") + " --disable-gpu");
  qt_gl_set_global_share_context(context);
}

WebEnginePlugin* load() {
  if (!mayRun()) return nullptr;
  const QString folder = qEnvironmentVariable("HALVEX_PLUGINS", QCoreApplication::applicationDirPath());
  shareGraphics();
  static QPluginLoader loader(QDir(folder).filePath(QStringLiteral("halvex_webengine")));
  auto* plugin = qobject_cast<WebEnginePlugin*>(loader.instance());
  if (!plugin) qWarning() << "No web engine:" << loader.errorString();
  return plugin;
}

}  // namespace

WebEnginePlugin* webEngine() {
  static WebEnginePlugin* const engine = load();
  return engine;
}
