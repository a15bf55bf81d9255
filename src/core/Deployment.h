// What a deployment of the program decides: its servers, keys and addresses. One JSON file, read once at start-up.
//
//   Key                     Value
//   hotline                 the customer hotline, as it is shown
//   tradingServers          up to five of {"host": …, "port": 443, "formerHost": …}, in the order offered; settings
//                           that still name the former host are moved to the new one
//   certificateAuthority    file with the certificates (PEM) that the trading servers' must descend from; without it
//                           the system's own authorities count
//   certificateDomain       what a trading server's certificate must name: this domain, or a host within it
//   feedServers             "host:port;host:port" of the market-data feed; empty: the trading server's settings say
//   feedKeyOrder            32 numbers from 0 to 31, as the feed server has them: which hexadecimal digits of the
//                           logon's UUID make the 16 of the key, and then which the 16 of the IV
//   distributorServer       "host:port" of the quote distributor, for users whose preferences name none
//   updateServer            web address under which new versions and their release notes lie; empty: no updates
//   updateKey               file with the public key (PEM) that signs update packages; without it none is installed
//   localPassPhrase         what texts stored on this computer are enciphered with
//   pages                   web addresses by name, http or https; a link without one is not shown:
//     website                 the brokerage's own
//     password                for clients who forgot theirs
//     userGuide, userGuideChinese
//                             a page may stand there in Chinese, or as …Traditional and …Simplified
//     termsOfUse, orderHelp, priceAlertApp, indexLists, optionChain1, optionChain2 …
//
// File names are relative to the deployment file. What is missing has the default below; what is damaged as well, with
// a warning in the log. Without a server or a pass phrase nobody can log on, and the logon dialog says so.
#pragma once

#include <QMap>
#include <QString>
#include <QUrl>
#include <QVector>

#include <optional>

#include "core/FeedKeyOrder.h"

struct Deployment {
  struct Server {
    QString host;
    int port = 443;
    QString formerHost;
    friend bool operator==(const Server&, const Server&) = default;
  };

  // Nobody can log on with this file: it is missing, or damaged.
  struct Fault {
    QString file;
    bool isMissing = false;
    friend bool operator==(const Fault&, const Fault&) = default;
  };

  QString hotline;
  QVector<Server> tradingServers;
  QString certificateAuthority;
  QString certificateDomain;
  QString feedServers;
  FeedKeyOrder feedKeyOrder = kUsualFeedKeyOrder;
  QString distributorServer;
  QString updateServer;
  QString updateKey;
  QString localPassPhrase;
  QMap<QString, QString> pages;
  std::optional<Fault> fault;

  // Empty when the deployment has no such page.
  QUrl page(const QString& name) const { return QUrl(pages.value(name)); }
  // The one in this language, if there is one. language: 0 English, 1 Traditional, 2 Simplified Chinese.
  QUrl page(const QString& name, int language) const;

  // Of this run: the file that HALVEX_DEPLOYMENT names, else deployment.json beside the program.
  static const Deployment& current();
  // Puts another in its place. At start-up, before there are threads.
  static void use(Deployment deployment);

  static Deployment load(const QString& file);
  // False, with the cause in the log, when the file could not be written.
  bool save(const QString& file) const;

  friend bool operator==(const Deployment&, const Deployment&) = default;
};
