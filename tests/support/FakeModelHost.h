// A program around the model that answers what the test sets and remembers what it was told.
#pragma once

#include <QStringList>

#include "model/ModelChanges.h"
#include "model/ModelHost.h"

class FakeModelHost : public ModelHost {
 public:
  FakeModelHost() { setCurrent(this); }

  int language = 0;
  QString userId = QStringLiteral("U1");
  Zone zone = Zone::HongKong;
  std::vector<const CEAccount*> eAccounts;
  QStringList told;  // each event as its name and values: "forced off 200078"
  QStringList unanswered;  // by the last load
  std::vector<ModelChanges> changes;

  int GetLanguage() const override { return language; }
  // The id itself, so that a test sees which text was asked for.
  const QString& GetText(int id) const override { return text_ = QStringLiteral("text %1").arg(id); }
  QString GetUserID() const override { return userId; }
  int GetUserLevel() const override { return 0; }
  Zone GetZone() const override { return zone; }
  std::vector<const CEAccount*> GetEAccounts() const override { return eAccounts; }

  void onSettingsLoaded() override { told << QStringLiteral("settings loaded"); }
  void onSettingsRefused(const CApiReplyData&) override { told << QStringLiteral("settings refused"); }
  void onLoaded() override { told << QStringLiteral("loaded"); }
  void onAnswered(const QStringList& requests) override { unanswered = requests; }
  void ForceLogoff(int textId) override { told << QStringLiteral("forced off %1").arg(textId); }
  void onChanged(const ModelChanges& told) override { changes.push_back(told); }
  void onPriceAlerts(bool global, bool pending) override {
    told << QStringLiteral("alerts %1 %2").arg(global ? u"global" : u"HK", pending ? u"pending" : u"none");
  }
  void onServiceOffered() override { told << QStringLiteral("service offered"); }
  void onUsQuoteRenewal(bool delayed, bool due) override {
    told << QStringLiteral("US quote delayed %1 due %2").arg(delayed).arg(due);
  }
  void onSound(const QString& source) override { told << QStringLiteral("sound ") + source; }

 private:
  mutable QString text_;
};
