#include "core/Deployment.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

namespace {

QString write(const QTemporaryDir& folder, const QByteArray& json) {
  const QString name = folder.filePath("deployment.json");
  QFile file(name);
  EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.write(json) == json.size());
  return name;
}

int warnings = 0;
void countWarnings(QtMsgType type, const QMessageLogContext&, const QString&) { warnings += type == QtWarningMsg; }

class DeploymentTest : public testing::Test {
 protected:
  DeploymentTest() : previous_(qInstallMessageHandler(countWarnings)) { warnings = 0; }
  ~DeploymentTest() override { qInstallMessageHandler(previous_); }

  QTemporaryDir folder_;
  QtMessageHandler previous_;
};

TEST_F(DeploymentTest, ComesBackAsItWasSaved) {
  Deployment saved;
  saved.hotline = "+852 1234";
  saved.tradingServers = {{"127.0.0.1", 40001}, {"trade.example", 443, "192.0.2.7"}};
  saved.certificateDomain = "example";
  saved.certificateAuthority = folder_.filePath("keys/ca.pem");
  std::ranges::reverse(saved.feedKeyOrder);
  saved.localPassPhrase = "phrase";
  saved.updateServer = "http://127.0.0.1:8080/updates";
  saved.pages = {{"website", "https://www.example/"}};
  const QString file = folder_.filePath("deployment.json");
  ASSERT_TRUE(saved.save(file));
  EXPECT_EQ(Deployment::load(file), saved);
  EXPECT_EQ(warnings, 0);
  EXPECT_FALSE(saved.save(folder_.filePath("no such folder/deployment.json")));
}

TEST_F(DeploymentTest, TheShippedFileIsComplete) {
  const Deployment shipped = Deployment::load(HALVEX_SOURCE_DIR "/deploy/deployment.json");
  EXPECT_EQ(warnings, 0);
  EXPECT_EQ(shipped.tradingServers.size(), 3);
}

TEST_F(DeploymentTest, DamagedValuesCostOnlyThemselves) {
  const Deployment read = Deployment::load(write(folder_, R"json({
    "hotline": "123", "localPassPhrase": "x", "certificateDomain": "d", "hotlne": "", "feedKeyOrder": [32],
    "distributorServer": 7,
    "tradingServers": [5, {"port": 1}, {"host": "a"}, {"host": "b", "port": "8443"}],
    "updateServer": "file:///etc", "pages": {"website": "javascript:alert(1)", "userGuide": "https://ok.example"}})json"));
  EXPECT_EQ(read.fault, std::nullopt);
  EXPECT_EQ(read.distributorServer, "");
  EXPECT_EQ(read.hotline, "123");
  EXPECT_EQ(read.tradingServers, QVector<Deployment::Server>({{"a", 443}, {"b", 8443}}));
  EXPECT_EQ(read.updateServer, "");
  EXPECT_TRUE(read.page("website").isEmpty());
  EXPECT_EQ(read.page("userGuide"), QUrl("https://ok.example"));
  EXPECT_EQ(read.feedKeyOrder, kUsualFeedKeyOrder);
  EXPECT_EQ(warnings, 7);
}

TEST_F(DeploymentTest, AFileWithWhichNobodyCanLogOnIsAtFault) {
  const QString missing = folder_.filePath("missing.json");
  EXPECT_EQ(Deployment::load(missing).fault, (Deployment::Fault{missing, Deployment::Fault::Missing}));
  // A folder stands where the file should be.
  EXPECT_EQ(Deployment::load(folder_.path()).fault, (Deployment::Fault{folder_.path(), Deployment::Fault::Closed}));
  for (const char* json :
       {"", "{", "[]", "null", "\xff\xfe", "// A comment\n{}", R"({"localPassPhrase": "x", "certificateDomain": "d"})",
        R"({"localPassPhrase": "x", "certificateDomain": "d", "tradingServers": []})",
        R"({"certificateDomain": "d", "tradingServers": [{"host": "a"}]})",
        R"({"localPassPhrase": "", "certificateDomain": "d", "tradingServers": [{"host": "a"}]})",
        R"({"localPassPhrase": "x", "tradingServers": [{"host": "a"}]})",
        R"({"localPassPhrase": "x", "certificateDomain": "d", "tradingServers": [{"host": "b", "port": "https"}]})",
        R"({"localPassPhrase": "x", "certificateDomain": "d", "tradingServers": [{"host": "a", "port": 70000}]})"}) {
    const QString file = write(folder_, json);
    EXPECT_EQ(Deployment::load(file).fault, (Deployment::Fault{file, Deployment::Fault::Damaged})) << json;
  }
}

TEST_F(DeploymentTest, FilesOfOlderVersionsAreReadWithoutAWarning) {
  const Deployment read = Deployment::load(write(folder_, R"json({"product": "Halvex", "hotline": "1",
    "localPassPhrase": "x", "certificateDomain": "d", "tradingServers": [{"name": "Server 1", "host": "a", "port": 443}]})json"));
  EXPECT_EQ(read.tradingServers, QVector<Deployment::Server>({{"a", 443}}));
  EXPECT_EQ(warnings, 0);
}

}  // namespace
