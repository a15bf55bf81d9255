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

  // Keeps a change until the user saves their layout, or leaves: the place of a window, the columns of a list.
  void SetPendingSetting(const QString& name, const QString& value);
  // Sends the kept changes. `done` gets whether the server has taken them; true also when there are none.
  void FlushSettings(std::function<void(bool taken)> done = {});

  // How to undo changes that the server refuses. `undo` restores the former value of each setting, by its name; `done`
  // runs after that.
  struct TakeBack {
    std::map<QString, std::function<void()>> undo;
    std::function<void()> done;
  };
  // Sends what the user has confirmed: changed settings, or a request for data kept elsewhere. Refused changes are
  // undone, and the host tells the user; a refused setting without an `undo` is sent again with the layout.
  void send(const QList<std::pair<QString, QString>>& changes, TakeBack takeBack = {});
  void send(const QString& request, TakeBack takeBack = {});

  bool isAnswered() const { return unanswered_.empty(); }

  // Stores the unanswered changes on this computer as the program ends: the next logon sends them. False when there are
  // none, or when they could not be written.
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
  // Drops the `taken` settings from older requests without an answer. Requests are answered in order, so those answers
  // are lost, and sending the requests again would bring back old values.
  void forgetOlder(const QList<SettingChange>& taken, int tag);
  // True when a request after `tag` changes the same setting again. A refusal of `change` then needs no undo: the later
  // request takes over the former value, to restore it if it is refused too.
  bool passUndoToLater(const SettingChange& change, int tag);

  CMainStorage& model_;
  bool loaded_ = false;
  int lastTag_ = 0;
  std::map<int, Sent> unanswered_;
  UnansweredSettings betweenRuns_;
  std::map<std::pair<QString, QString>, QString> m_mapPendingSettings;  // account and name to the value
};
