// The user's own settings on their way to the server and back. A change stays here until the server has answered, so
// that a lost link only delays it to the next logon.
#pragma once

#include <functional>
#include <map>

#include "model/options/UnansweredSettings.h"
#include "net/CApiProcessor.h"

class CMainStorage;

class SettingsSync : public CApiProcessor {
 public:
  explicit SettingsSync(CMainStorage& model) : model_(model) {}

  // After each logon: sends again what was not answered, then asks for the system's and the user's settings.
  void request();

  // A change that waits until the user saves their layout, or leaves: the place of a window, the columns of a list.
  void SetPendingSetting(const QString& name, const QString& value);
  // Sends those that wait. `done` hears whether the server has taken them; true also when there is nothing to take.
  void FlushSettings(std::function<void(bool taken)> done = {});

  // What undoes changes that the server refuses: for each of them, by its name, what puts the former value back; and
  // what follows once that is done.
  struct TakeBack {
    std::map<QString, std::function<void()>> undo;
    std::function<void()> done;
  };
  // Changes that the user has confirmed, and those that the server keeps elsewhere than with the settings. What it
  // refuses is taken back, and the host tells the user. A setting without a way back is sent again with the layout.
  void send(const QList<std::pair<QString, QString>>& changes, TakeBack takeBack = {});
  void send(const QString& request, TakeBack takeBack = {});

  bool isAnswered() const { return unanswered_.empty(); }

  // As the program ends: what has no answer yet waits on this computer, and is sent with the next logon. False when
  // there is nothing of the kind, or when it could not be written.
  bool keepUnanswered() const;

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  struct Sent {
    QString request;
    QList<SettingChange> changes;
    std::function<void(bool)> done;
    TakeBack takeBack;
    qsizetype answers = 0;
  };

  void onSettings(const CApiReplyData& reply);
  void storePending();
  void resumeUnanswered(const XmlNode& settings);
  SettingChange store(const QString& name, const QString& value);
  void post(const QList<SettingChange>& changes, std::function<void(bool taken)> done = {}, TakeBack takeBack = {});
  void post(Sent sent);
  void finish(int tag, const CApiReplyData& reply);
  // Requests are answered in order: an earlier one without an answer has lost it. What the user has changed again since
  // must not come back with it.
  void forgetOlder(const QList<SettingChange>& taken, int tag);
  // A refused change of the message of that tag may have been made anew since. That later one then takes over what
  // stood before both: should it be refused as well, this comes back. False when there is none.
  bool leaveToLater(const SettingChange& change, int tag);

  CMainStorage& model_;
  bool loaded_ = false;
  int lastTag_ = 0;
  std::map<int, Sent> unanswered_;
  UnansweredSettings betweenRuns_;
  std::map<std::pair<QString, QString>, QString> m_mapPendingSettings;  // account and name to the value
};
