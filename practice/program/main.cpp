// halvex-practice --prepare FOLDER [--settings FILE]   makes a practice market
// halvex-practice --serve FOLDER                       runs it, until it is told to end
#include <QCommandLineParser>
#include <QCoreApplication>

#include "practice/PracticeMarket.h"

using namespace Qt::StringLiterals;

int main(int argc, char** argv) {
  QCoreApplication program(argc, argv);
  QCoreApplication::setApplicationVersion(QStringLiteral(HALVEX_VERSION));
  QCommandLineParser options;
  options.setApplicationDescription(u"A market to practise on."_s);
  options.addHelpOption();
  options.addVersionOption();
  options.addOptions({{u"prepare"_s, u"Make a market in this folder."_s, u"folder"_s},
                      {u"serve"_s, u"Run the market of this folder."_s, u"folder"_s}});
  options.process(program);
  if (options.isSet(u"prepare"_s)) {
    return MarketFolder::prepare(options.value(u"prepare"_s)) ? 0 : 1;
  }
  if (!options.isSet(u"serve"_s)) options.showHelp(1);
  PracticeMarket market(options.value(u"serve"_s));
  if (!market.start()) return 1;
  return QCoreApplication::exec();
}
