// A newer version of the program: what the trading server says of it, and how far its way to this computer has come.
#pragma once

#include <QString>
#include <QUrl>

#include <optional>

struct UpdateInfoRecord {
  QString version;
  bool isMandatory = false;  // declining it ends the program
  bool isShown = true;       // false: the user is not told
  QUrl baseUrl;              // the folder with the release notes and the package
  QString installerName;

  QString releaseNotes;   // the page, on this computer
  QString installerPath;  // the program in the downloaded package; empty until it is there and verified

  // The installer's name without its extension: what the package and its signature are called.
  QString packageName() const;

  // "version;mandatory;address;installer;show". Empty fields are skipped, and those behind them move up. Nothing when
  // the text names no version that could be fetched from the deployment's update server.
  static std::optional<UpdateInfoRecord> parse(const QString& info);
  // The version alone, also from a text that `parse` refuses.
  static QString versionIn(const QString& info) { return info.section(u';', 0, 0, QString::SectionSkipEmpty); }
};
