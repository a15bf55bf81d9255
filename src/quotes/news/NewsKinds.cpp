#include "quotes/news/NewsKinds.h"

#include "core/XmlElement.h"
#include "model/ModelHost.h"
#include "model/records/HotPickRules.h"
#include "model/storages/CSystemStorage.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "shell/frame/NoticeRequests.h"

using namespace Qt::StringLiterals;

namespace {

QString withLineBreaks(QString html) { return html.replace(u"_/N_"_s, u"<br/>"_s); }

std::vector<NewsItem> noticeItems(const CSystemStorage& storage, int language, bool) {
  std::vector<NewsItem> items;
  for (const CNotice& notice : storage.Notices)
    if (notice.LanguageIndex == language) items.push_back({notice.NoticeID, notice.Title, notice.Detail});
  return items;
}

std::vector<NewsItem> advertisementItems(const CSystemStorage& storage, int language, bool) {
  std::vector<NewsItem> items;
  for (const CAdvertisement& ad : storage.Advertisements)
    if (ad.LanguageIndex == language) items.push_back({ad.AdsID, ad.Title, withLineBreaks(ad.Detail)});
  return items;
}

std::vector<NewsItem> hotPickItems(const CSystemStorage& storage, int language, bool unviewedOnly) {
  const auto inLanguage = [language](const QString& english, const QString& traditional, const QString& simplified) {
    const QString& wanted = language == 1 ? traditional : language == 2 ? simplified : english;
    return wanted.isEmpty() ? traditional : wanted;
  };
  const TimeValue now = platform::wallNow().toSecsSinceEpoch();
  std::vector<NewsItem> items;
  for (const CHotPick& pick : storage.HotPicks) {
    if (!isInEffect(pick, now) || (unviewedOnly && pick.IsViewed)) continue;
    items.push_back({pick.HotPickID, inLanguage(pick.Title, pick.Title1, pick.Title2),
                     withLineBreaks(inLanguage(pick.Detail, pick.Detail1, pick.Detail2)), pick.EffectiveFrom});
  }
  return items;
}

void noteHotPickViewed(CSystemStorage& storage, const QString& id) {
  if (CHotPick* pick = storage.HotPicks.find(id)) pick->IsViewed = true;
}

QString viewedRequest(const char* name, const char* idName, const QString& accountId, const QString& clientId,
                      const QStringList& ids) {
  QString text;
  for (const QString& id : ids)
    text += XmlElement(name).attr("AccountID", accountId).attr("ClientID", clientId).attr(idName, id).text() + "\r\n";
  return text;
}

}  // namespace

const NewsKind kNotices{.titleId = Text::NorlaNoticeTitle,
                        .headId = Text::NoticeHeader,
                        .disclaimerId = 0,
                        .isDated = false,
                        .listRequest = [](const QString&) { return BuildNoticeEffectiveRequest(); },
                        .items = noticeItems,
                        .viewedRequest = BuildNoticeViewedInsertRequest,
                        .noteViewed = nullptr};
const NewsKind kHotPicks{.titleId = Text::HotPickTitle,
                         .headId = Text::HotPickHeading,
                         .disclaimerId = Text::MessageDisclaimer,
                         .isDated = true,
                         .listRequest = BuildHotPicksRequest,
                         .items = hotPickItems,
                         .viewedRequest = BuildHotPicksViewedInsertRequest,
                         .noteViewed = noteHotPickViewed};
const NewsKind kAdvertisements{.titleId = Text::PromotionTitle,
                               .headId = Text::PromotionHeader,
                               .disclaimerId = 0,
                               .isDated = false,
                               .listRequest = [](const QString&) { return BuildAdsEffectiveRequest(); },
                               .items = advertisementItems,
                               .viewedRequest = BuildAdsViewedInsertRequest,
                               .noteViewed = nullptr};

QString BuildNoticeViewedInsertRequest(const QString& accountId, const QString& clientId, const QStringList& ids) {
  return viewedRequest("NOTICEVIEWED_INSERT", "NoticeID", accountId, clientId, ids);
}
QString BuildHotPicksViewedInsertRequest(const QString& accountId, const QString& clientId, const QStringList& ids) {
  return viewedRequest("HOTPICKSVIEWED_INSERT", "HotPickID", accountId, clientId, ids);
}
QString BuildAdsViewedInsertRequest(const QString& accountId, const QString& clientId, const QStringList& ids) {
  return viewedRequest("ADVERTISEMENTVIEWED_INSERT", "AdsID", accountId, clientId, ids);
}
