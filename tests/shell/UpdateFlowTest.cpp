#include <QLineEdit>
#include <QTest>

#include "core/AppMessages.h"
#include "shell/update/CDownloadDlg.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ShellFixture.h"

using namespace std::chrono_literals;

namespace {

struct UpdateFlowTest : ShellFixture {
  platform::TestClock clock;
};

}  // namespace

TEST_F(UpdateFlowTest, ANewVersionWaitsUntilTheUserNoLongerTypes) {
  constexpr int kFound = 1;
  QLineEdit field(&app.mainFrame());
  app.mainFrame().activateWindow();
  field.show();
  field.setFocus();
  settle();
  bool isOffered = false;
  inNextDialog([&](QWidget& offer) {
    isOffered = dynamic_cast<CDownloadDlg*>(&offer);
    offer.close();
  });
  QTest::keyClicks(&field, "7");
  platform::post(app.targetId(), WM_APP_AUTO_UPDATE, kFound, 0, std::make_unique<UpdateInfoRecord>());
  for (const char* key : {"0", "0", "1"}) {
    settle();
    EXPECT_FALSE(isOffered) << "before " << key;
    QTest::keyClicks(&field, key);
    clock.advance(1s);
  }
  EXPECT_EQ(field.text(), "7001");
  clock.advance(2s);
  settle();
  EXPECT_TRUE(isOffered);
}
