// A user who looks at every dialog that comes up, has its picture taken and closes it again.
#pragma once

#include <QObject>
#include <QPointer>
#include <QTimer>

#include <functional>
#include <map>

class Pictures;
class QDialog;

class Visitor : public QObject {
 public:
  explicit Visitor(Pictures& pictures);

  // The name of the next pictures. Without one, a dialog is named after its class.
  void setName(const QString& name) { name_ = name; }
  // What to do with dialogs of a class, after the picture; others are cancelled.
  void answer(const QString& className, std::function<void(QDialog&)> act) { answers_[className] = std::move(act); }

 private:
  void look();

  Pictures& pictures_;
  QString name_;
  std::map<QString, std::function<void(QDialog&)>> answers_;
  QPointer<QDialog> seen_;
  QTimer timer_;
};
