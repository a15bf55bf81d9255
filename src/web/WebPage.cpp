#include "web/WebPage.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDesktopServices>
#include <QGridLayout>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "net/Proxy.h"
#include "platform/Clock.h"
#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"
#include "web/NoticeLine.h"
#include "web/PlainPage.h"
#include "web/WebAddress.h"
#include "web/WebEngineLoader.h"

namespace {

constexpr int kLongestSaying = 300;
constexpr std::chrono::seconds kEffectOfInput{2};
// The engine takes a text as an address, and no address longer than this.
constexpr int kLongestHtml = 2 * 1024 * 1024 - 100;

// No page answers a button: those stand in the line below it.
bool isUnanswered(const platform::LastPress::Place& press) {
  const bool isForPage = !press.isAnswered && !qobject_cast<const QAbstractButton*>(press.control);
  return isForPage && platform::steadyNow() - press.handledAt <= kEffectOfInput;
}

bool wasInPage(const platform::LastPress::Place& press) {
  const QWidget* part = press.control;
  while (part && !qobject_cast<const WebPage*>(part)) part = part->parentWidget();
  return part;
}

// A line over the page's upper edge, which is shown while the page has the keyboard.
QWidget* focusLine(QWidget& page) {
  auto* line = new QWidget;
  line->setFixedHeight(2);
  line->setPalette(look::kFocus);
  line->setBackgroundRole(QPalette::Window);
  line->setAutoFillBackground(true);
  line->hide();
  QObject::connect(qApp, &QApplication::focusChanged, line, [line, &page](QWidget*, const QWidget* now) {
    line->setVisible(now && (now == &page || page.isAncestorOf(now)));
    line->raise();
  });
  return line;
}

}  // namespace

class WebPage::Events : public WebEngineEvents {
 public:
  explicit Events(WebPage& page) : page_(page) {}

  bool mayOpen(const QUrl& address) override {
    return isWebAddress(address) && (!page_.allowsAddress || page_.allowsAddress(address));
  }
  QAuthenticator proxyLogon(const QUrl& address) override {
    if (!logon_.isNull() && !hadLogon_.contains(address)) {
      hadLogon_ << address;
      return logon_;
    }
    lacksLogon_ = address;
    return {};
  }
  void titleChanged(const QString& title) override { emit page_.titleChanged(title); }
  void loaded() override {
    emit page_.loaded();
    if (!lacksLogon_.isEmpty()) findLogon();
  }
  void closeWanted() override { emit page_.closeWanted(); }

  void failed(const QString& cause) override {
    qWarning() << "A page could not be loaded:" << cause;
    if (!lacksLogon_.isEmpty()) return findLogon();
    page_.line_->say(textOf(Text::PageUnreachable), page_.showAgain_);
  }
  void died() override {
    qWarning("The process of a page has ended");
    page_.line_->say(textOf(Text::PageStopped), page_.showAgain_);
  }
  void said(const QString& text) override {
    page_.line_->say(textOf(Text::PageSays) + u' ' + text.left(kLongestSaying).simplified());
  }

  WebEngineView* windowWanted(const WindowWish& wish) override {
    const bool isEmpty = wish.address.isEmpty() || wish.address == QUrl(QStringLiteral("about:blank"));
    if (!isEmpty && !isWebAddress(wish.address)) return nullptr;  // the window would stay empty
    if (page_.makeWindow) {
      WebPage* window = page_.makeWindow(wish);
      page_.opened_.removeAll(nullptr);
      if (window) page_.opened_ << window;
      return window ? window->engine_.get() : nullptr;
    }
    if (wish.isByUser) page_.openOutside(wish.address);
    return nullptr;
  }

 private:
  // Loads the page again with the password of the system's settings, which the engine leaves out. `findProxy` has tried
  // it then: the engine would send a wrong one 31 times.
  void findLogon() {
    findProxy(std::exchange(lacksLogon_, {}), &page_, [this](const QNetworkProxy& proxy) {
      if (proxy.user().isEmpty() || !logon_.isNull())
        return page_.line_->say(textOf(Text::ProxyNeedsPassword), page_.showAgain_);
      logon_.setUser(proxy.user());
      logon_.setPassword(proxy.password());
      if (const auto again = page_.showAgain_) again();  // a copy: loading replaces it
    });
  }

  WebPage& page_;
  QAuthenticator logon_;  // for the proxy, which has accepted it
  QSet<QUrl> hadLogon_;   // for which the engine got it: it asks again only when the proxy has refused
  QUrl lacksLogon_;       // for which it got none
};

WebPage::WebPage(QWidget* parent) : QWidget(parent), events_(std::make_unique<Events>(*this)), line_(new NoticeLine) {
  if (WebEnginePlugin* plugin = webEngine())
    engine_ = plugin->createView(*events_);
  else
    plain_ = new PlainPage;
  if (plain_) connect(plain_, &QTextBrowser::anchorClicked, this, &WebPage::openOutside);
  QWidget* content = engine_ ? engine_->widget() : plain_;
  auto* whole = new QGridLayout(this);
  whole->setContentsMargins(0, 0, 0, 0);
  whole->setSpacing(0);
  whole->addWidget(content, 0, 0);
  whole->addWidget(focusLine(*content), 0, 0, Qt::AlignTop);
  whole->addWidget(line_, 1, 0);  // above the page, it would move a price away from under the pointer
  whole->setRowStretch(0, 1);
  setFocusProxy(content);
}

WebPage::~WebPage() = default;

// The engine starts with its first page, not when the plug-in is loaded.
void WebPage::prepare() {
  if (webEngine()) WebPage().setHtml({});
}

void WebPage::load(const WebRequest& request) {
  if (!isWebAddress(request.address)) {
    qWarning() << "No web page:" << request.address.scheme() << "addresses are not opened";
    return;
  }
  line_->hide();
  showAgain_ = [this, request] { load(request); };
  if (!engine_) return loadWithoutEngine(request);
  constexpr const char* kLanguages[] = {"en", "zh-HK", "zh-CN"};
  WebRequest asked = request;
  asked.headers["Accept-Language"] = kLanguages[ModelHost::current().GetLanguage()];  // not the desktop's
  engine_->load(asked);
}

// Offers the page as a link for the system's browser, unless a form is posted to it: a link can't carry the form.
void WebPage::loadWithoutEngine(const WebRequest& request) {
  QString html = QStringLiteral("<p>%1</p>").arg(textOf(whyNoWebEngine()).toHtmlEscaped());
  if (request.post.isEmpty())
    html += QStringLiteral("<p><a href=\"%1\">%2</a></p>")
                .arg(request.address.toString(QUrl::FullyEncoded).toHtmlEscaped(),
                     textOf(Text::OpenInBrowser).toHtmlEscaped());
  plain_->setHtml(html);
}

void WebPage::openOutside(const QUrl& address) {
  if (isWebAddress(address) && !QDesktopServices::openUrl(address))
    line_->say(textOf(Text::PageUnopened) + u' ' + address.toString(QUrl::FullyEncoded));
}

void WebPage::setHtml(const QString& html, const QUrl& origin) {
  line_->hide();
  showAgain_ = [this, html, origin] { setHtml(html, origin); };
  if (!engine_) return origin.isEmpty() ? plain_->setHtml(html) : plain_->setPlainText(textOf(whyNoWebEngine()));
  const bool fits = html.toUtf8().toPercentEncoding().size() <= kLongestHtml;
  engine_->setHtml(fits ? html : QString(), isWebAddress(origin) ? origin : QUrl());
  if (!fits) line_->say(textOf(Text::PageTooLarge));
}

void WebPage::offerRefresh(const QString& sentence, std::function<void()> refresh) {
  sentence.isEmpty() ? line_->hide() : line_->say(sentence, std::move(refresh));
}

bool WebPage::leavesToField(const QKeyEvent& key) const { return platform::isTypingKey(key); }

QUrl WebPage::address() const { return engine_ ? engine_->address() : QUrl(); }

void WebPage::forgetTitle() {
  if (engine_) engine_->forgetTitle();
}

double WebPage::zoom() const { return engine_ ? engine_->zoom() : 1; }

void WebPage::setZoom(double zoom) {
  if (engine_) engine_->setZoom(zoom);
}

bool WebPage::takeInput() {
  for (platform::LastPress::Place& press : platform::Application::input().lastPress.places()) {
    const auto hadIt = [&press](const WebPage* page) { return page && press.isIn(*page); };
    if (!hadIt(this) && std::ranges::none_of(opened_, hadIt)) return false;
    if (isUnanswered(press)) return press.isAnswered = true;
  }
  return false;
}

bool WebPage::isAnswerDue() {
  const auto& presses = platform::Application::input().lastPress.places();
  const auto lastInPage = std::ranges::find_if(presses, wasInPage);
  return lastInPage != presses.end() && isUnanswered(*lastInPage);
}
