#include "web/engine/ChromiumView.h"

#include <QDialog>
#include <QQuickWindow>
#include <QTimer>
#include <QWebEngineHistory>
#include <QWebEngineHttpRequest>
#include <QWebEngineLoadingInfo>
#include <QWebEngineNewWindowRequest>
#include <QWebEnginePage>
#include <QWebEngineScript>
#include <QWebEngineSettings>
#include <QWebEngineView>

#include <csignal>

namespace {

// A page that opens no dialog: a dialog would take the keyboard from an order pad, and its window could close under it.
class Page : public QWebEnginePage {
 public:
  Page(WebEngineEvents& events, QObject* parent) : QWebEnginePage(parent), events_(events) {
    settings()->setUnknownUrlSchemePolicy(QWebEngineSettings::DisallowUnknownUrlSchemes);  // they start other programs
    settings()->setAttribute(QWebEngineSettings::LocalContentCanAccessFileUrls, false);
    settings()->setAttribute(QWebEngineSettings::ErrorPageEnabled, false);  // it speaks English only
  }

 protected:
  bool acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame) override {
    // HTML of our own arrives as a data address. Frames within a page are not checked.
    const bool isOurs = type == NavigationTypeTyped && url.scheme() == "data";
    return isOurs || !isMainFrame || url == QUrl("about:blank") || events_.mayOpen(url);
  }
  void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString&, int, const QString&) override {}
  void javaScriptAlert(const QUrl&, const QString& text) override { events_.said(text); }
  bool javaScriptConfirm(const QUrl&, const QString& text) override {
    events_.said(text);
    return false;
  }
  bool javaScriptPrompt(const QUrl&, const QString& text, const QString&, QString*) override {
    events_.said(text);
    return false;
  }
  QStringList chooseFiles(FileSelectionMode, const QStringList&, const QStringList&) override { return {}; }

 private:
  WebEngineEvents& events_;
};

// False for a download and for a link that was refused: the former page is still shown after those.
bool isUnreachable(const QWebEngineLoadingInfo& load) {
  constexpr int aborted = -3;
  return load.status() == QWebEngineLoadingInfo::LoadFailedStatus && load.errorCode() != aborted &&
         load.errorDomain() != QWebEngineLoadingInfo::NoErrorDomain;
}

// A field for a colour opens a dialog, which the engine can't be told to leave out: the dialog stays hidden, and is
// rejected.
struct NoDialogs : QObject {
  using QObject::QObject;
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() != QEvent::ChildPolished) return false;
    if (auto* dialog = qobject_cast<QDialog*>(static_cast<QChildEvent*>(event)->child())) {
      dialog->setAttribute(Qt::WA_DontShowOnScreen);
      dialog->setWindowModality(Qt::NonModal);
      QMetaObject::invokeMethod(dialog, &QDialog::reject, Qt::QueuedConnection);
    }
    return false;
  }
};

class ChromiumView : public WebEngineView {
 public:
  explicit ChromiumView(WebEngineEvents& events) : events_(events), page_(new Page(events, view_.get())) {
    view_->setPage(page_);
    view_->setContextMenuPolicy(Qt::NoContextMenu);
    view_->setFocusPolicy(Qt::StrongFocus);
    view_->setAcceptDrops(false);
    view_->installEventFilter(new NoDialogs(view_.get()));
    empty_->setSingleShot(true);
    empty_->setInterval(1000);
    QObject::connect(empty_, &QTimer::timeout, view_.get(), [this] { events_.closeWanted(); });
    on(&Page::titleChanged, [this](const QString& title) { events_.titleChanged(title); });
    on(&Page::linkHovered, [this](const QString& link) { pointedLink_ = QUrl(link); });
    on(&Page::loadingChanged, [this](const QWebEngineLoadingInfo& load) { onLoading(load); });
    on(&Page::newWindowRequested, [this](QWebEngineNewWindowRequest& request) { onWindowRequest(request); });
    on(&Page::windowCloseRequested, [this] { events_.closeWanted(); });
    on(&Page::proxyAuthenticationRequired,
       [this](const QUrl& address, QAuthenticator* logon) { *logon = events_.proxyLogon(address); });
    on(&Page::renderProcessTerminated, [this] {
      pulse_->stop();
      events_.died();
    });
    pulse_->setInterval(5000);
    QObject::connect(pulse_, &QTimer::timeout, view_.get(), [this] { feelPulse(); });
  }
  ~ChromiumView() override { page_->disconnect(view_.get()); }

  QWidget* widget() override { return view_.get(); }
  QUrl address() const override { return page_->url(); }

  void load(const WebRequest& request) override {
    QWebEngineHttpRequest http(request.address);
    if (!request.post.isEmpty()) {
      http.setMethod(QWebEngineHttpRequest::Post);
      http.setPostData(request.post);
      http.setHeader("Content-Type", "application/x-www-form-urlencoded");
    }
    for (auto header = request.headers.begin(); header != request.headers.end(); ++header)
      http.setHeader(header.key(), header.value());
    page_->load(http);
  }
  void setHtml(const QString& html, const QUrl& origin) override { page_->setHtml(html, origin); }
  void forgetTitle() override { page_->runJavaScript("document.title = '-'", QWebEngineScript::ApplicationWorld); }
  double zoom() const override { return page_->zoomFactor(); }
  void setZoom(double zoom) override { page_->setZoomFactor(zoom); }

 private:
  void on(auto signal, auto handler) { QObject::connect(page_, signal, view_.get(), handler); }

  // Ends the process of a page whose script never returns: its old prices would pass for new ones, and the next load
  // would wait for the script.
  void feelPulse() {
    constexpr int longestSilence = 4;  // beats
    if (++*missedBeats_ > longestSilence && page_->renderProcessPid() > 0) {
      qWarning("A page has stopped answering");
      ::kill(pid_t(page_->renderProcessPid()), SIGKILL);
    } else {
      page_->runJavaScript("0", QWebEngineScript::ApplicationWorld,
                           [missed = missedBeats_](const QVariant&) { *missed = 0; });
    }
  }

  void onLoading(const QWebEngineLoadingInfo& load) {
    if (load.status() == QWebEngineLoadingInfo::LoadSucceededStatus) {
      *missedBeats_ = 0;
      pulse_->start();
      events_.loaded();
    }
    if (load.status() == QWebEngineLoadingInfo::LoadStartedStatus) empty_->stop();
    if (load.status() == QWebEngineLoadingInfo::LoadStoppedStatus && page_->history()->count() == 0) empty_->start();
    if (isUnreachable(load)) events_.failed(load.url().host() + ": " + load.errorString());
  }

  void onWindowRequest(QWebEngineNewWindowRequest& request) {
    const QUrl address = request.requestedUrl();
    const bool isByUser = request.isUserInitiated();
    if (WebEngineView* window = events_.windowWanted({address, isByUser, isByUser && address == pointedLink_}))
      request.openIn(static_cast<ChromiumView*>(window)->page_);
  }

  WebEngineEvents& events_;
  const std::unique_ptr<QWebEngineView> view_ = std::make_unique<QWebEngineView>();
  Page* const page_;
  // Closes a new window that has received a download in place of a page. It waits a second, since a script may still
  // load a page.
  QTimer* const empty_ = new QTimer(view_.get());
  QUrl pointedLink_;  // under the pointer, or with the focus
  QTimer* const pulse_ = new QTimer(view_.get());
  const std::shared_ptr<int> missedBeats_ = std::make_shared<int>(0);  // an answer may outlive the view
};

}  // namespace

// With OpenGL the first page would make the main window anew, and every later painting of it many times dearer.
ChromiumPlugin::ChromiumPlugin() { QQuickWindow::setGraphicsApi(QSGRendererInterface::Software); }

std::unique_ptr<WebEngineView> ChromiumPlugin::createView(WebEngineEvents& events) {
  return std::make_unique<ChromiumView>(events);
}
