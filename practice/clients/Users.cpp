#include "practice/clients/Users.h"

#include <QCryptographicHash>
#include <QJsonArray>
#include <QUuid>

#include <algorithm>

#include "practice/reference/DataTable.h"

namespace {

constexpr size_t RememberedPins = 3;

User::Pin pinState(const QString& word) {
  if (word == u"change") return User::Pin::MustChange;
  if (word == u"remind") return User::Pin::Remind;
  if (word == u"first") return User::Pin::FirstTime;
  return User::Pin::Fine;
}

template <class Match>
User* findUser(std::vector<User>& users, Match match) {
  const auto at = std::find_if(users.begin(), users.end(), match);
  return at == users.end() ? nullptr : &*at;
}

}  // namespace

QByteArray pinDigest(const QString& pin) {
  return QCryptographicHash::hash(pin.toUtf8(), QCryptographicHash::Sha256).toHex();
}

const Computer* User::computer(const QString& registrationId) const {
  for (const Computer& computer : computers) {
    if (computer.registrationId == registrationId) return &computer;
  }
  return nullptr;
}

const Computer& User::addComputer(const QString& deviceId, const QByteArray& publicKey) {
  std::erase_if(computers, [&](const Computer& old) { return old.deviceId == deviceId; });
  return computers.emplace_back(Computer{deviceId, QUuid::createUuid().toString(QUuid::Id128).toUpper(), publicKey});
}

bool User::changePin(const QByteArray& digest) {
  if (digest == pinDigest || std::find(oldPins.begin(), oldPins.end(), digest) != oldPins.end()) return false;
  oldPins.push_back(pinDigest);
  if (oldPins.size() > RememberedPins) oldPins.erase(oldPins.begin());
  pinDigest = digest;
  pin = Pin::Fine;
  return true;
}

Users::Users() {
  for (const DataRow& row : DataTable::get("users").rows()) {
    User user;
    user.logonId = row.text("LogonID");
    user.clientCode = row.text("ClientCode");
    user.idNo = row.text("IDNo");
    user.mobile = row.text("MobileCountryCode") + row.text("MobileNo");
    user.pinDigest = pinDigest(row.text("PIN"));
    user.pin = pinState(row.text("PINState"));
    users_.push_back(std::move(user));
  }
}

User* Users::findByLogonId(const QString& logonId) {
  return findUser(users_, [&](const User& user) { return user.logonId.compare(logonId, Qt::CaseInsensitive) == 0; });
}

User* Users::findByClientCode(const QString& clientCode) {
  return findUser(users_, [&](const User& user) { return user.clientCode == clientCode; });
}

QJsonObject Users::save() const {
  QJsonObject all;
  for (const User& user : users_) {
    QJsonArray oldPins, computers, visits;
    for (const Visit& visit : user.visits) visits.append(QJsonArray{visit.time, visit.action, visit.address});
    for (const QByteArray& old : user.oldPins) oldPins.append(QString::fromLatin1(old));
    for (const Computer& computer : user.computers) {
      computers.append(QJsonObject{{"device", computer.deviceId},
                                   {"registration", computer.registrationId},
                                   {"key", QString::fromLatin1(computer.publicKey)}});
    }
    all.insert(user.clientCode, QJsonObject{{"logonId", user.logonId},
                                            {"pin", QString::fromLatin1(user.pinDigest)},
                                            {"pinState", int(user.pin)},
                                            {"oldPins", oldPins},
                                            {"computers", computers},
                                            {"visits", visits},
                                            {"lastVerified", user.lastVerified}});
  }
  return all;
}

void Users::load(const QJsonObject& saved) {
  for (User& user : users_) {
    const QJsonObject state = saved.value(user.clientCode).toObject();
    if (state.isEmpty()) continue;
    user.logonId = state["logonId"].toString(user.logonId);
    user.pinDigest = state["pin"].toString().toLatin1();
    user.pin = User::Pin(state["pinState"].toInt());
    user.lastVerified = state["lastVerified"].toString();
    user.oldPins.clear();
    for (const QJsonValue& old : state["oldPins"].toArray()) user.oldPins.push_back(old.toString().toLatin1());
    user.visits.clear();
    for (const QJsonValue& value : state["visits"].toArray()) {
      const QJsonArray visit = value.toArray();
      user.visits.push_back({visit[0].toString(), visit[1].toString(), visit[2].toString()});
    }
    user.computers.clear();
    for (const QJsonValue& value : state["computers"].toArray()) {
      const QJsonObject computer = value.toObject();
      user.computers.push_back(
          {computer["device"].toString(), computer["registration"].toString(), computer["key"].toString().toLatin1()});
    }
  }
}
