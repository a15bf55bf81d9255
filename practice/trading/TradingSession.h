// One client's trading link: its bytes, its messages, and who has logged on through it.
#pragma once

#include <QSslSocket>
#include <QStringList>

#include <memory>
#include <set>
#include <vector>

#include "core/XmlNode.h"
#include "net/frames/TransportFrame.h"

class PracticeMarket;
struct User;
struct Account;

class TradingSession : public QObject {
 public:
  // Takes a connection that is not secure yet.
  TradingSession(PracticeMarket& market, std::unique_ptr<QSslSocket> socket);
  ~TradingSession() override;

  const QString& id() const { return id_; }
  QString address() const;

  // The user, once the PIN has been checked; null before.
  User* user() const { return user_; }
  void setUser(User* user) { user_ = user; }
  // The accounts that were logged on. Only these may be traded and seen.
  const std::vector<Account*>& accounts() const { return accounts_; }
  void setAccounts(std::vector<Account*> accounts) { accounts_ = std::move(accounts); }
  // Null for an account that is not one of these.
  Account* account(const QString& id, const QString& type) const;
  Account* accountOfZone(const QString& zone) const;
  bool owns(const QString& accountId) const;

  // The accounts and kinds of data that this client wants pushes for.
  std::set<std::pair<QString, int>> registrations;
  bool wantsPushesOf(const QString& accountId) const;

  void push(const QStringList& elements);

  // Passed from one step of a logon to the next: the private half of the one-time key (PEM), the text that the computer
  // has to decipher, and the user whose computer is being registered.
  QByteArray oneTimeKey;
  QByteArray challenge;
  User* pendingUser = nullptr;

  // Breaks the link off.
  void cut();

 private:
  void onReadyRead();
  void onFrame(QByteArrayView frame);
  void onMessage(const XmlNode& message);
  QString answerLogon(const QString& mode);
  void answerRequests(const XmlNode& message, const QString& reference);
  void send(const char* type, const QString& reference, const QString& body);

  PracticeMarket& market_;
  std::unique_ptr<QSslSocket> socket_;
  RecordStream<TransportFraming> incoming_;
  bool isCut_ = false;
  QString id_;
  User* user_ = nullptr;
  std::vector<Account*> accounts_;
};
