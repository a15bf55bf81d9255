#include "web/WebPage.h"

#include <QTextBrowser>
#include <QVBoxLayout>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "web/WebEngineLoader.h"

namespace {

bool isWebAddress(const QUrl& address) { return address.scheme() == u"http" || address.scheme() == u"https"; }

}  // namespace

class WebPage::Events : public WebEngineEvents {
 public:
  explicit Events(WebPage& page) : page_(page) {}

  bool mayOpen(const QUrl& address) override {
    return isWebAddress(address) && (!page_.allowsAddress || page_.allowsAddress(address));
  }
  void titleChanged(const QString& title) override { emit page_.titleChanged(title); }
  void loaded(const QUrl& address, bool ok) override { emit page_.loaded(address, ok); }
  WebEngineView* windowWanted() override {
    WebPage* window = page_.makeWindow ? page_.makeWindow() : nullptr;
    return window ? window->engine_.get() : nullptr;
  }

 private:
  WebPage& page_;
};

WebPage::WebPage(QWidget* parent) : QWidget(parent), events_(std::make_unique<Events>(*this)) {
  if (WebEnginePlugin* plugin = webEngine()) {
    engine_ = plugin->createView(*events_);
  } else {
    text_ = new QTextBrowser;
    text_->setOpenExternalLinks(true);
  }
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->addWidget(engine_ ? engine_->widget() : text_);
}

WebPage::~WebPage() = default;

void WebPage::prepare() { webEngine(); }

void WebPage::load(const WebRequest& request) {
  if (!isWebAddress(request.address)) {
    qWarning() << "No web page:" << request.address.scheme() << "addresses are not opened";
    return;
  }
  if (engine_) return engine_->load(request);
  const QString address = request.address.toString(QUrl::FullyEncoded).toHtmlEscaped();
  text_->setHtml(QStringLiteral("<p><a href=\"%1\">%2</a></p>")
                     .arg(address, ModelHost::current().GetText(Text::OpenInBrowser).toHtmlEscaped()));
  emit loaded(request.address, false);
}

void WebPage::setHtml(const QString& html) { engine_ ? engine_->setHtml(html) : text_->setHtml(html); }
