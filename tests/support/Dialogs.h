// Acting in modal dialogs, which hold up the code that opens them.
#pragma once

#include <gtest/gtest.h>

#include <QApplication>
#include <QTimer>
#include <QWidget>
#include <QWindow>

#include <functional>

#include "platform/windows/KeyboardPlace.h"
#include "support/Wait.h"

// `act` runs in the modal dialog that appears next, and has to end it. Dialogs of later tests are none of its business.
inline void inNextDialog(std::function<void(QWidget&)> act) {
  auto* watch = new QTimer(qApp);
  const QPointer<QWidget> before = platform::frontDialog();
  const auto* test = testing::UnitTest::GetInstance()->current_test_info();
  QObject::connect(watch, &QTimer::timeout, watch, [watch, before, test, act = std::move(act)] {
    if (test != testing::UnitTest::GetInstance()->current_test_info()) return watch->deleteLater();
    QWidget* dialog = platform::frontDialog();
    if (!dialog || dialog == before || !dialog->isVisible()) return;
    watch->stop();
    watch->deleteLater();
    act(*dialog);
  });
  watch->start(0);
}

// Waits until the widget's window hears the keys.
inline void awaitKeyboard(QWidget& widget) {
  widget.activateWindow();
  ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == widget.window()->windowHandle(); }));
}
