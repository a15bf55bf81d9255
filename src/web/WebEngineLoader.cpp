#include "web/WebEngineLoader.h"

#include <QDir>
#include <QGuiApplication>
#include <QJsonObject>
#include <QLoggingCategory>
#include <QOpenGLContext>
#include <QPluginLoader>

#include "core/Deployment.h"
#include "core/Folders.h"
#include "model/LogOnce.h"
#include "resources/Text.h"
#include "web/WebEngineFile.h"
#include "web/WebEngineId.h"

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

// The engine crashes without a shared context, but one that could not be made will do.
void shareGraphics() {
  if (QOpenGLContext::globalShareContext()) return;
  auto* context = new QOpenGLContext;  // never freed: it must outlive the application object, as the engine does
  context->create();
  qt_gl_set_global_share_context(context);
}

// Points the loader at the plug-in that was built with this program.
bool find(QPluginLoader& loader) {
  const QDir folder(qEnvironmentVariable("HALVEX_PLUGINS", QCoreApplication::applicationDirPath()));
  QStringList others;
  for (const char* name : {kWebEngineFile, kFormerWebEngineFile}) {
    loader.setFileName(folder.filePath(name));
    if (isOfThisVersion(loader.metaData())) return true;
    others << loader.metaData().value(u"IID").toString();
  }
  others.removeAll(QString());
  if (others.isEmpty())
    logOnce(QStringLiteral("No web engine lies beside the program"));
  else
    logOnce(QStringLiteral("The web engine is of another version, and stays unused"), others.join(u' '));
  return false;
}

WebEnginePlugin* load() {
  QPluginLoader loader;
  if (!find(loader) || !mayRun()) return nullptr;
  paintPagesWithoutOpenGl();
  shareGraphics();
  QLoggingCategory::setFilterRules(QStringLiteral("qt.webenginecontext.info=false"));  // twenty lines of its switches
  auto* plugin = qobject_cast<WebEnginePlugin*>(loader.instance());
  if (!plugin) qWarning() << "No web engine:" << loader.errorString();
  return plugin;
}

}  // namespace

void paintPagesWithoutOpenGl() {
  static bool isSet = false;
  if (std::exchange(isSet, true)) return;
  qputenv("QTWEBENGINE_CHROMIUM_FLAGS", qgetenv("QTWEBENGINE_CHROMIUM_FLAGS") + " --disable-gpu");
  if (QGuiApplication::platformName() != u"xcb") return;
  qputenv("QT_XCB_GL_INTEGRATION", "none");
  QOpenGLContext::supportsThreadedOpenGL();  // Qt reads the variable now, and never again
  qunsetenv("QT_XCB_GL_INTEGRATION");        // for this program only, not for those that it opens
}

bool isOfThisVersion(const QJsonObject& plugin) {
  return plugin.value(u"IID").toString() == QLatin1StringView(WebEnginePlugin_iid);
}

int whyNoWebEngine() { return isProgramReplaced() ? Text::ProgramReplaced : Text::PagesNotShown; }

WebEnginePlugin* webEngine() {
  static WebEnginePlugin* engine = nullptr;
  if (!engine) engine = load();
  return engine;
}
