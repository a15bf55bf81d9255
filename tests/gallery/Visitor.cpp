#include "gallery/Visitor.h"

#include <QApplication>
#include <QDialog>

#include "gallery/Pictures.h"

Visitor::Visitor(Pictures& pictures) : pictures_(pictures) {
  connect(&timer_, &QTimer::timeout, this, &Visitor::look);
  timer_.start(30);
}

void Visitor::look() {
  auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
  if (!dialog || !dialog->isVisible() || dialog == seen_) return;
  seen_ = dialog;
  const QString className = QString::fromLatin1(dialog->metaObject()->className());
  pictures_.take(*dialog, name_.isEmpty() ? className : name_);
  const auto found = answers_.find(className);
  found == answers_.end() ? dialog->reject() : found->second(*dialog);
}
