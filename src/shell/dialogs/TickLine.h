// A box to tick with a caption that may take several lines.
#pragma once

#include <QCheckBox>
#include <QWidget>

class QLabel;

class TickLine : public QWidget {
 public:
  explicit TickLine(const QString& caption);
  void setCaption(const QString& caption);
  QCheckBox& box() { return *box_; }

 protected:
  void mouseReleaseEvent(QMouseEvent* event) override;

 private:
  QCheckBox* box_;
  QLabel* caption_;
};
