// Asks for what the brokerage has to tell its clients.
#pragma once

#include <QString>

// Those that the user has not seen yet; the storages keep the answers.
QString BuildNoticeUnviewedRequest(const QString& userId, bool importantOnly);
QString BuildAdsUnviewedRequest(const QString& userId);
QString BuildHotPicksRequest(const QString& userId);

// All that hold today
QString BuildNoticeEffectiveRequest();
QString BuildAdsEffectiveRequest();
