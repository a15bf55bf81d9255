// Who may log on: the people of `data/users.tsv`, with what has changed about them since.
#pragma once

#include <QByteArray>
#include <QJsonObject>
#include <QString>

#include <vector>

// A computer that a user has registered. It proves itself with its private key.
struct Computer {
  QString deviceId;
  QString registrationId;
  QByteArray publicKey;  // PEM
};

// A line of the logon history.
struct Visit {
  QString time;  // fourteen digits
  QString action;
  QString address;
};

struct User {
  enum class Pin { Fine, MustChange, Remind, FirstTime };

  QString logonId;
  QString clientCode;
  QString idNo;
  QString mobile;        // country code and number
  QByteArray pinDigest;  // SHA-256, in lower-case hexadecimal digits: what clients send, sealed
  Pin pin = Pin::Fine;
  std::vector<QByteArray> oldPins;
  std::vector<Computer> computers;
  std::vector<Visit> visits;  // the last comes last
  QString lastVerified;       // fourteen digits; empty: never

  const Computer* computer(const QString& registrationId) const;
  // Replaces an earlier registration of the same computer.
  const Computer& addComputer(const QString& deviceId, const QByteArray& publicKey);
  // False when this PIN was one of the last three.
  bool changePin(const QByteArray& digest);
};

class Users {
 public:
  Users();

  // Ignores upper and lower case. Null when there is no such user.
  User* findByLogonId(const QString& logonId);
  User* findByClientCode(const QString& clientCode);

  QJsonObject save() const;
  void load(const QJsonObject& saved);

 private:
  std::vector<User> users_;
};

// As a client digests a PIN before it seals it.
QByteArray pinDigest(const QString& pin);
