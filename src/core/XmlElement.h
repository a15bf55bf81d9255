// The one writer of requests: a name and attributes in order, each value escaped once.
//
//   XmlElement("ORDERS_LISTBYACCOUNTID").attr("AccountID", id).attr("Zone", zone).text()
//   <ORDERS_LISTBYACCOUNTID AccountID="0012" Zone="ZoneA" />
#pragma once

#include <QString>

class XmlElement {
 public:
  explicit XmlElement(QLatin1String name);
  explicit XmlElement(const char* name) : XmlElement(QLatin1String(name)) {}

  XmlElement& attr(const char* name, const QString& value);
  XmlElement& attr(const char* name, const char* value) { return attr(name, QString::fromUtf8(value)); }
  XmlElement& attr(const char* name, qint64 value) { return attr(name, QString::number(value)); }
  XmlElement& attr(const char* name, int value) { return attr(name, QString::number(value)); }
  // A price has four decimals and a quantity none, whatever the user's language.
  XmlElement& price(const char* name, double value);
  XmlElement& quantity(const char* name, double value);
  // A value that its author has escaped already.
  XmlElement& escaped(const char* name, const QString& value);

  QString text() const;

  static QString escape(const QString& value);

 private:
  QString open_;
};

// A yes or a no, as requests carry it.
constexpr const char* wireFlag(bool value) { return value ? "Y" : "N"; }
