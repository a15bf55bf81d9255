// New versions of the client, as the practice market offers them: release notes for every reader, and a package signed
// with the market's own update key.
#pragma once

#include <QByteArray>
#include <QString>

class PracticeMarket;

inline constexpr char kPluginOfPackage[] = "halvex_webengine.so";

struct PracticeUpdate {
  QString version;
  QByteArray program;
  bool isMandatory = false;
  QByteArray plugin = {};  // the web engine's; empty: the package holds the program alone
  QString notes = QStringLiteral("<h3>Faster order books</h3><p>And a calmer desktop.</p>");
};

// Also sends the new version to all clients that are logged on.
void publishUpdate(PracticeMarket& market, const PracticeUpdate& update);
// Replaces files in the package, but keeps the signature of the published ones.
void tamperWithUpdate(PracticeMarket& market, const QByteArray& program, const QByteArray& plugin = {});
