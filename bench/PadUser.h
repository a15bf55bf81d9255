// Somebody who types into an order pad and clicks on its Buy button, with input events to the main window.
#pragma once

#include <QKeyEvent>
#include <QMouseEvent>
#include <QWindow>

#include <atomic>

#include "bench/DemoDesktop.h"
#include "model/ModelHost.h"
#include "tests/support/PadControls.h"

using namespace Qt::StringLiterals;

inline void pressKey(Qt::Key key, const QString& text = {}) {
  for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
    QKeyEvent event(type, key, Qt::NoModifier, text);
    QCoreApplication::sendEvent(theApp().mainFrame().windowHandle(), &event);
  }
}

inline void useMouse(QWidget& button, QEvent::Type type) {
  QWidget& window = *button.window();
  const QPoint at = button.mapTo(&window, button.rect().center());
  QMouseEvent event(type, at, window.mapToGlobal(at), Qt::LeftButton,
                    type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
  QCoreApplication::sendEvent(window.windowHandle(), &event);
}

// The full pad of the zone, with a share and its price in it, and the focus on the quantity.
inline PadControls fillPad(Zone zone) {
  const WindowKind kind = zone.pick(WindowKind::OrderInputHKG, WindowKind::OrderInputGlobal);
  const auto frames = theApp().mainFrame().findChildren<CChildFrame*>();
  const auto open = std::ranges::find(frames, kind, [](const CChildFrame* frame) { return frame->row().kind; });
  CChildFrame* frame = open == frames.end() ? theApp().OpenWindow(kind) : *open;
  const PadControls pad(*frame->findChild<COrderTicketView*>());
  frame->activate();
  pad.view.FillOrder({.exchange = zone.pick(u"HKG"_s, u"USEX"_s),
                      .symbol = zone.pick(u"00003"_s, u"ACRN"_s),
                      .quantity = 1500,
                      .price = 3});
  await("the share in the pad", [&] { return pad.quantity().value() == 1500; });
  letTimePass(1000);  // for what else the pad asks, and for the first painting
  theApp().mainFrame().activateWindow();
  pad.quantity().setFocus();
  await("the focus in the pad", [&] { return pad.quantity().hasFocus(); });
  return pad;
}

// Twenty keys a second, into the field with the focus.
inline void typeFor(int seconds, CFloatEdit& field) {
  int pressed = 0, taken = 0;
  QTimer finger;
  QObject::connect(&field, &CFloatEdit::valueChanged, &finger, [&] { ++taken; });
  finger.callOnTimeout([&] { ++pressed % 2 ? pressKey(Qt::Key_5, u"5"_s) : pressKey(Qt::Key_Backspace); });
  finger.start(50);
  letTimePass(seconds * 1000);
  if (taken != pressed) giveUp(u"the pad has taken %1 of %2 keys"_s.arg(taken).arg(pressed));
}

// When the last order has come through the network of this computer and out of TLS again, and when the market has last
// named a price. The sending alone takes less.
struct Wire {
  // Before the logon. Orders go without a confirmation.
  static void watch(PracticeMarket& market) {
    market.orders.stepMs = 1;
    market.settings.of(kDemoAccount)[u"HV_OPT_CONFIRM_FLAG"_s] = u"NNN"_s;
    market.traffic.onAdded = [](const TrafficLog::Entry& entry) {
      if (entry.name == u"SYMBOL_GET_MARKETPRICE") quoted = clock.milliseconds();
      if (entry.kind == TrafficLog::Entry::Received && entry.name == u"ORDERS_CREATE") arrival = clock.milliseconds();
    };
  }
  static inline const Stopwatch clock;
  static inline std::atomic<double> arrival = 0, quoted = 0;
};

constexpr int kFingerMs = 30;

// From the release of the mouse button to the order's arrival, in milliseconds, a tenth of the orders being faster. In
// Hong Kong's full pad.
inline double clickToWire(const PadControls& pad, int orders) {
  std::vector<double> times;
  for (int i = 0; i < orders; ++i) {
    // Far below the market, and never the same twice in a row.
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00003"_s, .quantity = 1000, .price = 3 + 0.01 * (i % 10)});
    await("the share in the pad", [&] { return pad.price().value() > 0; });
    QAbstractButton& buy = pad.button(textOf(Text::Buy));
    useMouse(buy, QEvent::MouseButtonPress);
    letTimePass(kFingerMs);

    const double begin = Wire::clock.milliseconds();
    useMouse(buy, QEvent::MouseButtonRelease);
    await("the answer to an order", [&] { return pad.code().text().isEmpty(); });
    times.push_back(Wire::arrival - begin);
  }
  return fastTenth(times);
}
