// A small window with the time in large figures, which grow with it. While it is open, the status bar shows the date
// alone.
#pragma once

#include <QDateTime>

#include "platform/Clock.h"
#include "shell/views/CProcessorView.h"

class CClockView : public CProcessorView {
  Q_OBJECT

 public:
  CClockView();

  void OnInitialUpdate() override;
  QString shownTime() const;
  QSize sizeHint() const override { return {208, 65}; }

 protected:
  void paintEvent(QPaintEvent* event) override;

 private:
  QDateTime m_shown;
  platform::Timer m_timer;
};
