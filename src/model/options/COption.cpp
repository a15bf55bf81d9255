#include "model/options/COption.h"

#include "model/ModelHost.h"
#include "model/options/OptionSounds.h"
#include "model/options/OptionTable.h"
#include "model/records/RecordText.h"
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"

namespace {

const QStringList hkKeystrokeSettings = {"HV_KEYSTROKE_WINDOWS", "HV_KEYSTROKE_ORDERENTRY", "HV_KEYSTROKE_ORDERBOOK",
                                         "HV_KEYSTROKE_BUY",     "HV_KEYSTROKE_SELL",       "HV_KEYSTROKE_SELLHOLD"};
const QStringList globalKeystrokeSettings = {"HV_KEYSTROKE_GLOBAL_WINDOWS", "HV_KEYSTROKE_GLOBAL_ORDERENTRY",
                                             "HV_KEYSTROKE_GLOBAL_ORDERBOOK"};
const QStringList languageCodes = {"en-US", "zh-TW", "zh-CN"};

// Positions in an account type's status flags
constexpr int maxBuyPosition = 16;
constexpr int maxSellPosition = 17;

AccountNotices noticesOf(const CAccount& account) {
  return {account.ConfirmationChannel3, account.ConfirmationChannel5, account.NotifyType1,
          account.NotifyType2,          account.NotifyType3,          account.NotifyType4};
}

}  // namespace

void COption::LoadFromSettings() {
  OptionValues values;
  for (const OptionRow& row : optionTable())
    if (const CAccountSettings* setting = model_.accounts.GetSetting(QLatin1String(row.setting)))
      row.read(setting->SettingValue, values);
  current_ = edited = values;
  BuildZoneAKeyMaps();
  BuildZoneBKeyMaps();
  tellWindows();
}

void COption::LoadFromAccount() {
  const CAccountType* type = model_.accounts.GetTradingAccountType(ModelHost::current().GetZone());
  if (!type) return;
  current_.convertToMaxBuy = type->StatusFlag17;
  current_.convertToMaxSell = type->StatusFlag18;
  if (const CAccount* account = model_.accounts.GetAccount(type->AccountID)) {
    current_.noticeLanguage = int(languageCodes.indexOf(account->LanguagePreferences));
    current_.notices = noticesOf(*account);
  }
  edited = current_;
}

void COption::Save() {
  QList<std::pair<QString, QString>> changes;
  for (const OptionRow& row : optionTable())
    if (const QString value = row.write(edited); value != row.write(current_))
      changes << std::pair(QString::fromLatin1(row.setting), value);
  model_.settings.send(changes);

  const ModelHost& host = ModelHost::current();
  const CAccountType* type = model_.accounts.GetTradingAccountType(host.GetZone());
  const QString accountId = type ? type->AccountID : host.GetUserID();
  saveNoticeLanguage(accountId);
  saveNotices(accountId);
  if (type) saveConversions(*type);
  current_ = edited;
  tellWindows();
}

void COption::tellWindows() {
  model_.changes.options = true;
  model_.tellChanges();
}

void COption::saveNoticeLanguage(const QString& accountId) {
  if (current_.noticeLanguage == 0 && edited.noticeLanguage == 0) return;
  const QString code = languageCodes.value(edited.noticeLanguage);
  if (code.isEmpty()) return;
  model_.settings.send(BuildLanguagePreferenceUpdateRequest(accountId, code));
  if (CAccount* account = model_.accounts.GetAccount(accountId)) account->LanguagePreferences = code;
}

void COption::saveNotices(const QString& accountId) {
  CAccount* account = model_.accounts.GetAccount(accountId);
  if (!account || edited.notices == current_.notices) return;
  account->ConfirmationChannel3 = edited.notices.clientOrdersByMail;
  account->ConfirmationChannel5 = edited.notices.systemLogonByMail;
  account->NotifyType1 = edited.notices.filled;
  account->NotifyType2 = edited.notices.rejected;
  account->NotifyType3 = edited.notices.cancelled;
  account->NotifyType4 = edited.notices.modifyRejected;
  model_.settings.send(
      BuildConfirmationUpdateRequest(accountId, account->GetConfirmationChannelText(), account->GetNotifyTypeText()));
}

void COption::saveConversions(const CAccountType& type) {
  CAccountType& stored = *model_.accounts.GetAccountType(type.AccountID, type.AccountType);
  const auto save = [&](bool OptionValues::*conversion, bool& flag, int position) {
    if (edited.*conversion == current_.*conversion) return;
    flag = edited.*conversion;  // the page reads it from there, maybe before the server has pushed it
    model_.settings.send(
        BuildAccountTypeStatusFlagUpdateRequest(type.AccountID, type.AccountType, position, flagText({flag})));
  };
  save(&OptionValues::convertToMaxBuy, stored.StatusFlag17, maxBuyPosition);
  save(&OptionValues::convertToMaxSell, stored.StatusFlag18, maxSellPosition);
}

void COption::SetStatusFlag(bool openAlertReport) {
  current_.openAlertReport = edited.openAlertReport = openAlertReport;
  model_.settings.send({{"HV_OPT_STATUSFLAG", BuildStatusFlagText(edited)}});
}

void COption::SetNoRemindExtraCredit(bool off) {
  current_.noRemindExtraCredit = edited.noRemindExtraCredit = off;
  model_.settings.send({{"HV_OPT_NO_REMIND_EXTRA_CREDIT", flagText({off})}});
}

QStringList COption::hkKeystrokes() const { return keystrokes(hkKeystrokeSettings); }
QStringList COption::globalKeystrokes() const { return keystrokes(globalKeystrokeSettings); }

void COption::SaveHkKeystrokes(const QStringList& texts) {
  saveKeystrokes(hkKeystrokeSettings, texts);
  BuildZoneAKeyMaps();
}

void COption::SaveGlobalKeystrokes(const QStringList& texts) {
  saveKeystrokes(globalKeystrokeSettings, texts);
  BuildZoneBKeyMaps();
}

QStringList COption::keystrokes(const QStringList& settings) const {
  QStringList texts;
  for (const QString& name : settings) {
    const CAccountSettings* setting = model_.accounts.GetSetting(name);
    texts << (setting ? setting->SettingValue : QString());
  }
  return texts;
}

void COption::saveKeystrokes(const QStringList& settings, const QStringList& texts) {
  const QStringList saved = keystrokes(settings);
  QList<std::pair<QString, QString>> changes;
  for (qsizetype group = 0; group < settings.size(); ++group)
    if (texts.value(group) != saved[group]) changes << std::pair(settings[group], texts.value(group));
  model_.settings.send(changes);
}

void COption::BuildZoneAKeyMaps() {
  QList<KeyBinding> hkBindings = ReadKeyBindings(hkKeystrokes().join(QString()));
  // An action of the global zone only
  hkBindings.removeIf([](const KeyBinding& binding) { return binding.action == u"CASHBALANCE"; });
  ZoneAKeys = KeyBindings(hkBindings);
}

void COption::BuildZoneBKeyMaps() { ZoneBKeys = KeyBindings(ReadKeyBindings(globalKeystrokes().join(QString()))); }

QString COption::LookupKeyAction(const QString& zone, const QString& key) const { return keysOf(zone).action(key); }

QString COption::GetActionKeyText(const QString& zone, const QString& action, bool caption) const {
  const QString key = keysOf(zone).key(action);
  return caption && !key.isEmpty() ? u'(' + key + u')' : key;
}

void COption::PlayFexSound() const { playChosenSound(current_.fillSound, current_.fillSound.builtIn); }
void COption::PlayQueueSound() const { playChosenSound(current_.queuedSound, "IDR_WAV_DING"); }
void COption::PlayAlertSound() const { playChosenSound(current_.alertSound, "IDR_WAV_ALERT"); }
void COption::PlayPriceAlertSound() const { playChosenSound(current_.priceAlertSound, "IDR_WAV_PRICE_ALERT"); }
