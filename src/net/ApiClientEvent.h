// What the trading link tells the application.
#pragma once

#include <QSslCertificate>
#include <QString>

#include <functional>
#include <memory>
#include <optional>

#include "net/CApiReplyData.h"
#include "net/LinkFailure.h"

// What the server says of a user whose PIN it has accepted; the logon record takes it over.
struct VerifiedLogon {
  QString LogonID;
  QString ClientCode;
  QString OneTimeKey;      // encrypts the new PIN where one is due
  QString pinState = "0";  // "2" first PIN, "3" forced change, "4" reminder
  bool pinReminder = false;
  QString PINLastVerifyDateTime;  // fourteen digits; empty: the time known so far stays
};

struct ApiClientEvent {
  enum Kind {
    LogonReply = 1,     // first: 1 accepted, 0 refused, 50017 no demonstration server; second: 1 while registering
    LogoffReply = 4,    // first: 1 accepted
    Reply = 6,          // data
    Connection = 7,     // first: 2 secure (certificate), 0 down (failure; second: 1 lost, 0 never made)
    Push = 9,           // data
    SsoLogon = 12,      // first: 1 accepted (logon), 0 refused (second: the server's code; data: its answer)
    ClassicLogon = 13,  // the same
  };
  explicit ApiClientEvent(Kind k, int a = 0, int b = 0) : kind(k), first(a), second(b) {}

  Kind kind;
  int first;
  int second;
  std::unique_ptr<CApiReplyData> data;
  std::optional<VerifiedLogon> logon;
  LinkFailure failure = LinkFailure::None;
  QSslCertificate certificate;
};

// Called on the link's own threads, so it only posts messages. After the application has ended the link, never again.
using ApiClientCallback = std::function<void(ApiClientEvent)>;
