// The program's mark at the top of the dialogs for logon and registration.
#pragma once

#include <QLabel>

class LogonBanner : public QWidget {
 public:
  explicit LogonBanner(int height);

  // A notice below the mark.
  void setNotice(const QString& text) { notice_->setText(text); }

 protected:
  void paintEvent(QPaintEvent* event) override;

 private:
  QLabel* notice_;
};
