// A user at an order pad. They act through the main window, as mouse and keyboard do.
#pragma once

#include "orders/OrdersFixture.h"
#include "orders/confirm/COrderConfirm.h"
#include "orders/pad/PadControls.h"
#include "platform/windows/KeyboardPlace.h"
#include "shell/views/CMdiBackground.h"
#include "support/AlertWatch.h"
#include "support/Hands.h"
#include "support/PadControls.h"

class PadFixture : public OrdersFixture {
 protected:
  static constexpr WindowKind Full = WindowKind::OrderInputHKG, Long = WindowKind::OrderInputLongHKG,
                              Oco = WindowKind::OrderInputOCO, Quick = WindowKind::OrderInputQuickHKG;

  PadControls openPad(WindowKind kind) {
    const PadControls pad(*open<COrderTicketView>(kind));
    settleAll();
    sent();
    return pad;
  }
  // As the menu opens it: in its pool, and as the target where there is none.
  PadControls openTarget(WindowKind kind) {
    const PadControls pad(dynamic_cast<COrderTicketView&>(*app.OpenWindow(kind)->GetActiveView()));
    settleAll();
    return pad;
  }
  PadControls padInFront() {
    return PadControls(dynamic_cast<COrderTicketView&>(*app.mainFrame().desktop().activeFrame()->view()));
  }
  // With 500 of 00728 at 41.25.
  PadControls filledPad(WindowKind kind) {
    const PadControls pad = openPad(kind);
    enter(pad.code(), "728");
    settleAll();
    sent();
    return pad;
  }
  void close(const PadControls& pad) { pad.view.GetParentFrame()->closeFrame(); }
  // The next one opens as if there had been none.
  void closeForGood(const PadControls& pad) {
    pad.view.positionKey.clear();
    close(pad);
  }

  // An order that a pad is to copy.
  static COrders original(const QByteArray& attributes) {
    return COrders::CreateFromXml(XmlNode::parse("<ROW " + attributes + "/>"));
  }
  static COrders heldOriginal() { return original("Status='101' StatusFlag='" + QByteArray(14, 'N') + "H'"); }

  // Types over what is there, and goes on. The server doesn't answer yet.
  void enter(QLineEdit& field, const QString& text) {
    focus(field);
    field.selectAll();
    type(text);
    press(Qt::Key_Tab);
  }
  void focus(QWidget& field) {
    app.mainFrame().activateWindow();
    EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    field.setFocus();
  }
  // The key comes again because it is held.
  void hold(int key) {
    QKeyEvent again(QEvent::KeyPress, key, Qt::NoModifier, QString(), true);
    QCoreApplication::sendEvent(QApplication::focusWidget()->window()->windowHandle(), &again);
  }
  QPoint middleOf(const QWidget& widget) { return widget.mapTo(&app.mainFrame(), widget.rect().center()); }
  void click(QWidget& widget) {
    QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, middleOf(widget));
  }
  void doubleClick(QWidget& widget) {
    QTest::mouseDClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, middleOf(widget));
  }

  void turnWheel(QWidget& over) {
    const QPoint at = middleOf(over);
    QWheelEvent notch(at, app.mainFrame().mapToGlobal(at), {}, {0, 120}, {}, {}, Qt::NoScrollPhase, false);
    QSpontaneKeyEvent::setSpontaneous(&notch);
    qApp->notify(app.mainFrame().windowHandle(), &notch);
  }
  // Turns the wheel over each control while each of the pad's numbers in turn has the keyboard. Something may change
  // only over that number and its buttons.
  void rollOverAll(const PadControls& pad) {
    const auto shown = [&pad] {
      QStringList texts;
      for (const auto* edit : pad.view.findChildren<QLineEdit*>()) texts << edit->text();
      for (const auto* list : pad.view.findChildren<QComboBox*>()) texts << list->currentText();
      return texts;
    };
    for (const auto& [name, field] : pad.view.fields().all()) {
      if (!field.step || !field.isEditable() || !field.editor->isVisible() || !field.editor->isEnabled()) continue;
      for (QWidget* over : pad.view.findChildren<QWidget*>()) {
        if (!over->isVisible() || !pad::isControl(*over)) continue;
        const bool isOwn = over == field.editor || over == field.number->up || over == field.number->down;
        focus(*field.editor);
        const QStringList before = shown();
        turnWheel(*over);
        EXPECT_EQ(shown() != before, isOwn) << int(name) << ' ' << qPrintable(over->accessibleName());
      }
    }
  }

  // The user confirms each order that `act` leads to, or none. How many they were shown.
  static int confirm(bool accepts, const std::function<void()>& act) {
    int shown = 0;
    QTimer eye;
    QObject::connect(&eye, &QTimer::timeout, [&] {
      auto* confirmation = dynamic_cast<COrderConfirm*>(platform::frontDialog());
      if (!confirmation || !confirmation->isVisible()) return;
      ++shown;
      const platform::Turn user(platform::Turn::User);
      confirmation->done(accepts ? QDialog::Accepted : QDialog::Rejected);
    });
    eye.start(0);
    act();
    return shown;
  }

  void turnToAnotherWindow() {
    app.m_windows.provide<CProcessorView>(WindowKind::NoticeListView);
    app.OpenWindow(WindowKind::NoticeListView)->activate();
  }

  QWidget* focused() { return app.mainFrame().focusWidget(); }
  int ordersSent() const { return int(gate.namesSent().count("ORDERS_CREATE")); }
  testing::AssertionResult lastHas(const char* request, const char* part) const {
    if (lastRequest(request).contains(QLatin1String(part))) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "the last " << request << " is: " << qPrintable(lastRequest(request));
  }
  testing::AssertionResult ordered(const char* part) const { return lastHas("ORDERS_CREATE", part); }
  QStringList alertOf(int textId) const { return {app.GetText(textId)}; }

  AlertWatch alerts;
};
