#include "account/information/AccountFacts.h"

#include "core/XmlElement.h"

namespace {

struct ContactKind {
  const char* contactType;
  const char* phoneType;  // null: any
  QString ContactDetails::*field;
  QString CAccountContact::*source = &CAccountContact::Details;
};

constexpr ContactKind kContactKinds[] = {
    {"M", nullptr, &ContactDetails::address},
    {"F", nullptr, &ContactDetails::fax},
    {"F", nullptr, &ContactDetails::person, &CAccountContact::Attention},
    {"E", nullptr, &ContactDetails::email},
    {"P", "H", &ContactDetails::home},
    {"P", "M", &ContactDetails::mobile},
    {"P", "O", &ContactDetails::business},
};

}  // namespace

ContactDetails::ContactDetails(const std::vector<const CAccountContact*>& contacts) {
  for (const CAccountContact* contact : contacts) {
    for (const ContactKind& kind : kContactKinds) {
      const bool isOfKind = contact->ContactType == QLatin1StringView(kind.contactType) &&
                            (!kind.phoneType || contact->PhoneType == QLatin1StringView(kind.phoneType));
      if (isOfKind && ((this->*kind.field).isEmpty() || contact->DefaultFlag))
        this->*kind.field = contact->*kind.source;
    }
  }
}

QString maskedBankAccount(const QString& number) {
  return number.size() <= 6 ? number : number.left(7) + QStringLiteral("*****") + number.mid(12);
}

QString BuildNorlaEasyTokenRequest(const QString& clientCode) {
  return XmlElement("NORLASERVICE_GETNORLAEASYTOKEN")
      .attr("ClientCode", clientCode)
      .attr("IPAddress", "")
      .attr("Caller", "EASY")
      .text();
}
