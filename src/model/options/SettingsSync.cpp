#include "model/options/SettingsSync.h"

#include <QDebug>

#include "model/ModelHost.h"
#include "model/options/GeneralSettings.h"
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"
#include "net/CQuorvinAPIClient.h"

namespace {

// Splits the changes into messages that are short enough to be sent.
QList<QList<SettingChange>> inMessages(const QList<SettingChange>& changes) {
  QList<QList<SettingChange>> messages;
  qsizetype room = 0;
  for (const SettingChange& change : changes) {
    const qsizetype length = BuildAccountSettingsUpdateRequest({change}).toUtf8().size();
    if (length > room) {
      messages << QList<SettingChange>();
      room = CQuorvinAPIClient::SafeRequestLength;
    }
    messages.last() << change;
    room -= length;
  }
  return messages;
}

bool isSameSetting(const SettingChange& a, const SettingChange& b) {
  return a.accountId == b.accountId && a.name == b.name;
}

}  // namespace

void SettingsSync::request() {
  loaded_ = false;
  // Changes with a first answer are stored on the server: the settings requested here contain them.
  std::erase_if(unanswered_, [](const auto& sent) { return sent.second.answers > 0; });
  for (const auto& [tag, sent] : unanswered_) SendRequestWithContext(sent.request, tag);
  model_.Ask(BuildGeneralSettingsListRequest(usedGeneralSettings()));
  SendRequest(BuildAccountSettingsSearchRequest(ModelHost::current().GetUserID()));
}

void SettingsSync::SetPendingSetting(const QString& name, const QString& value) {
  const SettingChange change = store(name, value);
  m_mapPendingSettings[{change.accountId, name}] = value;
}

void SettingsSync::FlushSettings(std::function<void(bool)> done) {
  // Changes wait until the user's settings have come: what windows report before that is not the user's choice.
  if (!loaded_) {
    if (done) done(m_mapPendingSettings.empty());
    return;
  }
  // Puts the kept changes into the settings again: loading a layout may have brought back older values.
  storePending();
  model_.accounts.SnapshotLayoutSettings();
  QList<SettingChange> changes;
  // Changes of other accounts wait until the user logs on to those again: the server takes only the session's.
  const QString user = ModelHost::current().GetUserID();
  for (const auto& [key, value] : m_mapPendingSettings)
    if (key.first == user) changes << SettingChange{user, key.second, value};
  std::erase_if(m_mapPendingSettings, [&](const auto& change) { return change.first.first == user; });
  if (!changes.isEmpty()) return post(changes, std::move(done));
  if (done) done(true);
}

void SettingsSync::send(const QList<std::pair<QString, QString>>& changes, TakeBack takeBack) {
  QList<SettingChange> stored;
  for (const auto& [name, value] : changes) {
    stored << store(name, value);
    m_mapPendingSettings.erase({stored.last().accountId, name});
  }
  // An empty save is sent too, but has no answer to wait for.
  if (changes.isEmpty())
    SendRequest(QString());
  else
    post(stored, {}, std::move(takeBack));
}

void SettingsSync::send(const QString& request, TakeBack takeBack) { post({request, {}, {}, std::move(takeBack)}); }

void SettingsSync::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"ACCOUNTSETTINGS_LISTSEARCH") return onSettings(reply);
  if (reply.callerTag) finish(int(reply.callerTag), reply);
}

void SettingsSync::onSettings(const CApiReplyData& reply) {
  ModelHost& host = ModelHost::current();
  // Without the user's settings every window would open in its default place, and be saved there.
  if (!reply.element.is("ANSWERS")) return host.onSettingsRefused(reply);
  loaded_ = true;
  resumeUnanswered(reply.element);
  model_.accounts.SnapshotLayoutSettings();
  storePending();
  model_.options.LoadFromSettings();
  host.onSettingsLoaded();
}

void SettingsSync::storePending() {
  for (const auto& [key, value] : m_mapPendingSettings)
    if (key.first == ModelHost::current().GetUserID()) model_.accounts.SetSetting(key.second, value);
}

bool SettingsSync::keepUnanswered() const {
  QList<SettingChange> changes;
  for (const auto& [tag, sent] : unanswered_)
    if (sent.answers == 0) changes << sent.changes;
  return !changes.isEmpty() && betweenRuns_.keep(changes);
}

void SettingsSync::resumeUnanswered(const XmlNode& settings) {
  const QString user = ModelHost::current().GetUserID();
  for (const XmlNode& row : settings.children())
    betweenRuns_.noteOnServer({user, row.attr("SettingName"), row.attr("SettingValue")});
  const QList<SettingChange> due = betweenRuns_.take(user);
  for (const SettingChange& change : due) store(change.name, change.value);
  if (!due.isEmpty()) post(due);
}

SettingChange SettingsSync::store(const QString& name, const QString& value) {
  model_.accounts.SetSetting(name, value);
  return {ModelHost::current().GetUserID(), name, value};
}

void SettingsSync::post(const QList<SettingChange>& changes, std::function<void(bool)> done, TakeBack takeBack) {
  const QList<QList<SettingChange>> messages = inMessages(changes);
  struct Answers {
    std::function<void(bool)> done;
    qsizetype missing;
    bool allTaken = true;
  };
  std::function<void(bool)> onAnswer;
  if (done) {
    const auto answers = std::make_shared<Answers>(Answers{std::move(done), messages.size()});
    onAnswer = [answers](bool taken) {
      answers->allTaken &= taken;
      if (--answers->missing == 0) answers->done(answers->allTaken);
    };
  }
  for (const auto& message : messages) post({BuildAccountSettingsUpdateRequest(message), message, onAnswer, takeBack});
}

void SettingsSync::post(Sent sent) {
  const int tag = ++lastTag_;
  const QString request = sent.request;
  const auto done = sent.done;
  unanswered_[tag] = std::move(sent);
  if (SendRequestWithContext(request, tag)) return;
  unanswered_[tag].done = {};
  if (done) done(false);
}

// The server answers each change by itself, or all of them with the first answer.
void SettingsSync::finish(int tag, const CApiReplyData& reply) {
  const auto at = unanswered_.find(tag);
  if (at == unanswered_.end()) return;
  Sent& sent = at->second;
  const bool taken = !isRefusal(reply);
  const qsizetype place = sent.answers++;
  if (taken && place == 0) {
    for (const SettingChange& change : sent.changes) betweenRuns_.noteOnServer(change);
    forgetOlder(sent.changes, tag);
  }
  std::vector<std::function<void()>> undo;
  bool isSuperseded = false;
  if (!taken) {
    QList<SettingChange> refused = place == 0 ? sent.changes : sent.changes.mid(place, 1);
    if (sent.changes.isEmpty())
      for (const auto& [name, former] : sent.takeBack.undo) refused << SettingChange{{}, name, {}};
    const qsizetype all = refused.size();
    refused.removeIf([&](const SettingChange& change) { return passUndoToLater(change, tag); });
    isSuperseded = all > 0 && refused.isEmpty();
    for (const SettingChange& change : refused) {
      const auto former = sent.takeBack.undo.find(change.name);
      if (former != sent.takeBack.undo.end())
        undo.push_back(former->second);
      else
        m_mapPendingSettings.insert({{change.accountId, change.name}, change.value});
    }
  }
  const auto done = std::exchange(sent.done, {});
  const auto takenBack = sent.takeBack.done;
  if (sent.answers >= sent.changes.size()) unanswered_.erase(at);
  if (done) return done(taken);
  if (taken || isSuperseded) return;
  for (const auto& putBack : undo) putBack();
  if (takenBack) takenBack();
  ModelHost::current().onChangesRefused(reply);
}

void SettingsSync::forgetOlder(const QList<SettingChange>& taken, int tag) {
  const auto isOld = [&](const SettingChange& change) {
    return std::ranges::any_of(taken, [&](const SettingChange& newer) { return isSameSetting(newer, change); });
  };
  for (auto at = unanswered_.begin(); at != unanswered_.find(tag);) {
    Sent& sent = at->second;
    const bool isWaitedFor = sent.answers > 0 || sent.done;
    if (!isWaitedFor && sent.changes.removeIf(isOld) > 0)
      sent.request = BuildAccountSettingsUpdateRequest(sent.changes);
    at = !isWaitedFor && sent.request.isEmpty() ? unanswered_.erase(at) : std::next(at);
  }
}

bool SettingsSync::passUndoToLater(const SettingChange& change, int tag) {
  const auto isSame = [&](const SettingChange& other) { return isSameSetting(other, change); };
  const auto& before = unanswered_.at(tag).takeBack.undo;
  for (auto later = unanswered_.upper_bound(tag); later != unanswered_.end(); ++later) {
    Sent& sent = later->second;
    const auto undo = sent.takeBack.undo.find(change.name);
    const bool canBeUndone = undo != sent.takeBack.undo.end();
    if (sent.changes.isEmpty() ? !canBeUndone : std::ranges::none_of(sent.changes, isSame)) continue;
    if (const auto former = before.find(change.name); canBeUndone && former != before.end())
      undo->second = former->second;
    return true;
  }
  return false;
}
