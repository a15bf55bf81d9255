#include "web/engine/ChromiumView.h"

#include <QWebEngineHttpRequest>
#include <QWebEnginePage>
#include <QWebEngineView>

namespace {

class Page : public QWebEnginePage {
 public:
  Page(WebEngineEvents& events, QObject* parent) : QWebEnginePage(parent), events_(events) {}

 protected:
  bool acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame) override {
    // Our own text arrives as data; frames within a page are the page's business.
    const bool isOurs = type == NavigationTypeTyped && (url.scheme() == "data" || url.scheme() == "about");
    return isOurs || !isMainFrame || events_.mayOpen(url);
  }
  void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString&, int, const QString&) override {}

 private:
  WebEngineEvents& events_;
};

class View : public QWebEngineView {
 public:
  explicit View(WebEngineEvents& events) : events_(events) {
    setPage(new Page(events, this));
    setContextMenuPolicy(Qt::NoContextMenu);
    connect(this, &QWebEngineView::titleChanged, this, [this](const QString& title) { events_.titleChanged(title); });
    connect(this, &QWebEngineView::loadFinished, this, [this](bool ok) { events_.loaded(url(), ok); });
  }

 protected:
  QWebEngineView* createWindow(QWebEnginePage::WebWindowType) override {
    WebEngineView* window = events_.windowWanted();
    return window ? qobject_cast<QWebEngineView*>(window->widget()) : nullptr;
  }

 private:
  WebEngineEvents& events_;
};

class ChromiumView : public WebEngineView {
 public:
  explicit ChromiumView(WebEngineEvents& events) : view_(std::make_unique<View>(events)) {}
  QWidget* widget() override { return view_.get(); }

  void load(const WebRequest& request) override {
    QWebEngineHttpRequest http(request.address);
    if (!request.post.isEmpty()) {
      http.setMethod(QWebEngineHttpRequest::Post);
      http.setPostData(request.post);
      http.setHeader("Content-Type", "application/x-www-form-urlencoded");
    }
    for (auto header = request.headers.begin(); header != request.headers.end(); ++header)
      http.setHeader(header.key(), header.value());
    view_->load(http);
  }
  void setHtml(const QString& html) override { view_->setHtml(html); }

 private:
  std::unique_ptr<View> view_;
};

}  // namespace

std::unique_ptr<WebEngineView> ChromiumPlugin::createView(WebEngineEvents& events) {
  return std::make_unique<ChromiumView>(events);
}
