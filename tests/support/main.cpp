#include <gtest/gtest.h>

#include <QDir>

#ifdef HALVEX_TEST_GUI
#include <QTimer>

#include "Hands.h"
#include "QuestionWatch.h"
using platform::Application;
#else
#include <QCoreApplication>
using Application = QCoreApplication;
#endif

namespace {

#ifdef HALVEX_TEST_GUI
// Each test meets the program as if nobody had touched it, whatever ran before in this process.
struct UntouchedProgram : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    hands::forget();
    // A program that has ended ends each dialog of the next one at once, until there is a new loop.
    QTimer::singleShot(0, [] { QCoreApplication::exit(); });
    QCoreApplication::exec();
  }
};
#endif

}  // namespace

int main(int argc, char** argv) {
  // Windows appear only to whoever asks for a screen by name.
  if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
  qputenv("TZ", "HKT-8");  // so that a time of the test clock is also that of the servers, wherever this computer is
  Application application(argc, argv);
  QDir::setCurrent(QCoreApplication::applicationDirPath() + QStringLiteral("/.."));
#ifdef HALVEX_TEST_GUI
  QApplication::setQuitOnLastWindowClosed(false);
#endif
  testing::InitGoogleTest(&argc, argv);
#ifdef HALVEX_TEST_GUI
  testing::UnitTest::GetInstance()->listeners().Append(new UntouchedProgram);
  const QuestionWatch watch;
#endif
  return RUN_ALL_TESTS();
}
