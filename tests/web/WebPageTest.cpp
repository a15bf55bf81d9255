#include "platform/windows/KeyboardPlace.h"
#include "web/WebPage.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QLabel>
#include <QPluginLoader>
#include <QPushButton>
#include <QSignalSpy>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryFile>
#include <QTest>

#include <array>
#include <csignal>

#include "core/Deployment.h"
#include "core/Version.h"
#include "resources/Text.h"
#include "support/FakeModelHost.h"
#include "support/Wait.h"
#include "web/NoticeLine.h"
#include "web/WebEngineLoader.h"

namespace {

// Answers every request with the same page, and keeps what was asked.
class OnePage {
 public:
  explicit OnePage(QByteArray html, const QByteArray& type = "text/html") : html_(std::move(html)) {
    server_.listen(QHostAddress::LocalHost);
    QObject::connect(&server_, &QTcpServer::newConnection, &server_, [this, type] {
      QTcpSocket* client = server_.nextPendingConnection();
      QObject::connect(client, &QTcpSocket::readyRead, client, [this, client, type] {
        const QByteArray request = client->readAll();
        asked += request;
        const bool isLetIn = request.contains(password);
        const QByteArray answer =
            isLetIn ? "200 OK\r\nContent-Type: " + type : "407 No\r\nProxy-Authenticate: Basic realm=\"office\"";
        client->write("HTTP/1.1 " + answer + "\r\nConnection: close\r\n\r\n" + (isLetIn ? html_ : QByteArray()));
        client->disconnectFromHost();
      });
    });
  }
  quint16 port() const { return server_.serverPort(); }
  QUrl address(const QString& path) const {
    return QUrl(QStringLiteral("http://127.0.0.1:%1%2").arg(port()).arg(path));
  }
  QByteArray asked;
  QByteArray password;  // that a proxy wants to see in each request

 private:
  QByteArray html_;
  QTcpServer server_;
};

void clickIn(WebPage& page) {
  QTest::mouseMove(page.windowHandle(), {150, 150});
  QTest::mouseClick(page.windowHandle(), Qt::LeftButton, {}, {150, 150});
}

class WebPageTest : public testing::Test {
 protected:
  // The engine is found, and runs for the system's administrator, too.
  static void SetUpTestSuite() {
    qputenv("HALVEX_PLUGINS", (QCoreApplication::applicationDirPath() + "/../src").toUtf8());
    Deployment::use({.tradingServers = {{"127.0.0.1", 443}}});
    // The engine reads this once. It goes directly to servers on this computer.
    proxy = std::make_unique<OnePage>("<title>by proxy</title>");
    qputenv("http_proxy", "http://joe:secret@127.0.0.1:" + QByteArray::number(proxy->port()));
  }
  static void TearDownTestSuite() {
    qunsetenv("http_proxy");
    proxy.reset();
    Deployment::use({});
  }

  WebPageTest() {
    QObject::connect(&page, &WebPage::titleChanged, [this](const QString& title) { titles << title; });
    page.resize(300, 200);
    page.show();
  }

  bool isTold(const QString& title, int times = 1) {
    return waitFor([&] { return titles.count(title) >= times; });
  }
  NoticeLine& line() { return *dynamic_cast<NoticeLine*>(page.findChild<QFrame*>({}, Qt::FindDirectChildrenOnly)); }
  bool lineAppears() {
    return waitFor([&] { return line().isVisible(); });
  }

  static inline std::unique_ptr<OnePage> proxy;
  WebPage page;
  QStringList titles;
};

TEST_F(WebPageTest, PagesTellTheirTitlesAndTakeFormsAndTheUsersLanguage) {
  FakeModelHost host;
  host.language = 1;
  OnePage server("<title>700,B,388.2</title>");
  page.load({server.address("/quote"), "code=700", {{"X-Client", "halvex"}}});
  ASSERT_TRUE(waitFor([&] { return titles.contains("700,B,388.2"); }));
  EXPECT_TRUE(server.asked.startsWith("POST /quote"));
  EXPECT_TRUE(server.asked.contains("X-Client: halvex"));
  EXPECT_TRUE(server.asked.contains("Accept-Language: zh-HK")) << server.asked.toStdString();
}

TEST_F(WebPageTest, APageGoesOnlyWhereItMay) {
  OnePage elsewhere("<title>elsewhere</title>");
  QList<QUrl> asked;
  page.allowsAddress = [&](const QUrl& address) {
    asked << address;
    return false;
  };
  page.setHtml("<title>start</title><script>location = 'file:///etc/hostname'; setTimeout(() => location = '" +
               elsewhere.address("/").toString() + "', 50)</script>");
  ASSERT_TRUE(waitFor([&] { return !asked.isEmpty(); }));
  EXPECT_EQ(asked, QList<QUrl>{elsewhere.address("/")});
  EXPECT_FALSE(titles.contains("elsewhere"));
}

TEST_F(WebPageTest, APageReadsNoFile) {
  QTemporaryFile script("XXXXXX.js");
  ASSERT_TRUE(script.open());
  script.write("document.title = 'read'");
  script.flush();
  const QString file = QUrl::fromLocalFile(QFileInfo(script).absoluteFilePath()).toString();
  page.setHtml("<script src='" + file + "'></script><script>document.title += 'end'</script>", QUrl(file));
  EXPECT_TRUE(isTold("end"));
  EXPECT_FALSE(titles.contains("read"));
}

TEST_F(WebPageTest, WhatAPageSaysStandsAboveItAndOpensNoDialog) {
  page.setHtml("<script>alert('<b>Hello'); document.title = confirm('Sure?') + ' ' + prompt('PIN?')</script>");
  ASSERT_TRUE(isTold("false null"));
  EXPECT_FALSE(platform::frontDialog());
  EXPECT_TRUE(line().isVisible());
  EXPECT_TRUE(line().findChild<QLabel*>()->text().endsWith("PIN?"));
}

TEST_F(WebPageTest, ARefreshIsOfferedForAsLongAsItsLineStands) {
  int refreshed = 0;
  page.offerRefresh("Old prices", [&] { ++refreshed; });
  for (int click = 0; click < 2; ++click) line().findChild<QPushButton*>()->click();
  EXPECT_EQ(refreshed, 2);
}

// The next order would be questioned, as if a price had been clicked.
TEST_F(WebPageTest, AClickInTheLineBelowAPageIsNoneInThePage) {
  page.setHtml("<title>there</title>");
  ASSERT_TRUE(isTold("there"));
  page.offerRefresh("Old prices", [] {});
  QCoreApplication::sendPostedEvents();  // the line gets its place
  QPushButton& refresh = *line().findChild<QPushButton*>();
  QTest::mouseClick(page.windowHandle(), Qt::LeftButton, {}, refresh.mapTo(&page, refresh.rect().center()));
  EXPECT_FALSE(WebPage::isAnswerDue());
  EXPECT_TRUE(waitFor([&] { return clickIn(page), WebPage::isAnswerDue(); }));
}

// The system could show it for longer than a test looks.
struct DialogWatch : QObject {
  int made = 0, shown = 0;
  DialogWatch() { qApp->installEventFilter(this); }
  bool eventFilter(QObject* object, QEvent* event) override {
    const auto* dialog = qobject_cast<QDialog*>(object);
    made += dialog && event->type() == QEvent::Polish;
    shown += dialog && event->type() == QEvent::Show && !dialog->testAttribute(Qt::WA_DontShowOnScreen);
    return false;
  }
};

TEST_F(WebPageTest, AFieldForAColourOpensNoDialogHoweverOftenItIsClicked) {
  DialogWatch dialogs;
  page.setHtml(
      "<title>there</title><input type=color id=colour><body style='height: 90vh' "
      "onclick='document.title = \"clicked\"; setInterval(() => colour.click(), 10)'>");
  ASSERT_TRUE(isTold("there"));
  // It takes no click before it has been painted.
  ASSERT_TRUE(waitFor([&] { return clickIn(page), letTimePass(100), titles.contains("clicked"); }));
  ASSERT_TRUE(waitFor([&] { return dialogs.made > 10; }));
  EXPECT_EQ(dialogs.shown, 0);
  EXPECT_FALSE(platform::frontDialog());
  EXPECT_TRUE(waitFor([&] { return page.findChildren<QDialog*>().size() <= 1; })) << "they pile up";
}

TEST_F(WebPageTest, AWindowThatNothingComesToIsNotOpenedOrClosesAgain) {
  OnePage download("nothing to look at", "application/octet-stream");
  WebPage popUp;
  QSignalSpy closes(&popUp, &WebPage::closeWanted);
  QList<QUrl> wished;
  page.makeWindow = [&](const WindowWish& wish) {
    wished << wish.address;
    return &popUp;
  };
  page.setHtml("<script>open('ssh:host'); open('" + download.address("/file").toString() + "')</script>");
  EXPECT_TRUE(waitFor([&] { return closes.size() == 1; }));
  EXPECT_EQ(wished, QList<QUrl>{download.address("/file")});
}

TEST_F(WebPageTest, AForgottenTitleIsToldAgain) {
  page.setHtml("<script>setInterval(() => document.title = 'price', 20)</script>");
  ASSERT_TRUE(isTold("price"));
  page.forgetTitle();
  EXPECT_TRUE(isTold("price", 2));
}

TEST_F(WebPageTest, OwnTextCountsAsAPageOfItsOrigin) {
  OnePage server("");
  page.setHtml("<script>document.cookie = 'a=1'; document.title = document.cookie</script>",
               server.address("/quote.js"));
  ASSERT_TRUE(isTold("a=1"));
  EXPECT_EQ(page.address().host(), "127.0.0.1");
}

TEST_F(WebPageTest, APopUpTellsItsAddressKeepsItsOpenerAndClosesItself) {
  OnePage server("<script>opener ? (opener.document.title = 'called', close()) : open('/big')</script>");
  WebPage popUp;
  QSignalSpy closes(&popUp, &WebPage::closeWanted);
  WindowWish wished;
  page.makeWindow = [&](const WindowWish& wish) {
    wished = wish;
    return &popUp;
  };
  page.load(server.address("/"));
  ASSERT_TRUE(isTold("called"));
  EXPECT_EQ(wished.address, server.address("/big"));
  EXPECT_FALSE(wished.isByUser);
  EXPECT_TRUE(waitFor([&] { return closes.size() == 1; }));
}

TEST_F(WebPageTest, AServerThatIsNotThereIsToldInOurWords) {
  const QUrl gone = OnePage("").address("/");
  page.load(gone);
  EXPECT_TRUE(lineAppears());
}

TEST_F(WebPageTest, AProxyGetsTheNameAndPasswordThatTheSystemHasForIt) {
  proxy->password = "Proxy-Authorization: Basic " + QByteArray("joe:secret").toBase64();
  page.load(QUrl("http://pages.broker.test/"));
  EXPECT_TRUE(isTold("by proxy"));
  EXPECT_TRUE(waitFor([&] { return !line().isVisible(); }));
}

// Some proxies lock the user's account after a few.
TEST_F(WebPageTest, AProxyThatRefusesThePasswordIsSentItOnceHoweverManyPagesAsk) {
  qputenv("http_proxy", "http://ann:old@127.0.0.1:" + QByteArray::number(proxy->port()));
  proxy->password = "Proxy-Authorization: the new one";
  std::array<WebPage, 3> others;
  for (WebPage& other : others) other.load(QUrl("http://other.broker.test/"));
  for (int turn = 0; turn < 2; ++turn) {
    page.load(QUrl("http://pages.broker.test/"));
    ASSERT_TRUE(lineAppears());
    EXPECT_EQ(line().findChild<QLabel*>()->text(), textOf(Text::ProxyNeedsPassword));
  }
  EXPECT_EQ(proxy->asked.count("Proxy-Authorization: Basic " + QByteArray("ann:old").toBase64()), 1);
}

TEST_F(WebPageTest, APageThatHangsAndIsKilledComesBackWithItsForm) {
  OnePage server("<title>here</title><script>setTimeout(() => { for (;;); }, 100)</script>");
  page.load({server.address("/quote"), "code=700", {}});
  ASSERT_TRUE(isTold("here"));
  qint64 process = 0;
  for (const QObject* part : page.findChildren<QObject*>())
    process = std::max(process, part->property("renderProcessPid").toLongLong());
  ASSERT_GT(process, 1);
  kill(pid_t(process), SIGKILL);
  ASSERT_TRUE(lineAppears());
  titles.clear();
  line().findChild<QPushButton*>()->click();
  ASSERT_TRUE(isTold("here"));
  EXPECT_FALSE(line().isVisible());
  EXPECT_EQ(server.asked.count("POST /quote"), 2);
}

TEST_F(WebPageTest, APlugInOfAnotherVersionIsRefused) {
  QJsonObject plugin = QPluginLoader(qEnvironmentVariable("HALVEX_PLUGINS") + "/halvex_webengine").metaData();
  EXPECT_TRUE(isOfThisVersion(plugin));
  plugin["IID"] = plugin["IID"].toString().replace(GetAppVersionText(), "1.0.0.1");
  EXPECT_FALSE(isOfThisVersion(plugin));
}

}  // namespace
