// Somebody at the keyboard and mouse of the order windows, in the test clock's time. What the market and the program do
// by themselves happens between two keys, as it falls due.
//
// All of it runs in a Script. A message that comes up ends what they are at, as soon as they have noticed it.
#pragma once

#include "orders/Orders.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/windows/KeyboardPlace.h"
#include "support/Hands.h"
#include "support/LateMarket.h"
#include "support/Script.h"
#include "support/ShellFixture.h"
#include "trading/OrderOpeners.h"

class TraderHands : public ShellFixture {
  platform::TestClock clock_;  // which the market sees, too

 public:
  QStringList story;  // what has happened, for whoever reads a failure

 protected:
  struct Interrupted {};  // thrown when a message has been noticed

  explicit TraderHands(const QString& logonId);

  // Before it runs: each share is looked up when it is first named.
  void forgetShares();
  // The trading link; then everything is loaded anew while they go on.
  void loseLink(int ms);
  // Lets everything happen that falls due meanwhile.
  void pass(int ms);
  // False when a dialog has taken the key.
  bool press(int key, const QString& text = {}, Qt::KeyboardModifiers held = {});
  void type(const QString& text);
  bool click(QWidget& widget);                    // false when it is out of sight
  void act(const std::function<void()>& byHand);  // something that takes more than a click to reach
  void confirm();                                 // with Enter, whatever has come up
  // Reads all that has come up, and closes it.
  void closeMessages();
  static bool isMessageUp() { return platform::frontDialog() && !confirmation(); }
  static COrderConfirm* confirmation() { return dynamic_cast<COrderConfirm*>(platform::frontDialog()); }
  void setOption(const char* name, const QString& value);
  void note(const QString& line);

  LateMarket market;
  int pace = 0;        // between two keys, in milliseconds, on average
  int reaction = 400;  // until a message is noticed
  std::function<void(const QString& text)> onMessage = [](const QString&) {};
  std::function<void(const QString& text)> onTip = [](const QString&) {};  // that answers a key or click
  std::function<int(int)> chance = [](int) { return 0; };
  // For a dialog of their own, which is no message.
  std::function<bool(const QDialog&)> isAwaited = [](const QDialog&) { return false; };

  // Around a key or click that the program hears of so much later, as on a computer that has no time for it.
  struct Pause {
    Pause(TraderHands& hands, int ms);
    ~Pause() { hands::late = {}; }
  };

  // What a press or a click is made of
  void attend();  // notices a message, in time
  void takeKeyboard();
  void byItself(std::function<void()> work);  // from the event loop

 private:
  bool eventFilter(QObject* object, QEvent* event);
  void loadAll();
  void hearAll();
  void settle();

  struct Watch : QObject {
    explicit Watch(TraderHands& hands) : hands(hands) { qApp->installEventFilter(this); }
    bool eventFilter(QObject* object, QEvent* event) override { return hands.eventFilter(object, event); }
    TraderHands& hands;
  };

  Watch watch_{*this};
  std::optional<std::chrono::milliseconds> toldAt_;
};
