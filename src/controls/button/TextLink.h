// A word that is clicked like a link, by the mouse or by Space.
#pragma once

#include <QAbstractButton>

class TextLink : public QAbstractButton {
  Q_OBJECT

 public:
  explicit TextLink(QWidget* parent = nullptr);

  QSize sizeHint() const override;

 protected:
  void paintEvent(QPaintEvent* event) override;
};
