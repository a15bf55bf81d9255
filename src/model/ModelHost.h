// What the model asks of the program around it, and what it tells it. The application implements it; tests have a
// fake in tests/support/FakeModelHost.h.
//
// Requests leave through CApiProcessor's gate. Everything else the model has to say leaves here as an event, on the
// GUI thread; it never knows who listens. An event may open windows and dialogs, so the model has finished its own
// change before it tells of it.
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
  // While none is set, a silent one answers: English, no texts, no accounts.
  static ModelHost& current();

  // What it needs to know
  virtual int GetLanguage() const = 0;  // 0 English, 1 Traditional, 2 Simplified Chinese
  virtual const QString& GetText(int id) const = 0;
  virtual QString GetUserID() const = 0;  // keys the account settings; empty before the accounts log on
  virtual int GetUserLevel() const = 0;   // of the client's edition, 0 to 2
  virtual Zone GetZone() const = 0;       // the one on screen
  virtual std::vector<const CEAccount*> GetEAccounts() const = 0;  // chosen for this session, at most one a zone
  bool isChosen(const QString& accountId, const QString& accountType) const;

  // What it tells
  virtual void onSettingsLoaded() {}  // the user's own settings are in and the options are read
  // The server has refused them. Nothing is opened or saved before they have come: the user must be told, and asked.
  virtual void onSettingsRefused(const CApiReplyData& /*reply*/) {}
  virtual void onChangesRefused(const CApiReplyData& /*reply*/) {}  // of settings that the user has changed
  virtual void onLoaded() {}                                        // the start-up load has ended: once for each load
  // That load, or lists that were asked for later. These requests have had no answer: what they ask for is not known.
  virtual void onAnswered(const QStringList& /*unanswered*/) {}
  virtual void ForceLogoff(int /*textId*/) {}     // the session is over: why, as a text of the program
  virtual void onChanged(const ModelChanges&) {}  // once for each reply or push that has changed something
  // Price alerts have triggered and nobody has acknowledged them yet, or none is left; told again for every change.
  virtual void onPriceAlerts(bool /*global*/, bool /*pending*/) {}
  virtual void onPriceAlertTriggered(bool /*global*/) {}  // after that, when it is news to the user
  virtual void onServiceOffered() {}                      // a service of an account waits for the user's answer
  virtual void onUsQuoteRenewal(bool /*delayed*/, bool /*renewalDue*/) {}
  // A sound of the program by its resource name ("IDR_WAV_DING"), or a file by its full path.
  virtual void onSound(const QString& /*source*/) {}
  virtual void onAIOrderSound(int /*kind*/) {}  // an AI order has placed an order: 0 a limit, 1 a special limit order
};

// A text of the program in the user's language: textOf(Text::Price).
const QString& textOf(int id);
