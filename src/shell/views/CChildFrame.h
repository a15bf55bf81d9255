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
  // All views on the frame: the only one, or each page.
  virtual std::vector<CProcessorView*> GetPages() const;

  // Calls `forget` once, when the window closes and its view is still complete.
  void whenClosed(std::function<void()> forget) { forget_.push_back(std::move(forget)); }

  QWidget* view() const override;
  QString spokenTitle() const override;  // with the market of a global window, which else tells it by its colours
  std::optional<look::Icon> icon() const override;
  look::ZoneColours colours() const override;
  CaptionButtons captionButtons() const override;

  // Applies the restored zoom level. A form is first sized for level S, the size to which it goes back later.
  void applyRestoredZoom();
  // Shows a form that can't be sized at the largest level, up to the chosen one, at which the desktop has room for all
  // of it and for an order book beside or below it.
  void limitZoom();
  // Called when the desktop has another size: chooses that level anew, keeps the form in sight if it was, and puts it
  // back when there is room again.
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
  // Runs `change`, which gives the parts of the window other sizes, and adapts the frame.
  void resizeParts(const std::function<void()>& change, InSight inSight = AsBefore);
  void limitZoomAnew();  // from the chosen level down
  void showSystemMenu(const QPoint& at);
  void nameParts();

  const WindowRow& row_;
  std::vector<std::function<void()>> forget_;
};
