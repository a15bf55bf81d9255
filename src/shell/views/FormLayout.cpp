#include "shell/views/FormLayout.h"

#include <QFrame>
#include <QGridLayout>
#include <QLabel>
#include <QPushButton>

#include "look/Look.h"

namespace {

QGridLayout* makeGrid(QWidget& form, int margin, int across, int down) {
  auto* grid = new QGridLayout(&form);
  grid->setContentsMargins(margin, margin, margin, margin);
  grid->setHorizontalSpacing(across);
  grid->setVerticalSpacing(down);
  return grid;
}

}  // namespace

QGridLayout* padGrid(QWidget& form) { return makeGrid(form, 8, 4, look::kSizes[0].gap); }

QGridLayout* dialogGrid(QWidget& form) { return makeGrid(form, 16, 8, 30 - look::kDialogField); }

QWidget* groupHeading(FormTexts& texts, int textId) {
  auto* heading = new QWidget;
  auto* rule = new QFrame;
  rule->setFrameShape(QFrame::HLine);
  rule->setFrameShadow(QFrame::Plain);
  QPalette colours = rule->palette();
  colours.setColor(QPalette::WindowText, look::kHair);
  rule->setPalette(colours);
  auto* line = new QHBoxLayout(heading);
  line->setContentsMargins(0, 0, 0, 0);
  line->setSpacing(6);
  line->addWidget(texts.caption(new QLabel, textId));
  line->addWidget(rule, 1);
  return heading;
}

QPushButton* dialogButton(const QString& caption) {
  auto* button = new QPushButton(caption);
  button->setMinimumWidth(76);
  button->setFixedHeight(look::kDialogField);
  button->setAutoDefault(true);  // Enter presses it while it has the focus
  return button;
}

QHBoxLayout* dialogButtons(std::initializer_list<QPushButton*> buttons) {
  auto* row = new QHBoxLayout;
  row->setSpacing(8);
  row->addStretch(1);
  for (QPushButton* button : buttons) row->addWidget(button);
  return row;
}
