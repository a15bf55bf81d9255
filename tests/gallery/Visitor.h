// A user who looks at every dialog that comes up, has its picture taken, and goes on.
#pragma once

#include <QElapsedTimer>
#include <QObject>
#include <QPointer>
#include <QTimer>

class Pictures;
class QDialog;

class Visitor : public QObject {
 public:
  explicit Visitor(Pictures& pictures);

  // The name of the next pictures.
  void setName(const QString& name) { name_ = name; }
  // The visitor presses the default button, or else cancels.
  void setAgrees(bool agrees) { agrees_ = agrees; }

 private:
  void look();

  Pictures& pictures_;
  QString name_;
  bool agrees_ = false;
  QPointer<QDialog> seen_, done_;
  QElapsedTimer sinceSeen_;
  QTimer timer_;
};
