// A market to practise on:
//
//   halvex-practice --prepare FOLDER [--user LOGONID]   makes one, and registers this computer for a user
//   halvex-practice --serve FOLDER [--run PROGRAM]      runs it, until it is told to end or the program has ended
//   halvex-practice --tell FOLDER COMMAND               does something to a market that runs; "help" tells what
//
// The client reads FOLDER/deployment.json, which HALVEX_DEPLOYMENT names.
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QProcess>

#include <cstdio>

#include "core/Deployment.h"
#include "core/Version.h"
#include "practice/PracticeMarket.h"
#include "practice/requests/SeenNews.h"
#include "practice/setup/ReadyUser.h"

using namespace Qt::StringLiterals;

namespace {

bool prepare(const QString& folder, const QString& user) {
  if (!MarketFolder::prepare(folder, Ports::usual())) return false;
  if (user.isEmpty()) return true;
  Deployment::use(Deployment::load(MarketFolder(folder).deploymentFile()));
  PracticeMarket market(folder);
  if (!registerThisComputer(market, user)) return false;
  for (const Account* account : market.accounts.ofClient(market.users.findByLogonId(user)->clientCode))
    markOpeningNewsAsSeen(market, account->id);
  return true;
}

int serve(const QString& folder, const QString& program) {
  PracticeMarket market(folder);
  market.prices.playMorning();
  if (!market.start()) return 1;
  QProcess client;
  if (!program.isEmpty()) {
    client.setProcessChannelMode(QProcess::ForwardedChannels);
    QObject::connect(&client, &QProcess::finished, [](int code) { QCoreApplication::exit(code); });
    QObject::connect(&client, &QProcess::errorOccurred, [&](QProcess::ProcessError error) {
      if (error != QProcess::FailedToStart) return;
      qWarning("%s can't be started: %s", qPrintable(program), qPrintable(client.errorString()));
      QCoreApplication::exit(1);
    });
    QMetaObject::invokeMethod(
        &client, [&] { client.start(program, QStringList()); }, Qt::QueuedConnection);
  }
  return QCoreApplication::exec();
}

int tell(const QString& folder, const QString& command) {
  const QString answer = ControlServer::tell(MarketFolder(folder), command);
  const bool isDone = answer.startsWith(u"ok");
  std::fputs(qPrintable(answer + u'\n'), isDone ? stdout : stderr);
  return isDone ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
  QCoreApplication application(argc, argv);
  QCoreApplication::setApplicationVersion(GetAppVersionText());
  QCommandLineParser options;
  options.setApplicationDescription(u"A market to practise on."_s);
  options.addHelpOption();
  options.addVersionOption();
  options.addOptions(
      {{u"prepare"_s, u"Make a market in this folder."_s, u"folder"_s},
       {u"user"_s, u"Register this computer for this user: only the PIN is left to type."_s, u"logon id"_s},
       {u"tell"_s, u"Give a command to the running market of this folder: help, status …"_s, u"folder"_s},
       {u"serve"_s, u"Run the market of this folder."_s, u"folder"_s},
       {u"run"_s, u"Start this program once the market is open, and end with it."_s, u"program"_s}});
  options.addPositionalArgument(u"command"_s, u"For --tell."_s, u"[command…]"_s);
  options.process(application);
  if (options.isSet(u"prepare"_s)) return prepare(options.value(u"prepare"_s), options.value(u"user"_s)) ? 0 : 1;
  if (options.isSet(u"tell"_s)) return tell(options.value(u"tell"_s), options.positionalArguments().join(u' '));
  if (!options.isSet(u"serve"_s)) options.showHelp(1);
  return serve(options.value(u"serve"_s), options.value(u"run"_s));
}
