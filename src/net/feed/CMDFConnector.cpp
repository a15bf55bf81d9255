#include "net/feed/CMDFConnector.h"

#include <QUuid>

#include <algorithm>

#include "core/AppMessages.h"
#include "core/Numbers.h"
#include "core/XmlElement.h"

namespace {

constexpr struct {
  const char* name;
  char code;
} Sources[] = {{"OMDC", 'A'},  {"OMDCC", 'B'}, {"TAVRO", 'E'}, {"CORVAN", 'F'},
               {"NORLA", 'P'}, {"DRAV", 'Q'},  {"NLS", 'N'}};

QString uuid() { return QUuid::createUuid().toString(QUuid::WithoutBraces); }

FeedLogon logon(const MarketDataSettings& settings) {
  FeedLogon logon;
  const QString id = uuid();
  if (settings.publicLogon) logon.cipher = FeedCipher::fromUuid(id);
  XmlElement request(logon.cipher.isActive() ? "DFPUBLICLOGON" : "DFLOGON");
  request.attr("Type", "0").attr("UUID", id).attr("OMDC", "Y");
  if (settings.OMDCC) request.attr("OMDCC", "Y");
  if (settings.TAVRO) request.attr("TAVRO", "Y");
  if (settings.NORLA) request.attr("NORLA", "Y");
  if (settings.DRAV) request.attr("DRAV", "Y");
  if (settings.NLS) request.attr("NLS", "Y");
  logon.request = request.text();
  logon.session = uuid().remove(u'-').left(16);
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
      link_(targetId(), {.servers = settings.servers, .logon = [settings] { return logon(settings); }}) {}

void CMDFConnector::RegisterWindow(const QString& source, char category, platform::TargetId window) {
  if (!window) return;
  std::vector<Window>& windows = sources_[GetFeedSourceCode(source)].windows;
  auto found = std::find_if(windows.begin(), windows.end(), [&](const Window& w) { return w.target == window; });
  if (found == windows.end()) found = windows.insert(found, {window, {}});
  if (!found->categories.contains(category)) found->categories += category;
  platform::post(window, WM_APP_FEED_DATA, state());
}

void CMDFConnector::RemoveWindow(const QString& source, char category, platform::TargetId window) {
  std::erase_if(sources_[GetFeedSourceCode(source)].windows, [&](Window& w) {
    if (w.target == window) w.categories.replace(QByteArray(1, category), "");
    return w.categories.isEmpty();
  });
}

void CMDFConnector::Subscribe(const QString& code, const QString& source, char category) {
  const QString normal = NormalizeFeedCode(code);
  ++sources_[GetFeedSourceCode(source)].subscriptions[QLatin1Char(category) + normal];
  link_.send(codeRequest("DFREGISTER", normal, category, source));
}

void CMDFConnector::Unsubscribe(const QString& source, const QString& code, char category) {
  const auto found = sources_.find(GetFeedSourceCode(source));
  if (found == sources_.end()) return;
  const QString normal = NormalizeFeedCode(code);
  QHash<QString, int>& subscriptions = found->second.subscriptions;
  const auto subscription = subscriptions.find(QLatin1Char(category) + normal);
  if (subscription != subscriptions.end() && --*subscription > 0) return;
  if (subscription != subscriptions.end()) subscriptions.erase(subscription);
  link_.send(codeRequest("DFUNREGISTER", normal, category, source));
}

qintptr CMDFConnector::onMessage(platform::Message& message) {
  switch (message.id) {
    case FeedLink::Connected:
      currentServer_ = *message.payload.get<QString>();
      connected_ = true;
      tellState();
      break;
    case FeedLink::Lost:
      connected_ = false;
      // Each window subscribes its codes again when it hears that the feed is back.
      for (auto& [code, source] : sources_) source.subscriptions.clear();
      tellState();
      break;
    case FeedLink::Records:
      dispatch(message.payload.take<FeedBatch>());
      link_.takeNext();
      break;
  }
  return 0;
}

void CMDFConnector::dispatch(const std::shared_ptr<const FeedBatch>& batch) {
  for (auto& [code, source] : sources_) {
    const FeedRecords records(batch, code);
    if (!records.isEmpty()) post(source, FeedLink::Records, &records);
  }
}

void CMDFConnector::tellState() {
  for (auto& [code, source] : sources_) post(source, state());
}

void CMDFConnector::post(Source& source, int what, const FeedRecords* records) {
  // Who has gone without a word is forgotten.
  std::erase_if(source.windows, [&](const Window& window) {
    platform::Payload payload;
    if (records) payload = std::make_unique<FeedRecords>(*records);
    return !platform::post(window.target, WM_APP_FEED_DATA, what, 0, std::move(payload));
  });
}
