#include "gallery/Visitor.h"

#include <QApplication>
#include <QDialog>
#include <QPushButton>

#include "gallery/Pictures.h"
#include "platform/windows/KeyboardPlace.h"

Visitor::Visitor(Pictures& pictures) : pictures_(pictures) {
  connect(&timer_, &QTimer::timeout, this, &Visitor::look);
  timer_.start(30);
}

void Visitor::look() {
  auto* dialog = qobject_cast<QDialog*>(platform::frontDialog());
  if (!dialog || !dialog->isVisible() || dialog == done_) return;
  if (dialog != seen_) {
    seen_ = dialog;
    sinceSeen_.start();
  }
  if (sinceSeen_.elapsed() < 300) return;  // for what it asks the server
  done_ = dialog;
  pictures_.take(*dialog, name_);
  if (!agrees_) return dialog->done(QDialog::Rejected);
  for (QPushButton* button : dialog->findChildren<QPushButton*>())
    if (button->isDefault() && button->isEnabled()) return button->click();
  dialog->accept();
}
