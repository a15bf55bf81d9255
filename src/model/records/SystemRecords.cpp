#include "model/records/SystemRecords.h"

#include "model/records/CodeText.h"
#include "resources/Text.h"

ENTITY_SCHEMA(CNotice, KEYS(NoticeID), FIELDS(Title), ENCODED_AS(DetailB64, Detail), FIELDS(LanguageCode))

ENTITY_SCHEMA(CAdvertisement, KEYS(AdsID), FIELDS(Title, Detail, LanguageCode))

ENTITY_SCHEMA(CHotPick, KEYS(HotPickID), FIELDS(Title, Detail, Title1, Detail1, Title2, Detail2, Status),
              DATETIMES(Date, EffectiveFrom, EffectiveTo), FIELDS(IsViewed))
ENTITY_PUSHES(CHotPick, {{"PUSH_HOTPICK_CHECKED"},
                         {FIELDS(Title, Detail, Title1, Detail1, Title2, Detail2, Status),
                          DATETIMES(Date, EffectiveFrom, EffectiveTo)}})

ENTITY_SCHEMA(CGeneralSettings, KEYS(SettingName, SettingCategory), FIELDS(SettingValue))

ENTITY_SCHEMA(CExchangeCalendarStatus, KEYS(Exchange), FIELDS(IsTradeDate, IsHalfDay, NeedNotifiy), DATETIMES(Date))

ENTITY_SCHEMA(CLogonHistory, FIELDS(SeqNo, Action, IPAddress), DATETIMES(DateTime))

ENTITY_SCHEMA(ErrorCodeRecord, KEYS(ErrorCode), FIELDS(Category, ActionCode),
              ENCODED(Pattern, DescENG, DescCHT, DescCHS))

namespace {

int languageIndex(const QString& code, int otherwise) {
  static const QStringList codes = {"en_US", "zh_TW", "zh_CN", "ja_JP"};
  const auto index = codes.indexOf(code);
  return index < 0 ? otherwise : int(index);
}

}  // namespace

void CNotice::Derive() { LanguageIndex = languageIndex(LanguageCode, 0); }

void CAdvertisement::Derive() { LanguageIndex = languageIndex(LanguageCode, 1); }

QString CLogonHistory::GetActionText() const {
  static constexpr CodeText actions[] = {{"SUCCESS", Text::LoginSucceeded},
                                         {"FAILURE", Text::LoginFailed},
                                         {"RESET", Text::LoginPinReset},
                                         {"CHANGEPIN", Text::LoginPinChanged},
                                         {"CHANGE SECOND PIN", Text::LoginSecondPinChanged},
                                         {"FORCE CHANGE SECOND PIN", Text::LoginSecondPinReset},
                                         {"FAILURE SECOND PIN", Text::LoginSecondPinFailed}};
  return textOfCode(actions, Action, Action);
}

void ErrorCodeRecord::Derive() {
  for (QString* description : {&DescENG, &DescCHT, &DescCHS})
    for (const char* group : {"{0}", "{1}", "{2}"}) description->replace(QLatin1String(group), QLatin1String("%s"));
}
