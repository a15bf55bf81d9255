#include "shell/views/KeyboardGrip.h"

#include <QPainter>

#include "platform/windows/MdiFrame.h"

KeyboardGrip::KeyboardGrip(platform::MdiFrame& frame, Purpose purpose)
    : QWidget(&frame),
      frame_(frame),
      purpose_(purpose),
      placeBefore_(frame.place()),
      focusBefore_(frame.focusWidget()) {
  setAttribute(Qt::WA_DeleteOnClose);
  setGeometry(frame.rect());
}

void KeyboardGrip::start(platform::MdiFrame& frame, Purpose purpose) {
  auto* grip = new KeyboardGrip(frame, purpose);
  grip->show();
  grip->setFocus();
}

bool KeyboardGrip::takeKey(const QKeyEvent& key) {
  const int pixels = key.modifiers() & Qt::ControlModifier ? 1 : 8;
  switch (key.key()) {
    case Qt::Key_Left:
      step({-pixels, 0});
      break;
    case Qt::Key_Right:
      step({pixels, 0});
      break;
    case Qt::Key_Up:
      step({0, -pixels});
      break;
    case Qt::Key_Down:
      step({0, pixels});
      break;
    case Qt::Key_Escape:
      frame_.setPlace(placeBefore_);
      [[fallthrough]];
    case Qt::Key_Return:
    case Qt::Key_Enter:
      end();
  }
  return true;
}

void KeyboardGrip::step(const QPoint& by) {
  QRect place = frame_.place();
  if (purpose_ == Move)
    place.translate(by);
  else
    place.setSize((place.size() + QSize(by.x(), by.y())).expandedTo(frame_.smallestSize()));
  frame_.setPlace(place);
  setGeometry(frame_.rect());
}

void KeyboardGrip::end() {
  if (focusBefore_) focusBefore_->setFocus();
  close();
}

void KeyboardGrip::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.setPen(QPen(look::kFocus, 4));
  painter.drawRect(rect());
}
