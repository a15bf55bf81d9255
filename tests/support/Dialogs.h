// Acting in modal dialogs, which hold up the code that opens them.
#pragma once

#include <QApplication>
#include <QTimer>
#include <QWidget>

#include <functional>

// `act` runs in the modal dialog that appears next, and has to end it.
inline void inNextDialog(std::function<void(QWidget&)> act) {
  auto* watch = new QTimer(qApp);
  const QPointer<QWidget> before = QApplication::activeModalWidget();
  QObject::connect(watch, &QTimer::timeout, watch, [watch, before, act = std::move(act)] {
    QWidget* dialog = QApplication::activeModalWidget();
    if (!dialog || dialog == before || !dialog->isVisible()) return;
    watch->stop();
    watch->deleteLater();
    act(*dialog);
  });
  watch->start(0);
}
