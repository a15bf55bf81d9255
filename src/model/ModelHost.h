// The application as the model sees it: answers the model's questions, and gets the model's events. Tests have a fake
// in tests/support/FakeModelHost.h.
//
// The model sends its requests through CApiProcessor's gate, and reports everything else here, on the GUI thread. An
// event may open windows and dialogs, so the model finishes its own change first.
#pragma once

#include <QStringList>

#include <vector>

#include "model/Zone.h"

class CEAccount;
struct ModelChanges;
struct CApiReplyData;

class ModelHost {
 public:
  ModelHost() = default;
  virtual ~ModelHost();
  ModelHost(const ModelHost&) = delete;
  ModelHost& operator=(const ModelHost&) = delete;

  static void setCurrent(ModelHost* host);
  // Never null: while no host is set, a default one answers with English, no texts and no accounts.
  static ModelHost& current();

  // Questions
  virtual int GetLanguage() const = 0;  // 0 English, 1 Traditional, 2 Simplified Chinese
  virtual const QString& GetText(int id) const = 0;
  virtual QString GetUserID() const = 0;  // keys the account settings; empty before the accounts log on
  virtual int GetUserLevel() const = 0;   // of the client's edition, 0 to 2
  virtual Zone GetZone() const = 0;       // the one on screen
  virtual std::vector<const CEAccount*> GetEAccounts() const = 0;  // chosen for this session, at most one a zone
  bool isChosen(const QString& accountId, const QString& accountType) const;

  // Events
  virtual void onSettingsLoaded() {}  // the user's own settings are in and the options are read
  // The server has refused the settings that the desktop opens by: the user must be asked whether to retry.
  virtual void onSettingsRefused(const CApiReplyData& /*reply*/) {}
  virtual void onChangesRefused(const CApiReplyData& /*reply*/) {}  // the server has refused changed settings
  virtual void onLoaded() {}                                        // the start-up load has ended; once for each load
  // The start-up load, or requests made later, have ended. The data of the `unanswered` requests is unknown.
  virtual void onAnswered(const QStringList& /*unanswered*/) {}
  virtual void ForceLogoff(int /*textId*/) {}     // the session is over; the text is the reason
  virtual void onChanged(const ModelChanges&) {}  // once for each reply or push that has changed something
  // Whether any triggered price alert is not acknowledged yet. Called for every change of the alerts.
  virtual void onPriceAlerts(bool /*global*/, bool /*pending*/) {}
  virtual void onPriceAlertTriggered(bool /*global*/) {}  // follows, when an alert has just triggered
  virtual void onServiceOffered() {}                      // a service of an account waits for the user's answer
  virtual void onUsQuoteRenewal(bool /*delayed*/, bool /*renewalDue*/) {}
  // A sound of the program by its resource name ("IDR_WAV_DING"), or a file by its full path.
  virtual void onSound(const QString& /*source*/) {}
  virtual void onAIOrderSound(int /*kind*/) {}  // an AI order has placed an order: 0 a limit, 1 a special limit order
};

// A text of the program in the user's language: textOf(Text::Price).
const QString& textOf(int id);
