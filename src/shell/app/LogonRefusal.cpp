#include "shell/app/LogonRefusal.h"

#include "core/XmlNode.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"

namespace {

constexpr QStringView unknownComputer = u"8";

bool isAboutPin(const XmlNode& answer) {
  const QString request = answer.attr("API");
  return answer.is("ANSWER") && (request == u"SSO_PIN_VERIFY" || request == u"ESERVICE_PINVERIFY");
}

}  // namespace

LogonRefusal LogonRefusal::read(const QString& code, const XmlNode& answer) {
  const CHalvexClientApp& app = theApp();
  if (code == unknownComputer && answer.attr("API").startsWith(u"SSO_"))
    return {Explained, textOf(Text::InvalidRegistration)};
  for (const QString& sentence : {app.GetErrorText(code), serverErrorText(answer)})
    if (!sentence.isEmpty()) return {Explained, sentence};
  if (isAboutPin(answer)) return {WrongPin, textOf(Text::WrongPin)};
  return {Unexplained, textOf(Text::LoginFailure)};
}
