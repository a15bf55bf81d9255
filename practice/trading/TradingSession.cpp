#include "practice/trading/TradingSession.h"

#include <QTimer>
#include <QUuid>

#include <algorithm>

#include "practice/PracticeMarket.h"
#include "practice/trading/Request.h"

using namespace Qt::StringLiterals;

TradingSession::TradingSession(PracticeMarket& market, std::unique_ptr<QSslSocket> socket)
    : market_(market), socket_(std::move(socket)) {
  connect(socket_.get(), &QSslSocket::readyRead, this, [this] { onReadyRead(); });
  connect(socket_.get(), &QSslSocket::disconnected, this, [this] { market_.trading.forget(this); });
  socket_->startServerEncryption();
}

// The market may be destroyed already: the socket must not call it.
TradingSession::~TradingSession() { socket_->disconnect(this); }

Account* TradingSession::account(const QString& id, const QString& type) const {
  for (Account* account : accounts_) {
    if (account->id == id && account->type == type) return account;
  }
  return nullptr;
}

Account* TradingSession::accountOfZone(const QString& zone) const {
  for (Account* account : accounts_) {
    if (account->zone() == zone) return account;
  }
  return nullptr;
}

bool TradingSession::owns(const QString& accountId) const {
  return std::any_of(accounts_.begin(), accounts_.end(), [&](Account* account) { return account->id == accountId; });
}

bool TradingSession::wantsPushesOf(const QString& accountId) const {
  return user_ && owns(accountId) &&
         std::any_of(registrations.begin(), registrations.end(),
                     [&](const auto& registration) { return registration.first == accountId; });
}

void TradingSession::onReadyRead() {
  QByteArray bytes = socket_->readAll();
  const bool isCutDue = isCutWithin(bytes, market_.faults.cutAfterReceived);
  const bool isSound = incoming_.add(bytes, [this](QByteArrayView frame) {
    if (!isCut_) onFrame(frame);
  });
  if (!isSound) qWarning("A client sent %s; its link is closed.", incoming_.broken());
  if (isCutDue || !isSound) cut();
}

void TradingSession::onFrame(QByteArrayView frame) {
  QString error;
  const XmlNode task = XmlNode::parse(TransportFramePayload(frame), &error);
  if (!task) return qWarning("A client sent a message that is no XML: %s", qPrintable(error));
  for (const XmlNode& message : task.children()) onMessage(message);
}

void TradingSession::onMessage(const XmlNode& message) {
  const QString type = message.attr("Type");
  const QString reference = message.attr("Reference");
  if (type == u"APIReq") {
    answerRequests(message, reference);
  } else if (type == u"LogonReq") {
    market_.traffic.add(TrafficLog::Entry::Received, id_, type, message.xml());
    send("LogonReqReply", reference, answerLogon(message.attr("Mode")));
  } else if (type == u"LogoffReq") {
    market_.traffic.add(TrafficLog::Entry::Received, id_, type, message.xml());
    user_ = nullptr;
    accounts_.clear();
    registrations.clear();
    send("LogoffReqReply", reference, u"<ANSWER Result=\"1\" />"_s);
  }
  market_.trading.flushPushes();
}

QString TradingSession::answerLogon(const QString& mode) {
  id_ = QUuid::createUuid().toString(QUuid::Id128).left(16).toUpper();
  user_ = nullptr;
  return XmlElement("ANSWER").attr("Result", market_.faults.refuseLogon ? "0" : "1").attr("Mode", mode).text();
}

void TradingSession::answerRequests(const XmlNode& message, const QString& reference) {
  const bool isOurs = !id_.isEmpty() && message.attr("Session") == id_;
  QString body;
  for (const XmlNode& element : message.children()) {
    const QString name = element.name();
    market_.traffic.add(TrafficLog::Entry::Received, id_, name, element.xml());
    const RequestRow* row = findRequest(name);
    if (market_.faults.isDeaf) continue;
    Request request{market_, *this, element, row};
    QString answer;
    if (!row) {
      qWarning("Nobody answers the request %s.", qPrintable(name));
      answer = request.refused("0", u"Unknown request "_s + name);
    } else if (row->needs == RequestRow::Logon && (!isOurs || !user_)) {
      answer = request.refused("50005", u"Logon first"_s);
    } else {
      answer = row->answer(request);
    }
    const auto fault = market_.faults.takeAnswer(name);
    if (fault && !fault->instead.isEmpty()) answer = QString(fault->instead).replace(u"%1"_s, name);
    if (fault && fault->isDropped) continue;
    if (fault && fault->delayMs > 0) {
      QTimer::singleShot(fault->delayMs, this, [=, this] { send("APIReqReply", reference, answer); });
    } else {
      body += answer;
    }
  }
  if (!body.isEmpty()) send("APIReqReply", reference, body);
}

void TradingSession::push(const QStringList& elements) {
  if (elements.isEmpty()) return;
  send("DFReqReply", QString(), elements.join(QString()));
}

void TradingSession::send(const char* type, const QString& reference, const QString& body) {
  if (isCut_) return;
  const bool isPush = reference.isEmpty();
  market_.traffic.add(isPush ? TrafficLog::Entry::Pushed : TrafficLog::Entry::Answered, id_, QLatin1StringView(type),
                      body);
  const QString envelope = u"<TASK><MESSAGE Type=\""_s + QLatin1StringView(type) + u"\" Session=\""_s + id_ +
                           u"\" Reference=\""_s + XmlElement::escape(reference) + u"\">"_s + body +
                           u"</MESSAGE></TASK>"_s;
  QByteArray frame = EncodeTransportFrame(envelope.toUtf8());
  const bool isCutDue = isCutWithin(frame, market_.faults.cutAfterSent);
  socket_->write(frame);
  if (!isCutDue) return;
  // Flushing also reads: the next request would be answered before the cut.
  disconnect(socket_.get(), &QSslSocket::readyRead, this, nullptr);
  socket_->flush();
  cut();
}

QString TradingSession::address() const { return socket_->peerAddress().toString(); }

void TradingSession::cut() {
  isCut_ = true;
  socket_->abort();
  market_.trading.forget(this);
}
