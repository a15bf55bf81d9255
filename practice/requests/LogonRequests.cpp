// The logon: registering a computer, checking the PIN, changing it, and choosing the accounts.
#include <QUuid>

#include <algorithm>

#include "core/Crypto.h"
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

constexpr const char* kSmsCode = "123456";
constexpr const char* kWrongPin = "5";
constexpr const char* kNoRegistration = "8";
constexpr int kShortestLogonId = 6;
constexpr size_t kRememberedVisits = 100;

// Returns the public half of a new key. The private one stays with the session.
QString handOutKey(Request& request) {
  const RsaKeyPair key = request.market.oneTimeKeys.take();
  request.session.oneTimeKey = Base64Decode(key.privateKey);
  return QString::fromLatin1(key.publicKey);
}

// Decrypts the PIN's digest. Empty when it was sealed with another key.
QByteArray unseal(const Request& request, const char* attribute) {
  return RsaDecryptBase64(request.session.oneTimeKey, request.text(attribute).toLatin1());
}

void remember(Request& request, User& user, const char* action) {
  user.visits.push_back({request.market.calendar.nowText(), QLatin1StringView(action), request.session.address()});
  if (user.visits.size() > kRememberedVisits) user.visits.erase(user.visits.begin());
  request.market.changed();
}

// The answer to a correct PIN. A user who must change it can do nothing else before.
const char* pinResult(User::Pin pin) {
  switch (pin) {
    case User::Pin::MustChange:
      return "2";
    case User::Pin::Remind:
      return "3";
    case User::Pin::FirstTime:
      return "4";
    case User::Pin::Fine:
      break;
  }
  return "1";
}

void letIn(Request& request, User& user, XmlElement& answer) {
  const bool mustChange = user.pin == User::Pin::MustChange || user.pin == User::Pin::FirstTime;
  answer.attr("Result", pinResult(user.pin))
      .attr("OneTimeKey", mustChange ? handOutKey(request) : QString())
      .attr("ClientCode", user.clientCode)
      .attr("LogonID", user.logonId)
      .attr("PINLastVerifyDateTime", user.lastVerified);
  user.lastVerified = request.market.calendar.nowText();
  request.session.pendingUser = &user;
  if (!mustChange) request.market.logOn(request.session, user);
  remember(request, user, "SUCCESS");
}

QString refusePin(Request& request, User* user, const char* result) {
  if (user) remember(request, *user, "FAILURE");
  return request.answer().attr("Result", result).text();
}

// Registering a computer

QString requestRegistration(Request& request) {
  return request.answer().attr("OneTimeKey", handOutKey(request)).text();
}

QString registerComputer(Request& request) {
  User* user = request.market.users.findByLogonId(request.text("LogonID"));
  const bool isRight = user && user->idNo == request.text("IDNo") &&
                       user->mobile == request.text("MobileCountryCode") + request.text("MobileNo") &&
                       user->pinDigest == unseal(request, "PIN");
  request.session.pendingUser = isRight ? user : nullptr;
  return request.answer().attr("Result", isRight ? "1" : "0").text();
}

QString verifyRegistration(Request& request) {
  User* user = request.session.pendingUser;
  if (!user || request.text("SMSCode") != QLatin1StringView(kSmsCode)) {
    return request.answer().attr("Result", "0").text();
  }
  const Computer& computer = user->addComputer(request.text("UUID"), Base64Decode(request.text("ClientKey")));
  XmlElement answer = request.answer().attr("RegistrationID", computer.registrationId);
  letIn(request, *user, answer);
  return answer.text();
}

// Logging on

QString requestSsoVerify(Request& request) {
  User* user = request.market.users.findByClientCode(request.text("ClientCode"));
  const Computer* computer = user ? user->computer(request.text("RegistrationID")) : nullptr;
  QByteArray sealed;
  if (computer && computer->deviceId == request.text("UUID")) {
    request.session.challenge = QUuid::createUuid().toByteArray(QUuid::Id128);
    sealed = RsaEncryptBase64(computer->publicKey, request.session.challenge);
  } else {
    request.session.challenge.clear();
  }
  return request.answer().attr("OneTimeKey", handOutKey(request)).attr("Challenge", QString::fromLatin1(sealed)).text();
}

QString verifySsoPin(Request& request) {
  const QByteArray challenge = std::exchange(request.session.challenge, {});
  User* user = request.market.users.findByClientCode(request.text("ClientCode"));
  if (const QString result = request.market.faults.pinResult; !result.isEmpty()) {
    return request.answer().attr("Result", result).text();
  }
  if (!user || challenge.isEmpty() || request.text("Response").toLatin1() != challenge) {
    return refusePin(request, user, kNoRegistration);
  }
  if (unseal(request, "PIN") != user->pinDigest) return refusePin(request, user, kWrongPin);
  XmlElement answer = request.answer();
  letIn(request, *user, answer);
  return answer.text();
}

QString requestVerify(Request& request) { return request.answer().attr("OneTimeKey", handOutKey(request)).text(); }

QString verifyPin(Request& request) {
  User* user = request.market.users.findByLogonId(request.text("LogonID"));
  if (!user || unseal(request, "PIN") != user->pinDigest) return refusePin(request, user, kWrongPin);
  XmlElement answer = request.answer();
  letIn(request, *user, answer);
  return answer.text();
}

// Changing the PIN and the logon ID

QString requestChangePin(Request& request) {
  const bool isRight = request.session.user()->computer(request.text("RegistrationID"));
  return request.answer().attr("Result", isRight ? "1" : "0").attr("OneTimeKey", handOutKey(request)).text();
}

QString changePin(Request& request) {
  User& user = *request.session.user();
  const QByteArray fresh = unseal(request, "PIN");
  const char* result = "1";
  if (fresh.isEmpty()) {
    result = "9";
  } else if (unseal(request, "Old_PIN") != user.pinDigest) {
    result = "7";
  } else if (!user.changePin(fresh)) {
    result = "8";
  } else {
    remember(request, user, "CHANGEPIN");
  }
  return request.answer().attr("Result", result).text();
}

QString forceChangePin(Request& request) {
  User* user = request.session.pendingUser;
  const QByteArray fresh = unseal(request, "PIN");
  if (!user || fresh.isEmpty()) return request.answer().attr("Result", "9").text();
  if (!user->changePin(fresh)) return request.answer().attr("Result", "8").text();
  remember(request, *user, "CHANGEPIN");
  return request.answer().attr("Result", "1").text();
}

// Empty when the user may take this name.
const char* refuseLogonId(Users& users, const User& user, const QString& logonId) {
  if (logonId.trimmed().size() < kShortestLogonId) return "50963";
  if (std::any_of(logonId.begin(), logonId.end(),
                  [](QChar c) { return c <= u' ' || c > u'~' || u"<>&'/\\\""_s.contains(c); })) {
    return "50962";
  }
  if (std::all_of(logonId.begin(), logonId.end(), [](QChar c) { return c.isDigit(); })) return "50965";
  const User* holder = users.findByLogonId(logonId);
  return holder && holder != &user ? "50936" : "";
}

QString setFirstPin(Request& request) {
  User* user = request.session.pendingUser;
  const QByteArray fresh = unseal(request, "PIN");
  const auto refused = [&](const char* code) {
    return request.answer().attr("Result", "0").attr("ErrorCode", code).text();
  };
  if (!user || fresh.isEmpty()) return refused("50575");
  const QString logonId = request.text("NewLogonID").trimmed();
  if (const char* code = refuseLogonId(request.market.users, *user, logonId); *code) return refused(code);
  if (!user->changePin(fresh)) return refused("50021");
  user->logonId = logonId;
  remember(request, *user, "CHANGEPIN");
  return request.answer().attr("Result", "1").attr("ErrorCode", "").text();
}

QString changeLogonId(Request& request) {
  User& user = *request.session.user();
  const QString logonId = request.text("NewLogonID");
  const char* code = refuseLogonId(request.market.users, user, logonId);
  if (!*code) {
    user.logonId = logonId;
    request.market.changed();
  }
  return request.answer().attr("Result", *code ? "0" : "1").attr("ErrorCode", code).text();
}

QString postponeReminder(Request& request) {
  request.session.user()->pin = User::Pin::Fine;
  request.market.changed();
  return request.answer().text();
}

// Choosing the accounts

QString listEAccounts(Request& request) {
  const User& user = *request.session.user();
  QStringList rows;
  for (const Account* account : request.market.accounts.ofClient(user.clientCode)) {
    const QString none;
    rows.append(XmlElement("ROW")
                    .attr("ClientCode", user.clientCode)
                    .attr("HAccountID", account->isGlobal ? none : account->id)
                    .attr("HAccountType", account->isGlobal ? none : account->type)
                    .attr("GAccountID", account->isGlobal ? account->id : none)
                    .attr("GAccountType", account->isGlobal ? account->type : none)
                    .attr("AccountID", account->id)
                    .attr("AccountType", account->type)
                    .attr("IsGlobal", account->isGlobal ? "Y" : "N")
                    .attr("SIPCType", "")
                    .text());
  }
  return request.rows(rows);
}

QString logonEAccounts(Request& request) {
  const QString clientCode = request.session.user()->clientCode;
  std::vector<Account*> chosen;
  for (const char* zone : {"H", "G"}) {
    const QString id = request.text((QByteArray(zone) + "AccountID").constData());
    const QString type = request.text((QByteArray(zone) + "AccountType").constData());
    if (id.isEmpty()) continue;
    Account* account = request.market.accounts.find(id, type);
    if (!account || account->clientCode != clientCode) {
      return request.answer().attr("Result", "0").attr("FailCode", "50101").text();
    }
    chosen.push_back(account);
  }
  if (chosen.empty()) return request.answer().attr("Result", "0").attr("FailCode", "50101").text();
  request.session.setAccounts(chosen);
  return request.answer()
      .attr("Result", "1")
      .attr("FailCode", "")
      .attr("LogonAccountID", chosen.front()->id)
      .attr("HAccountID", request.text("HAccountID"))
      .attr("HAccountType", request.text("HAccountType"))
      .attr("GAccountID", request.text("GAccountID"))
      .attr("GAccountType", request.text("GAccountType"))
      .attr("ClientCode", clientCode)
      .text();
}

QString registerPushes(Request& request) {
  const QString target = request.text("TargetCode");
  if (request.session.owns(target)) {
    request.session.registrations.insert({target, request.text("RegisterType").toInt()});
  }
  return request.answer().text();
}

QString unregisterPushes(Request& request) {
  request.session.registrations.erase({request.text("TargetCode"), request.text("RegisterType").toInt()});
  return request.answer().text();
}

QString listVisits(Request& request) {
  const std::vector<Visit>& visits = request.session.user()->visits;
  const size_t wanted = size_t(std::max(0, request.text("NumOfRec").toInt()));
  QStringList rows;
  for (size_t i = visits.size() - std::min(wanted, visits.size()); i < visits.size(); ++i) {
    rows.append(XmlElement("ROW")
                    .attr("SeqNo", int(i + 1))
                    .attr("Action", visits[i].action)
                    .attr("IPAddress", visits[i].address)
                    .attr("DateTime", visits[i].time)
                    .text());
  }
  return request.rows(rows);
}

QString acknowledge(Request& request) { return request.answer().text(); }

constexpr RequestRow kLogonRows[] = {
    {"SSO_REQUEST_REGISTRATION", requestRegistration, RequestRow::Nothing},
    {"SSO_REGISTRATION", registerComputer, RequestRow::Nothing},
    {"SSO_REGISTRATION_VERIFY", verifyRegistration, RequestRow::Nothing},
    {"SSO_REQUEST_VERIFY", requestSsoVerify, RequestRow::Nothing},
    {"SSO_PIN_VERIFY", verifySsoPin, RequestRow::Nothing},
    {"ESERVICE_REQUESTVERIFY", requestVerify, RequestRow::Nothing},
    {"ESERVICE_PINVERIFY", verifyPin, RequestRow::Nothing},
    {"SSO_REQUEST_CHANGE_PIN", requestChangePin},
    {"SSO_CHANGE_PIN", changePin},
    {"SSO_FORCE_CHANGE_PIN", forceChangePin, RequestRow::Nothing},
    {"SSO_FIRSTTIME_PIN", setFirstPin, RequestRow::Nothing},
    {"SSO_CHANGE_LOGONID", changeLogonId},
    {"SSO_NEXTNOTIFY_CHANGEPIN", postponeReminder},
    {"E_ACCOUNT_LIST", listEAccounts},
    {"E_ACCOUNT_LIST_ALL", listEAccounts},
    {"E_ACCOUNT_LOGON_TUPLE", logonEAccounts},
    {"E_ACCOUNT_SWITCH_LOGON_TUPLE", logonEAccounts},
    {"PUSH_REGISTER", registerPushes},
    {"PUSH_UNREGISTER", unregisterPushes, RequestRow::Nothing},
    {"ESERVICE_ACTIVITIES", listVisits},
    {"HEARTBEAT", acknowledge, RequestRow::Nothing},
};

}  // namespace

std::span<const RequestRow> logonRequests() { return kLogonRows; }
