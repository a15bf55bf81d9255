// The frame of every window on the desktop, with its zoom and help buttons. Alt with "-", or the right mouse button on
// the caption, opens a menu of all that the caption does.
#pragma once

#include <functional>
#include <vector>

#include "platform/windows/MdiFrame.h"
#include "shell/windows/WindowCatalogue.h"

class CProcessorView;

class CChildFrame : public platform::MdiFrame {
  Q_OBJECT

 public:
  explicit CChildFrame(platform::MdiArea& area, const WindowRow& row);

  const WindowRow& row() const { return row_; }
  // The page on screen. Frames with one view have it as their content.
  virtual CProcessorView* GetActiveView() const;
  // Everything on the frame that hears what all windows are told: its view, or each of its pages.
  virtual std::vector<CProcessorView*> GetPages() const;

  // Called once, while the view is still whole: whoever keeps the window lets go of it.
  void whenClosed(std::function<void()> forget) { forget_.push_back(std::move(forget)); }

  QWidget* view() const override;
  std::optional<look::Icon> icon() const override;
  look::ZoneColours colours() const override;
  CaptionButtons captionButtons() const override;

  // The size at level S is that to which the window goes back: enlarged, it has others give way.
  void applyRestoredZoom();
  // A form that can't be sized ends with its order button, which must not lie below the desktop, and its orders are to
  // be seen beside it: it is shown at the largest level for which there is room, up to the chosen one.
  void limitZoom();
  // Such a form stays in sight if it was, and comes back to its size and place when there is room again.
  void desktopResized(const QRect& sightBefore);

 protected:
  void zoomPressed(int level) override;
  void helpPressed() override;
  void OnMDIActivate() override;
  bool mayClose() override;
  void closed() override;
  qintptr onMessage(platform::Message& message) override;
  bool event(QEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;

 private:
  // Does what gives the parts of the window other sizes.
  void resizeParts(const std::function<void()>& change, InSight inSight = AsBefore);
  void limitZoomAnew();  // from the chosen level down
  void showSystemMenu(const QPoint& at);
  void nameParts();

  const WindowRow& row_;
  std::vector<std::function<void()>> forget_;
};
