#include "net/feed/CMDFConnector.h"

#include <algorithm>

#include "core/AppMessages.h"
#include "core/Computer.h"
#include "core/Numbers.h"
#include "core/XmlElement.h"

namespace {

constexpr struct {
  const char* name;
  char code;
} Sources[] = {{"OMDC", 'A'},  {"OMDCC", 'B'}, {"TAVRO", 'E'}, {"CORVAN", 'F'},
               {"NORLA", 'P'}, {"DRAV", 'Q'},  {"NLS", 'N'}};

FeedLogon logon(const MarketDataSettings& settings) {
  FeedLogon logon;
  const QString id = CreateGuidText();
  if (settings.publicLogon) logon.cipher = FeedCipher::fromUuid(id, settings.keyOrder);
  XmlElement request(logon.cipher.isActive() ? "DFPUBLICLOGON" : "DFLOGON");
  request.attr("Type", "0").attr("UUID", id).attr("OMDC", "Y");
  if (settings.OMDCC) request.attr("OMDCC", "Y");
  if (settings.TAVRO) request.attr("TAVRO", "Y");
  if (settings.NORLA) request.attr("NORLA", "Y");
  if (settings.DRAV) request.attr("DRAV", "Y");
  if (settings.NLS) request.attr("NLS", "Y");
  logon.request = request.text();
  logon.session = CreateGuidText().remove(u'-').left(16);
  return logon;
}

QString codeRequest(const char* name, const QString& code, char category, const QString& source) {
  return XmlElement(name).attr("Code", code).attr("Type", QString(QLatin1Char(category))).attr("Exg", source).text();
}

}  // namespace

char GetFeedSourceCode(const QString& source) {
  const auto found = std::find_if(std::begin(Sources), std::end(Sources),
                                  [&](const auto& known) { return source == QLatin1String(known.name); });
  return found == std::end(Sources) ? '0' : found->code;
}

QString NormalizeFeedCode(const QString& code) {
  const int number = leadingInt(code);
  return number == 0 ? code : QString::number(number);
}

CMDFConnector::CMDFConnector(MarketDataSettings settings)
    : servers_(settings.servers),
      link_(targetId(),
            {.servers = settings.servers, .logon = [settings] { return logon(settings); }, .mayBeEncrypted = true}) {}

CMDFSourceSubscribers& CMDFConnector::subscribersOf(const QString& source) {
  const char code = GetFeedSourceCode(source);
  return sources_.try_emplace(code, code).first->second;
}

CMDFSourceSubscribers* CMDFConnector::FindSource(char code) {
  const auto found = sources_.find(code);
  return found == sources_.end() ? nullptr : &found->second;
}

void CMDFConnector::RegisterWindow(const QString& source, char category, platform::TargetId window) {
  if (!window) return;
  subscribersOf(source).AddWindow(category, window);
  platform::post(window, WM_APP_FEED_DATA, state_);
}

void CMDFConnector::Subscribe(const QString& code, const QString& source, char category) {
  const QString normal = NormalizeFeedCode(code);
  subscribersOf(source).AddCodeRef(normal);
  link_.SendText(codeRequest("DFREGISTER", normal, category, source));
}

void CMDFConnector::Unsubscribe(const QString& source, const QString& code, char category) {
  CMDFSourceSubscribers* subscribers = FindSource(GetFeedSourceCode(source));
  const QString normal = NormalizeFeedCode(code);
  if (!subscribers || subscribers->ReleaseCodeRef(normal) > 0) return;
  link_.SendText(codeRequest("DFUNREGISTER", normal, category, source));
}

qintptr CMDFConnector::onMessage(platform::Message& message) {
  switch (message.id) {
    case FeedLink::Connecting:
      currentServer_ = *message.payload.get<QString>();
      break;
    case FeedLink::Connected:
    case FeedLink::Speaking:
    case FeedLink::Lost:
      setState(FeedLink::Event(message.id));
      break;
    case FeedLink::Quiet:
      askForKnownCode();
      break;
    case FeedLink::Records:
      OnQueuedRecord(message.payload.take<FeedBatch>());
      link_.takeNext();
      break;
  }
  return 0;
}

void CMDFConnector::OnQueuedRecord(const std::shared_ptr<const FeedBatch>& batch) {
  for (auto& [code, subscribers] : sources_) subscribers.Dispatch(batch);
}

void CMDFConnector::askForKnownCode() {
  for (const auto& source : Sources) {
    const CMDFSourceSubscribers* subscribers = FindSource(source.code);
    const auto known = subscribers ? subscribers->FindKnown() : std::nullopt;
    if (!known) continue;
    const auto& [code, category] = *known;
    link_.askAgain(codeRequest("DFREGISTER", code, category, source.name));
    if (!subscribers->wants(code)) link_.SendText(codeRequest("DFUNREGISTER", code, category, source.name));
    return;
  }
}

void CMDFConnector::setState(FeedLink::Event state) {
  state_ = state;
  for (auto& [code, subscribers] : sources_) {
    // On `Connected` each window subscribes all its codes again, also those of a time without connection: so the counts
    // begin at 0.
    if (state != FeedLink::Speaking) subscribers.ClearCodes();
    subscribers.PostToWindows(state);
  }
}
