// What features keep for the whole run hears of sessions, and of the program's end.
#include "shell/app/SessionStart.h"
#include "tests/support/ShellFixture.h"

namespace {

struct Diary : Feature {
  explicit Diary(QStringList& lines) : lines(lines) {}
  void onSessionStart() override { lines << "start " + theApp().GetUserID(); }
  void onSessionEnd() override { lines << "end " + theApp().GetUserID(); }
  void onStopThreads() override { lines << "stop"; }
  QStringList& lines;
};

using KeptFeature = ShellFixture;

}  // namespace

TEST_F(KeptFeature, HearsOfEachSessionOnceThoughItsDataAreLoadedAgain) {
  QStringList lines;
  app.m_features.keep<Diary>(lines);
  app.ResetSession();  // none has begun
  SetUpWindowPools(app, true);
  SetUpWindowPools(app, false);  // after a lost link
  app.ResetSession();
  app.m_strUserID = "U2";
  SetUpWindowPools(app, false);
  app.StopThreads();
  EXPECT_EQ(lines.join(", ").toStdString(), "start U1, end U1, start U2, end U2, stop");
}
