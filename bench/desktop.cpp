// From the right PIN to the default desktop, at a practice market on this machine: until a typed digit is painted in
// its order pad, and until its quote page shows prices. And from there to the larger hotkey dialog, with all its pages.
#include "bench/PadUser.h"
#include "prefs/hotkeys/HotkeyDialogs.h"
#include "shell/views/CMdiBackground.h"

namespace {

// Until it is painted.
double msToOpenHotkeys() {
  const WorkWatch watch;
  CKeystrokeView dialog;
  dialog.show();
  dialog.grab();
  return watch.milliseconds();
}

}  // namespace

int main(int argc, char** argv) {
  const platform::Application application(argc, argv);
  const DemoMarket market;
  const DemoDesktop desktop;
  const QLineEdit& code =
      PadControls(*theApp().mainFrame().desktop().activeFrame()->findChild<COrderTicketView*>()).code();
  await("the focus in the pad", [&] { return code.hasFocus(); });
  pressKey(Qt::Key_5, "5");
  QCoreApplication::processEvents();
  if (code.text() != "5") giveUp("the pad has not taken the key");
  const double typed = desktop.millisecondsSincePin();
  awaitQuotePage();

  bool isGood = reportTime("desktop-quote-page-ms", desktop.millisecondsSincePin(), 2500);
  isGood &= reportTime("desktop-typing-ms", typed, 2500);
  isGood &= reportTime("hotkey-dialog-ms", msToOpenHotkeys(), 250);
  return isGood ? 0 : 1;
}
