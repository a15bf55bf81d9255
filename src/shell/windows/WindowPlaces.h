// Finds a place for windows that have none saved: their place in the default layout, or else where they cover least.
#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>

#include <functional>
#include <optional>
#include <vector>

#include "platform/Messages.h"

class CChildFrame;

class WindowPlaces : public QObject, public platform::MessageTarget {
 public:
  void place(CChildFrame& frame);
  // For one that comes back to its own place: it may have been smaller there, or the screen larger. A whole layout
  // comes back as it was.
  void bringIntoSight(CChildFrame& frame);
  // The windows that `open` opens are placed when all are there, since the default layout depends on their sizes.
  void placeTogether(const std::function<void()>& open);
  // After a change of the desktop, of the language or of a window's size. The default layout is fitted anew, until the
  // user changes it; in a layout of their own, windows give way to those that have grown, and come back.
  // This comes behind whatever the windows have been told before.
  void refitSoon();

 protected:
  bool eventFilter(QObject* desktop, QEvent* event) override;
  qintptr onMessage(platform::Message& message) override;

 private:
  struct Fitted {
    QPointer<CChildFrame> frame;
    QRect place;
    bool isUnderneath = false;  // until the user calls for it
  };

  bool isAsFitted() const;
  void fit();
  void makeRoom();

  std::optional<std::vector<QPointer<CChildFrame>>> gathered_;
  std::vector<Fitted> fitted_;
  QRect sight_;  // of the desktop, when windows were last fitted to it
};
