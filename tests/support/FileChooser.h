// A user who answers every save dialog with the same file.
#pragma once

#include <QApplication>
#include <QFile>
#include <QFileDialog>
#include <QLineEdit>
#include <QTemporaryDir>
#include <QTimer>

class FileChooser : public QObject {
 public:
  FileChooser() { qApp->installEventFilter(this); }

  QByteArray content() const {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
  }

  const QTemporaryDir folder;
  QString path = folder.filePath(QStringLiteral("list.csv"));
  QStringList proposed;  // the name that each dialog came up with

 protected:
  bool eventFilter(QObject* object, QEvent* event) override {
    auto* dialog = event->type() == QEvent::Show ? qobject_cast<QFileDialog*>(object) : nullptr;
    if (!dialog) return false;
    proposed << QFileInfo(dialog->selectedFiles().value(0)).fileName();
    dialog->findChild<QLineEdit*>()->setText(path);
    QTimer::singleShot(0, dialog, [dialog] { dialog->QDialog::done(QDialog::Accepted); });
    return false;
  }
};
