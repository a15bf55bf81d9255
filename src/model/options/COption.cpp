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

void setNotices(CAccount& account, const AccountNotices& notices) {
  account.ConfirmationChannel3 = notices.clientOrdersByMail;
  account.ConfirmationChannel5 = notices.systemLogonByMail;
  account.NotifyType1 = notices.filled;
  account.NotifyType2 = notices.rejected;
  account.NotifyType3 = notices.cancelled;
  account.NotifyType4 = notices.modifyRejected;
}

}  // namespace

COption::COption(CMainStorage& model) : model_(model), current_(new OptionValues), edited_(new OptionValues) {}
COption::~COption() = default;

void COption::LoadFromSettings() {
  OptionValues values;
  for (const OptionRow& row : optionTable())
    if (const CAccountSettings* setting = model_.accounts.GetSetting(QLatin1String(row.setting)))
      row.read(setting->SettingValue, values);
  *current_ = *edited_ = values;
  BuildZoneAKeyMaps();
  BuildZoneBKeyMaps();
  tellWindows();
}

void COption::LoadFromAccount() {
  const CAccountType* type = model_.accounts.GetTradingAccountType(ModelHost::current().GetZone());
  if (!type) return;
  current_->convertToMaxBuy = type->StatusFlag17;
  current_->convertToMaxSell = type->StatusFlag18;
  if (const CAccount* account = model_.accounts.GetAccount(type->AccountID)) {
    current_->noticeLanguage = int(languageCodes.indexOf(account->LanguagePreferences));
    current_->notices = noticesOf(*account);
  }
  *edited_ = *current_;
}

void COption::Save(const std::function<void()>& whenRefused) {
  QList<Change> changes;
  for (const OptionRow& row : optionTable()) {
    const Change change{QLatin1String(row.setting), row.write(*edited_), row.write(*current_)};
    if (change.value != change.former) changes << change;
  }
  send(changes, whenRefused);

  const ModelHost& host = ModelHost::current();
  const CAccountType* type = model_.accounts.GetTradingAccountType(host.GetZone());
  const QString accountId = type ? type->AccountID : host.GetUserID();
  saveNoticeLanguage(accountId, whenRefused);
  saveNotices(accountId, whenRefused);
  if (type) saveConversions(*type, whenRefused);
  *current_ = *edited_;
  tellWindows();
}

void COption::send(const QList<Change>& changes, const std::function<void()>& whenRefused) {
  QList<std::pair<QString, QString>> values;
  SettingsSync::TakeBack takeBack;
  for (const Change& change : changes) {
    values << std::pair(change.setting, change.value);
    takeBack.undo[change.setting] = [=, this] { model_.accounts.SetSetting(change.setting, change.former); };
  }
  takeBack.done = [=, this] {
    LoadFromSettings();
    if (whenRefused) whenRefused();
  };
  model_.settings.send(values, takeBack);
}

void COption::tellWindows() {
  model_.changes.options = true;
  model_.tellChanges();
}

// Options that are kept with the account. Its record changes at once: the page may read it before the server's push.

void COption::saveNoticeLanguage(const QString& accountId, const std::function<void()>& whenRefused) {
  if (current_->noticeLanguage == 0 && edited_->noticeLanguage == 0) return;
  const QString code = languageCodes.value(edited_->noticeLanguage);
  if (code.isEmpty()) return;
  CAccount* account = model_.accounts.GetAccount(accountId);
  const QString former = account ? std::exchange(account->LanguagePreferences, code) : QString();
  const auto undo = [=] {
    if (account) account->LanguagePreferences = former;
  };
  model_.settings.send(BuildLanguagePreferenceUpdateRequest(accountId, code),
                       {{{QStringLiteral("language of ") + accountId, undo}}, whenRefused});
}

void COption::saveNotices(const QString& accountId, const std::function<void()>& whenRefused) {
  CAccount* account = model_.accounts.GetAccount(accountId);
  if (!account || edited_->notices == current_->notices) return;
  const AccountNotices former = noticesOf(*account);
  setNotices(*account, edited_->notices);
  model_.settings.send(
      BuildConfirmationUpdateRequest(accountId, account->GetConfirmationChannelText(), account->GetNotifyTypeText()),
      {{{QStringLiteral("notices of ") + accountId, [=] { setNotices(*account, former); }}}, whenRefused});
}

void COption::saveConversions(const CAccountType& type, const std::function<void()>& whenRefused) {
  CAccountType& stored = *model_.accounts.GetAccountType(type.AccountID, type.AccountType);
  const auto save = [&](bool OptionValues::*conversion, bool CAccountType::*flag, int position) {
    const bool wanted = edited_.get()->*conversion;
    if (wanted == current_.get()->*conversion) return;
    stored.*flag = wanted;
    model_.settings.send(
        BuildAccountTypeStatusFlagUpdateRequest(type.AccountID, type.AccountType, position, flagText({wanted})),
        {{{QStringLiteral("flag %1 of ").arg(position) + type.AccountID + type.AccountType,
           [=, &stored] { stored.*flag = !wanted; }}},
         whenRefused});
  };
  save(&OptionValues::convertToMaxBuy, &CAccountType::StatusFlag17, maxBuyPosition);
  save(&OptionValues::convertToMaxSell, &CAccountType::StatusFlag18, maxSellPosition);
}

void COption::SetStatusFlag(bool openAlertReport) {
  current_->openAlertReport = edited_->openAlertReport = openAlertReport;
  model_.settings.send({{"HV_OPT_STATUSFLAG", BuildStatusFlagText(*edited_)}});
  tellWindows();
}

void COption::SetNoRemindExtraCredit(bool off) {
  current_->noRemindExtraCredit = edited_->noRemindExtraCredit = off;
  model_.settings.send({{"HV_OPT_NO_REMIND_EXTRA_CREDIT", flagText({off})}});
  tellWindows();
}

QStringList COption::hkKeystrokes() const { return keystrokes(hkKeystrokeSettings); }
QStringList COption::globalKeystrokes() const { return keystrokes(globalKeystrokeSettings); }

void COption::SaveHkKeystrokes(const QStringList& texts, const std::function<void()>& whenRefused) {
  saveKeystrokes(hkKeystrokeSettings, texts, whenRefused);
  BuildZoneAKeyMaps();
}

void COption::SaveGlobalKeystrokes(const QStringList& texts, const std::function<void()>& whenRefused) {
  saveKeystrokes(globalKeystrokeSettings, texts, whenRefused);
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

void COption::saveKeystrokes(const QStringList& settings, const QStringList& texts,
                             const std::function<void()>& whenRefused) {
  const QStringList saved = keystrokes(settings);
  QList<Change> changes;
  for (qsizetype group = 0; group < settings.size(); ++group)
    if (texts.value(group) != saved[group]) changes << Change{settings[group], texts.value(group), saved[group]};
  send(changes, whenRefused);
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

void COption::PlayFexSound() const { playChosenSound(current_->fillSound, current_->fillSound.builtIn); }
void COption::PlayQueueSound() const { playChosenSound(current_->queuedSound, "IDR_WAV_DING"); }
void COption::PlayAlertSound() const { playChosenSound(current_->alertSound, "IDR_WAV_ALERT"); }
void COption::PlayPriceAlertSound() const { playChosenSound(current_->priceAlertSound, "IDR_WAV_PRICE_ALERT"); }
