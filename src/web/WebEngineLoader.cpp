#include "web/WebEngineLoader.h"

#include <QCoreApplication>
#include <QDir>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QOpenGLContext>
#include <QPluginLoader>

#include "core/Deployment.h"
#include "model/LogOnce.h"
#include "web/WebEngineFile.h"

#ifdef Q_OS_UNIX
#include <unistd.h>
#endif

// Qt's own hand-over of the context that all windows share. The engine wants one before it is loaded; the attribute
// that makes it at start-up would cost every start 80 milliseconds.
void qt_gl_set_global_share_context(QOpenGLContext* context);

namespace {

bool isPracticeMarket() {
  const auto& servers = Deployment::current().tradingServers;
  return !servers.isEmpty() && std::all_of(servers.begin(), servers.end(), [](const Deployment::Server& server) {
    return server.host == u"127.0.0.1" || server.host == u"localhost";
  });
}

// The engine keeps pages in a sandbox, which the system refuses to its administrator. Only pages of our own may then
// run without one.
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

// The engine crashes without a shared context, but one that could not be made will do: pages are painted without
// OpenGL. So no driver is loaded, which halves the pause.
void shareGraphics() {
  if (QOpenGLContext::globalShareContext()) return;
  qputenv("QT_XCB_GL_INTEGRATION", "none");
  auto* context = new QOpenGLContext;  // never freed: it must outlive the application object, as the engine does
  context->create();
  qt_gl_set_global_share_context(context);
  qunsetenv("QT_XCB_GL_INTEGRATION");
  qputenv("QTWEBENGINE_CHROMIUM_FLAGS", qgetenv("QTWEBENGINE_CHROMIUM_FLAGS") + " --disable-gpu");
}

WebEnginePlugin* load() {
  const QString folder = qEnvironmentVariable("HALVEX_PLUGINS", QCoreApplication::applicationDirPath());
  QPluginLoader loader(QDir(folder).filePath(kWebEngineFile));
  if (!isOfThisVersion(loader.metaData()) || !mayRun()) return nullptr;
  shareGraphics();
  QLoggingCategory::setFilterRules(QStringLiteral("qt.webenginecontext.info=false"));  // twenty lines of its switches
  auto* plugin = qobject_cast<WebEnginePlugin*>(loader.instance());
  if (!plugin) qWarning() << "No web engine:" << loader.errorString();
  return plugin;
}

}  // namespace

bool isOfThisVersion(const QJsonObject& plugin) {
  const QString interface = plugin.value(u"IID").toString();
  if (interface == QLatin1StringView(WebEnginePlugin_iid)) return true;
  if (interface.isEmpty())
    logOnce(QStringLiteral("No web engine lies beside the program"));
  else
    logOnce(QStringLiteral("The web engine is of another version, and stays unused:"), interface);
  return false;
}

WebEnginePlugin* webEngine() {
  static WebEnginePlugin* engine = nullptr;
  if (!engine) engine = load();
  return engine;
}
