// A window inside the main frame: a painted caption and border around any widget.
//
//   auto* frame = new CChildFrame(area);   // belongs to the area, hidden so far
//   frame->setContent(view);
//   frame->setPlace({300, 120, 600, 440});
//   frame->activate();                     // shows it, on top and with the focus
//
// A derived class overrides what the caption shows and what the buttons do.
#pragma once

#include <QPointer>
#include <QWidget>

#include <array>
#include <optional>

#include "look/Look.h"
#include "platform/Messages.h"

namespace platform {

class FrameCaption;
class MdiArea;

// Lays out all nested forms now. Each reports its new size to the form around it by an event, so the size of a window
// is only final after the last of these events.
void settleForms();

class MdiFrame : public QWidget, public MessageTarget {
  Q_OBJECT

 public:
  enum class State { Normal, Minimised, Maximised };
  struct Boxes {
    bool minimise = true, maximise = true;
  };
  // Beside the system's buttons a caption may have the zoom levels and a question mark.
  struct CaptionButtons {
    bool zoom = false, help = false;
    int level = 0;  // the zoom level that shows as pressed
    std::array<QString, 3> levels = {"S", "M", "L"};
    int largest = 2;              // the largest level for which there is room
    std::array<QString, 4> tips;  // of the levels, then of the question mark
  };

  explicit MdiFrame(MdiArea& area);
  ~MdiFrame() override;

  // The frame around a widget; null when there is none.
  static MdiFrame* around(const QObject* object);
  static MdiFrame* cast(const QWidget* widget);

  MdiArea& area() const { return area_; }
  void setContent(QWidget* content);
  QWidget* content() const { return content_; }

  // Where the frame stands when it is neither minimised nor maximised: in the coordinates of the desktop, whatever is
  // scrolled.
  QRect place() const { return place_; }
  void setPlace(const QRect& place);
  // Makes the frame as large as its content and title want to be.
  void fitContent();
  QSize smallestSize() const;  // to which the user can size it
  // Call this when the content needs another room than before. A frame that can't be sized fits its content, any other
  // has at least its smallest size. The frame stays in sight as far as it was, or wholly; when it needs less again, it
  // goes back to its home.
  enum InSight { AsBefore, Wholly };
  void adaptToContent(InSight inSight = AsBefore);
  // Where the frame was put, and where it would stand with what it needs now if it were alone.
  QRect home() const { return place_ == adapted_ ? home_ : place_; }
  QRect wanted() const { return place_ == adapted_ ? wanted_ : place_; }
  // Moves the frame for another one that has grown. Its home and its wanted place stay.
  void giveWay(const QRect& place) { adapt(home(), wanted(), place); }
  // Moves the frame while the desktop has no room for it at its home.
  void standTemporarily(const QRect& place) { adapt(home(), place, place); }
  // Moves the frame back to where the mouse has taken hold of it. False when the mouse does not hold it.
  bool takeBackMove();

  State state() const { return state_; }
  void setState(State state);
  bool isActive() const;
  // Shows the frame on top and gives it the focus, whatever state it was in.
  void activate();

  void setBoxes(Boxes boxes);
  Boxes boxes() const { return boxes_; }
  void setSizable(bool sizable);
  bool isSizable() const { return sizable_; }
  // For a form of one size: the user can't size, minimise or maximise it.
  void fixSize() { setSizable(false), setBoxes({.minimise = false, .maximise = false}); }
  // The user can't move, size, minimise, maximise or close a locked frame; the program can.
  void setLocked(bool locked);
  bool isLocked() const { return locked_; }

  // False when the user has been asked, and wants the frame to stay: something would be lost with it.
  bool agreesToClose();
  // Asks agreesToClose(). If so, the window ends: its dialogs are over and nothing reaches it any more. False when it
  // stays. On return the frame may be freed.
  bool closeFrame();
  // Closes the frame by a message: in order with all others, and never inside a handler of the frame.
  void postClose();
  // True for a frame that has closed, and is only kept until a handler of its own has returned: ask after every dialog.
  bool isClosed() const { return closed_; }

  // Draws the caption anew: after a change of the language, of the zoom level or of a page.
  void updateCaption();

  // What the caption shows. A frame with several pages answers for the current one.
  virtual QWidget* view() const { return content_; }
  virtual QString title() const;
  virtual QString spokenTitle() const { return title(); }  // for screen readers
  virtual std::optional<look::Icon> icon() const { return std::nullopt; }
  virtual look::ZoneColours colours() const { return look::kZoneA; }
  virtual CaptionButtons captionButtons() const { return {}; }

 protected:
  friend class Application;
  friend class FrameCaption;
  friend class MdiArea;

  virtual void zoomPressed(int) {}
  virtual void helpPressed() {}
  virtual bool mayClose() { return true; }
  // Called while everything is still there: the place to save the layout and to free what the window held.
  virtual void closed() {}
  virtual void OnMDIActivate() {}
  QSize fittingSize() const;  // as large as its content and title want it
  // A derived class that handles messages passes on what it does not know.
  qintptr onMessage(Message& message) override;

  void setVisible(bool visible) override;
  void closeEvent(QCloseEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  bool focusNextPrevChild(bool next) override;

 private:
  bool canResize() const { return sizable_ && !locked_ && state_ == State::Normal; }
  int grip() const;
  Qt::Edges edgesAt(const QPoint& position) const;
  void adapt(const QRect& home, const QRect& wanted, const QRect& place);
  void moveTo(const QRect& place);
  void applyGeometry();
  void layOut();
  void giveFocus();
  void end();

  MdiArea& area_;
  FrameCaption* caption_ = nullptr;
  QPointer<QWidget> content_;
  QRect place_;
  QRect home_, wanted_;  // valid while place_ is adapted_
  QRect adapted_;
  int minimisedSlot_ = 0;  // the number of its place in the row of minimised frames
  State state_ = State::Normal;
  Boxes boxes_;
  bool sizable_ = true, locked_ = false, asking_ = false, closed_ = false;
  Qt::Edges pulled_;
  QPoint pulledFrom_;
  QRect placeBefore_;
};

}  // namespace platform
