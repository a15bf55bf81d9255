// Finds a place for windows that have none saved: their place in the default layout, or else where they cover least.
#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "platform/Messages.h"
#include "shell/windows/DefaultLayout.h"

class CChildFrame;
namespace platform {
class MdiFrame;
}
struct WindowRow;

class WindowPlaces : public QObject, public platform::MessageTarget {
 public:
  void place(CChildFrame& frame);
  // Moves a reopened window into sight: it may have grown since its place was saved, or the desktop may be smaller. A
  // whole layout keeps its places, unless some window is out of reach there: see `scaleIntoSight`.
  void bringIntoSight(CChildFrame& frame);
  // Places a window that has opened by itself: below the active one or, if it would be hidden there or come under the
  // mouse, beside it. There it stays until it closes: nothing moves under the user's hand. The next time it opens at
  // its own place. `pointed` lay under the mouse before.
  void showBesideActive(CChildFrame& frame, const platform::MdiFrame* pointed);
  static const platform::MdiFrame* underMouse();
  bool standsAside(const CChildFrame& frame) const;
  // Places the windows that `open` opens when all are there, since the default layout depends on their sizes.
  void placeTogether(const std::function<void()>& open);
  // Called after a change of the desktop, of the language or of a window's size. Fits the default layout again, unless
  // the user has changed it; in a layout of their own, windows give way to those that have grown, and come back. Runs
  // after all messages that the windows have been sent before.
  void refitSoon();
  // True while the default layout is as it was opened, with its windows and no others.
  bool isDefaultUntouched() const;

 protected:
  bool eventFilter(QObject* desktop, QEvent* event) override;
  qintptr onMessage(platform::Message& message) override;

 private:
  struct Fitted {
    QPointer<CChildFrame> frame;
    const WindowRow* row;
    WindowNeeds usual;  // at zoom level S: this room is kept for it while it is closed
    QRect place;
    bool isUnderneath = false;  // until the user brings it up

    bool isOpen() const;
  };

  std::map<WindowKind, DefaultPlace> defaultPlaces(Zone zone, const CChildFrame* asked = nullptr) const;
  // False when the user has moved a window of the default layout, or has another one in the place of a closed one.
  bool isAsFitted() const;
  bool isDefaultOnScreen() const;  // for one zone: the other may have a layout of the user's own
  // True when the window returns to its place in the default layout, which is kept free while it is closed. If it opens
  // elsewhere, the layout is the user's own.
  bool returnsToDefault(CChildFrame& frame);
  // Whether the windows of a zone lie as in the default layout, which is then fitted as such. With their saved sizes,
  // it is also recognised on another screen or in another language, where forms have other sizes now.
  enum class Sizes { Now, Saved };
  bool recogniseDefault(Zone zone, Sizes sizes);
  void scaleIntoSight();
  void bringHome();
  void fit();
  void fitOnce();
  void makeRoom();

  std::optional<std::vector<QPointer<CChildFrame>>> gathered_;
  std::vector<Fitted> fitted_;
  struct Aside {
    QPointer<CChildFrame> frame;
    QRect place;  // when the user moves the window, it no longer stands aside
  };
  std::vector<Aside> aside_;
  QRect sight_;  // of the desktop, when windows were last fitted to it
};
