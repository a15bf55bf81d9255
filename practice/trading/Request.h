// One request of a client, as the functions see that answer it.
//
//   QString listBanks(Request& request) { return request.rows(banks); }
//
// A function returns the reply's element. Adding a request is writing its function and a row for it in the table of
// its file in `practice/requests/`.
#pragma once

#include <QDate>
#include <QString>
#include <QStringList>

#include <span>

#include "core/XmlElement.h"
#include "core/XmlNode.h"

struct Account;
class PracticeMarket;
class TradingSession;

struct Request;

struct RequestRow {
  enum Needs { Nothing, Logon };

  const char* name;
  QString (*answer)(Request&);
  Needs needs = Logon;
  const char* table = nullptr;  // of `practice/data/`, for answers that are made from one
};

// The row for a request, from all tables of `practice/requests/`. Null for an unknown request.
const RequestRow* findRequest(const QString& name);

struct Request {
  PracticeMarket& market;
  TradingSession& session;
  XmlNode element;
  const RequestRow* row = nullptr;

  QString name() const { return element.name(); }
  QString text(const char* attribute) const { return element.attr(attribute); }
  double number(const char* attribute) const { return element.attr(attribute).toDouble(); }
  QDate date(const char* attribute) const { return QDate::fromString(element.attr(attribute), u"yyyyMMdd"); }
  bool isYes(const char* attribute) const { return element.attr(attribute) == u"Y"; }
  // The one that its AccountID and AccountType name. Null unless the session has logged on to it.
  Account* account() const;

  // <ANSWER API="…", for more attributes to follow.
  XmlElement answer() const { return XmlElement("ANSWER").attr("API", name()); }
  // <ANSWERS API="…">, with ROW elements inside.
  QString rows(const QStringList& rows) const;
  // <ERRORS API="…">, with one ROW: the number that the client has a text for, and a description.
  QString refused(const char* errNo, const QString& description = {}) const;
};
