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
  // For one that comes back to its own place: it may have been smaller there, or the screen larger. A whole layout
  // comes back as it was, or closer together where a window would be out of reach.
  void bringIntoSight(CChildFrame& frame);
  // One that has come by itself lies below the one in use. Where that would hide it, or where it would come under the
  // mouse, it stands beside it for this time, and stays there: nothing moves under the user's hand. The next time it
  // opens at its own place. `pointed` lay under the mouse before.
  void showBesideActive(CChildFrame& frame, const platform::MdiFrame* pointed);
  static const platform::MdiFrame* underMouse();
  bool standsAside(const CChildFrame& frame) const;
  // The windows that `open` opens are placed when all are there, since the default layout depends on their sizes.
  void placeTogether(const std::function<void()>& open);
  // After a change of the desktop, of the language or of a window's size. The default layout is fitted anew, until the
  // user changes it; in a layout of their own, windows give way to those that have grown, and come back.
  // This comes behind whatever the windows have been told before.
  void refitSoon();
  // The default layout stands as it was opened, with its windows and no others.
  bool isDefaultUntouched() const;

 protected:
  bool eventFilter(QObject* desktop, QEvent* event) override;
  qintptr onMessage(platform::Message& message) override;

 private:
  struct Fitted {
    QPointer<CChildFrame> frame;
    const WindowRow* row;
    WindowNeeds usual;  // at its smallest level: the room that is kept for it while it is closed
    QRect place;
    bool isUnderneath = false;  // until the user calls for it

    bool isOpen() const;
  };

  std::map<WindowKind, DefaultPlace> defaultPlaces(Zone zone, const CChildFrame* asked = nullptr) const;
  bool isAsFitted() const;
  bool isDefaultOnScreen() const;  // the other zone may have it, while this one has a layout of the user's own
  // The default layout keeps the room of those that are closed, for when they come back to where they were. Another
  // window may take it: then the layout is the user's own.
  bool takeBack(CChildFrame& frame);
  // One that was saved as it was goes on as the default layout, also on another screen, or in another language: then
  // its forms stood there in other sizes.
  enum class Sizes { Now, Saved };
  bool recogniseDefault(Zone zone, Sizes sizes);
  void drawTogether();
  void bringHome();
  void fit();
  void fitOnce();
  void makeRoom();

  std::optional<std::vector<QPointer<CChildFrame>>> gathered_;
  std::vector<Fitted> fitted_;
  struct Aside {
    QPointer<CChildFrame> frame;
    QRect place;  // until the user moves it: that is its own one then
  };
  std::vector<Aside> aside_;
  QRect sight_;  // of the desktop, when windows were last fitted to it
};
