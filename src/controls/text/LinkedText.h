// A label with links. The Tab key goes from one link to the next.
#pragma once

#include <QLabel>

class LinkedText : public QLabel {
 public:
  explicit LinkedText(const QString& html = {});

 protected:
  void focusInEvent(QFocusEvent* event) override;
  bool focusNextPrevChild(bool next) override;
};
