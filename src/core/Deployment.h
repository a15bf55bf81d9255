// What a deployment of the program decides: its servers, keys and addresses. One JSON file, read once at start-up.
// docs/for-a-brokerage.md describes its keys.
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

  // Why nobody can log on with this file.
  struct Fault {
    enum Cause { Missing, Closed, Damaged };  // Closed: it is there, and can't be opened
    QString file;
    Cause cause = Damaged;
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
