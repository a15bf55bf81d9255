#include "shell/frame/NoticeRequests.h"

#include "core/XmlElement.h"

namespace {

XmlElement ofUser(const char* name, const QString& userId) {
  XmlElement element(name);
  element.attr("AccountID", userId).attr("ClientID", userId);
  return element;
}

}  // namespace

QString BuildNoticeUnviewedRequest(const QString& userId, bool importantOnly) {
  return ofUser("NOTICEDETAIL_LISTBYUNVIEWED", userId).attr("Important", importantOnly ? "Y" : "").text();
}
QString BuildAdsUnviewedRequest(const QString& userId) {
  return ofUser("ADVERTISEMENTDETAIL_LISTBYUNVIEWED", userId).text();
}
QString BuildHotPicksRequest(const QString& userId) { return ofUser("HOTPICKS_LISTBYVIEWED", userId).text(); }

QString BuildNoticeEffectiveRequest() { return XmlElement("NOTICEDETAIL_LISTBYEFFECTIVE").text(); }
QString BuildAdsEffectiveRequest() { return XmlElement("ADVERTISEMENTDETAIL_LISTBYEFFECTIVE").text(); }
