// What the brokerage publishes: notices, hot picks and advertisements, and how the three differ.
#pragma once

#include <QStringList>

#include <vector>

#include "core/Format.h"

class CSystemStorage;

// A copy: the storage drops its lists with every answer of the server.
struct NewsItem {
  QString id, title, html;
  TimeValue time = 0;
};

struct NewsKind {
  int titleId;
  int headId;        // of the column of titles
  int disclaimerId;  // below each text; 0: none
  bool isDated;      // it has a column of times, and opens on the newest item; else an item is ticked when it is read
  QString (*listRequest)(const QString& userId);  // for all that are valid today
  // In this language.
  std::vector<NewsItem> (*items)(const CSystemStorage& storage, int language, bool unviewedOnly);
  QString (*viewedRequest)(const QString& accountId, const QString& clientId, const QStringList& ids);
  void (*noteViewed)(CSystemStorage& storage, const QString& id);  // null: only the server keeps that
};

extern const NewsKind kNotices, kHotPicks, kAdvertisements;

// One text, with an element for each id.
QString BuildNoticeViewedInsertRequest(const QString& accountId, const QString& clientId, const QStringList& ids);
QString BuildHotPicksViewedInsertRequest(const QString& accountId, const QString& clientId, const QStringList& ids);
QString BuildAdsViewedInsertRequest(const QString& accountId, const QString& clientId, const QStringList& ids);
