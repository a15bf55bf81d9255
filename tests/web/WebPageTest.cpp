#include "web/WebPage.h"

#include <gtest/gtest.h>

#include <QSignalSpy>
#include <QTcpServer>
#include <QTcpSocket>

#include "core/Deployment.h"
#include "support/Wait.h"

namespace {

// Answers every request with the same page, and keeps what was asked.
class OnePage {
 public:
  explicit OnePage(QByteArray html) : html_(std::move(html)) {
    server_.listen(QHostAddress::LocalHost);
    QObject::connect(&server_, &QTcpServer::newConnection, &server_, [this] {
      QTcpSocket* client = server_.nextPendingConnection();
      QObject::connect(client, &QTcpSocket::readyRead, client, [this, client] {
        asked += client->readAll();
        client->write("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\nContent-Length: " +
                      QByteArray::number(html_.size()) + "\r\n\r\n" + html_);
        client->disconnectFromHost();
      });
    });
  }
  QUrl address(const QString& path) const {
    return QUrl(QStringLiteral("http://127.0.0.1:%1%2").arg(server_.serverPort()).arg(path));
  }
  QByteArray asked;

 private:
  QByteArray html_;
  QTcpServer server_;
};

class WebPageTest : public testing::Test {
 protected:
  // The engine is found, and runs for the system's administrator, too.
  static void SetUpTestSuite() {
    qputenv("HALVEX_PLUGINS", (QCoreApplication::applicationDirPath() + "/../src").toUtf8());
    Deployment::use({.tradingServers = {{"practice", "127.0.0.1", 443}}});
  }
  static void TearDownTestSuite() { Deployment::use({}); }

  WebPageTest() {
    QObject::connect(&page, &WebPage::titleChanged, [this](const QString& title) { titles << title; });
    page.resize(300, 200);
    page.show();
  }

  WebPage page;
  QStringList titles;
};

TEST_F(WebPageTest, PagesTellTheirTitlesAndTakeForms) {
  OnePage server("<title>700,B,388.2</title>");
  page.load({server.address("/quote"), "code=700", {{"X-Client", "halvex"}}});
  ASSERT_TRUE(waitFor([&] { return titles.contains("700,B,388.2"); }, 30000));
  EXPECT_TRUE(server.asked.startsWith("POST /quote"));
  EXPECT_TRUE(server.asked.contains("X-Client: halvex"));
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
  ASSERT_TRUE(waitFor([&] { return !asked.isEmpty(); }, 30000));
  EXPECT_EQ(asked, QList<QUrl>{elsewhere.address("/")});
  EXPECT_FALSE(titles.contains("elsewhere"));
}

}  // namespace
