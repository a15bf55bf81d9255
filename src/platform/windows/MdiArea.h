// The desktop of the main frame, with its child frames.
#pragma once

#include <QAbstractScrollArea>
#include <QRegion>

#include <vector>

#include "platform/windows/MdiFrame.h"

namespace platform {

class MdiArea : public QAbstractScrollArea {
 public:
  explicit MdiArea(QWidget* parent = nullptr);
  ~MdiArea() override;

  // All frames, hidden ones included, the topmost first. A copy, for walks that may close or raise some.
  std::vector<MdiFrame*> frames() const { return frames_; }
  MdiFrame* activeFrame() const { return active_; }
  // Asks each frame whether it may close (see MdiFrame). False as soon as one is to stay.
  bool agreesToCloseAll();
  // Closes all frames without a question. All are gone on return.
  void closeAll();

  void cascade();
  void tile();
  void arrangeMinimised();
  void sendToBack(MdiFrame& frame);
  // Scrolls until this part of the desktop is in sight, or as much of it as there is room for.
  void scrollTo(const QRect& place);
  // Scrolls until this field is in sight, also in a part of a window that scrolls by itself.
  void scrollToField(QWidget& field);
  // The part of the desktop that is in sight when it needs no scroll bars.
  QRect sight() const { return {origin(), maximumViewportSize()}; }
  // The part that is in sight now, beside whatever scroll bars there are.
  QRect sightBesideBars() const { return {origin(), viewport()->size()}; }

  // True when a frame that lies below the active one can be seen beside it. Never when that is maximised.
  bool isRoomBesideActive() const;

  // Ctrl+F4 closes the active frame, Ctrl+F6 and Ctrl+Tab go to the next one, with Shift to the one before. The main
  // window calls this when it has no hotkey for the key.
  bool takeKey(const QKeyEvent& key);

  // The frame that was last brought to the top, and what was in sight of it until then.
  struct Raised {
    const MdiFrame* frame = nullptr;  // only compared
    int press = 0;
    QRegion seen;
  };
  const Raised& raised() const { return raised_; }

 protected:
  virtual void paintDesktop(QPainter& painter, const QRect& desktop);

  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void scrollContentsBy(int dx, int dy) override;
  void keyPressEvent(QKeyEvent* event) override;

 private:
  friend class Application;
  friend class FrameCaption;
  friend class MdiFrame;

  void add(MdiFrame& frame);
  void remove(MdiFrame& frame);
  // Brings the frame to the top and makes it the active one. `withFocus` gives it the keyboard, too: not when the focus
  // or a click has activated it.
  void activate(MdiFrame& frame, bool withFocus);
  void showOnTop(MdiFrame& frame);
  void showBesideActive(MdiFrame& frame);
  void bringIntoSight(const MdiFrame& frame);
  void activateAnother(MdiFrame& leaving);
  void setActive(MdiFrame* frame);
  void goTo(MdiFrame& next);

  QPoint origin() const;
  QRect minimisedPlace(int slot) const;
  int freeMinimisedSlot() const;
  std::vector<MdiFrame*> shown(MdiFrame::State state) const;
  // `keepView` keeps the part that is in sight, though the bars could go.
  void updateScrollBars(bool keepView = false);

  bool has(const MdiFrame& frame) const;  // false when another has closed it
  std::vector<MdiFrame*> frames_;         // the topmost first
  std::vector<MdiFrame*> round_;          // in the order in which they were opened, as Ctrl+Tab goes
  MdiFrame* active_ = nullptr;
  ptrdiff_t raisedFrom_ = 0;           // where the active frame lay before Ctrl+Tab brought it to the top
  const MdiFrame* leaving_ = nullptr;  // the frame that closes, still shown while another takes its place
  int opened_ = 0;
  Raised raised_;
};

}  // namespace platform
