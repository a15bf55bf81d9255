// Requests for the brokerage's notices, advertisements and hot picks.
#pragma once

#include <QString>

// Items that the user has not seen yet; the storages keep the answers.
QString BuildNoticeUnviewedRequest(const QString& userId, bool importantOnly);
QString BuildAdsUnviewedRequest(const QString& userId);
QString BuildHotPicksRequest(const QString& userId);

// All that are valid today
QString BuildNoticeEffectiveRequest();
QString BuildAdsEffectiveRequest();
