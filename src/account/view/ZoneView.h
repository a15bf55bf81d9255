// What the windows on the account of one zone share: a row of fields and buttons, and below it whatever they show.
// A window keeps the account that it was opened with. If there was none, it stays empty and sends nothing.
#pragma once

#include "account/view/TradingAccount.h"
#include "shell/views/CProcessorView.h"

class GridView;
class QPushButton;
class QVBoxLayout;

class ZoneView : public CProcessorView {
 public:
  // The focus begins at the window's focus proxy.
  void OnInitialUpdate() override { setFocus(); }
  QSize sizeHint() const override;

 protected:
  // `size` is what it opens with at zoom level S, when no place is saved for it.
  ZoneView(Zone zone, QSize size);

  // From left to right, in as many lines as the window's width makes them take.
  QPushButton* addButton(int textId, std::optional<look::Icon> icon, std::function<void()> clicked);
  void addField(int labelId, QWidget* field);
  void addToBar(QWidget* control) { addToBar(control, control); }
  // From top to bottom. Lists share the height that the others leave.
  void addPart(QWidget* part, int stretch = 0);
  void addList(GridView* list);

  const Zone zone_;
  const std::optional<TradingAccount> account_;

 private:
  void addToBar(QWidget* widget, QWidget* control);

  const QSize size_;
  QVBoxLayout* const parts_;
  QWidget* const bar_;
  QWidget* lastInBar_ = nullptr;  // the last control there that Tab reaches
};
