#include "account/view/ZoneView.h"

#include <QBoxLayout>
#include <QLabel>

#include "controls/button/ImageButtons.h"
#include "controls/grid/GridView.h"
#include "shell/views/FlowLayout.h"
#include "shell/views/FormZoom.h"

ZoneView::ZoneView(Zone zone, QSize size)
    : zone_(zone), account_(TradingAccount::of(zone)), size_(size), parts_(new QVBoxLayout(this)), bar_(new QWidget) {
  captionButtons = {.zoom = true};
  auto* flow = new FlowLayout(bar_);
  flow->setContentsMargins(6, 5, 6, 5);
  flow->setSpacing(4);
  parts_->setContentsMargins({});
  parts_->setSpacing(0);
  parts_->addWidget(bar_);
  bar_->hide();
}

QSize ZoneView::sizeHint() const {
  return {zoomedWidth(size_.width(), zoomType()), zoomedHeight(size_.height(), zoomType())};
}

QPushButton* ZoneView::addButton(int textId, std::optional<look::Icon> icon, std::function<void()> clicked) {
  auto* button = texts.caption(new CQuorvinButton, textId);
  if (icon) button->setIcon(look::icon(*icon));
  connect(button, &QPushButton::clicked, this, std::move(clicked));
  addToBar(button);
  return button;
}

void ZoneView::addField(int labelId, QWidget* field) {
  auto* label = texts.caption(new QLabel, labelId);
  look::setTextColour(*label, look::kInkSoft);
  auto* pair = new QWidget;
  auto* row = new QHBoxLayout(pair);
  row->setContentsMargins(2, 0, 6, 0);
  row->setSpacing(6);
  row->addWidget(label);
  row->addWidget(field);
  addToBar(pair, field);
}

void ZoneView::addToBar(QWidget* widget, QWidget* control) {
  control->setFixedHeight(look::kDialogField);
  bar_->layout()->addWidget(widget);
  bar_->show();
  if (control->focusPolicy() == Qt::NoFocus) return;
  if (lastInBar_) setTabOrder(lastInBar_, control);
  lastInBar_ = control;
}

void ZoneView::addPart(QWidget* part, int stretch) { parts_->addWidget(part, stretch); }

void ZoneView::addList(GridView* list) {
  texts.add([list] { list->retranslate(); });
  addPart(list, 1);
}
