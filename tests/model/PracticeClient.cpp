#include "PracticeClient.h"

#include "model/requests/Requests.h"

PracticeClient::PracticeClient() {
  CApiProcessor::setGate(this);
  market.run([](PracticeMarket& m) { m.orders.stepMs = 1; });
}

PracticeClient::~PracticeClient() {
  if (link_) CQuorvinAPIThread::end(std::move(link_));
  CApiProcessor::setGate(nullptr);
}

void PracticeClient::onEvent(ApiClientEvent& event) {
  if (event.kind == ApiClientEvent::Reply) router_.OnApiReplyMessage(*event.data);
  if (event.kind == ApiClientEvent::Push) router_.OnApiPushMessage(*event.data);
  if (event.kind == ApiClientEvent::Connection && event.first == 0) isBroken_ = true;
  if (event.kind == ApiClientEvent::ClassicLogon && event.logon) clientCode_ = event.logon->ClientCode;
}

XmlNode PracticeClient::ask(const QString& request) {
  const QString name = XmlNode::parse(request.toUtf8()).name();
  application_.answers.erase(name);
  application_.SendRequest(request);
  EXPECT_TRUE(waitFor([&] { return application_.answers.contains(name); })) << name.toStdString();
  return application_.answers[name];
}

void PracticeClient::logon() {
  const Deployment deployment = Deployment::load(market.deploymentFile());
  if (link_) CQuorvinAPIThread::end(std::move(link_));
  isBroken_ = false;
  clientCode_.clear();

  ApiClientSettings settings;
  settings.server.host = QStringLiteral("127.0.0.1");
  settings.server.port = market.ports().trading;
  settings.server.domain = deployment.certificateDomain;
  settings.server.authorities = QSslCertificate::fromPath(deployment.certificateAuthority);
  settings.decoder = decodeReply;
  settings.callback = [this](ApiClientEvent event) {
    QMetaObject::invokeMethod(&here_,
                              [this, told = std::make_shared<ApiClientEvent>(std::move(event))] { onEvent(*told); });
  };
  link_ = std::make_unique<CQuorvinAPIThread>(std::move(settings));
  link_->start();
  ASSERT_TRUE(waitFor([&] { return link_->isConnected(); }));
  link_->PostLogonRequest(
      {.logonId = "DEMO", .pinDigest = CLogonInfo::DigestOfPin(QStringLiteral("888888")), .logonType = "NS"});
  ASSERT_TRUE(waitFor([&] { return !clientCode_.isEmpty(); }));

  accounts_.clear();
  host.eAccounts.clear();
  QString chosen[2][2];
  for (const XmlNode& row : ask(BuildEAccountListAllRequest(clientCode_)).children()) {
    const CEAccount account = CEAccount::CreateFromXml(row);
    if (!chosen[account.IsGlobal][0].isEmpty()) continue;
    chosen[account.IsGlobal][0] = account.AccountID;
    chosen[account.IsGlobal][1] = account.AccountType;
    host.eAccounts.push_back(&accounts_.emplace_back(account));
  }
  const XmlNode entered = ask(XmlElement("E_ACCOUNT_LOGON_TUPLE")
                                  .attr("HAccountID", chosen[0][0])
                                  .attr("HAccountType", chosen[0][1])
                                  .attr("GAccountID", chosen[1][0])
                                  .attr("GAccountType", chosen[1][1])
                                  .text());
  ASSERT_EQ(entered.attr("Result"), "1");
  host.userId = entered.attr("LogonAccountID");
}

bool PracticeClient::load() {
  host.told.clear();
  model.Clear();
  model.settings.request();
  model.RequestAll(host.userId);
  EXPECT_TRUE(waitFor([&] { return isBroken_ || host.told.contains("loaded"); }));
  return !isBroken_;
}
