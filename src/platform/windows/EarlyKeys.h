// Leads keys to the dialog that the user has just opened, though it does not have the keyboard yet. X11 sends them to
// the window behind it until then, and Qt drops what comes there: 101.5 would arrive as 1.5. Here the first of them
// waits for the dialog, and the others behind it.
//
// A key that Qt had read together with the one that opened or closed the dialog can't be saved. Then none counts until
// the hand has rested: no figure is better than half of one. A dialog that begins with a figure rather stays closed
// (Application::isTypingOn): hands that type on without looking would fill it in with the next one.
#pragma once

#include <QAbstractNativeEventFilter>
#include <QKeyEvent>
#include <QWidget>

namespace platform {

class EarlyKeys : public QAbstractNativeEventFilter {
 public:
  bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;
  void noteArrival(const QKeyEvent& key);  // at a window
  // While a key is at work: the next one has been read with it, and a dialog that opens now would miss it. Never so
  // where X11 reports no keys.
  bool isNextRead() const { return pressed_ != Press() && pressed_ != arrived_; }

 private:
  // Two that come over a slow line together went down at the same time.
  struct Press {
    quint32 time = 0;
    quint32 key = 0;
    friend bool operator==(const Press&, const Press&) = default;
  };

  WId front_ = 0;  // the dialog that was in front at the last press
  Press pressed_, arrived_;
  bool isTorn_ = false;
};

}  // namespace platform
