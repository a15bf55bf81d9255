// A sentence with links, which the keyboard reaches one by one.
#pragma once

#include <QLabel>

class LinkedText : public QLabel {
 public:
  explicit LinkedText(const QString& html = {});

 protected:
  void focusInEvent(QFocusEvent* event) override;
  bool focusNextPrevChild(bool next) override;
};
