// A text that moves up line by line. It rests for a while when its first line has reached the top of the control.
//
//   news.setPeriods(30, 2500);
//   news.SetText(texts[0]);
//   connect(&news, &CScrollerCtrl::scrolledOut, this, [this] { news.SetText(next()); });
#pragma once

#include <QTimer>
#include <QWidget>

class CScrollerCtrl : public QWidget {
  Q_OBJECT
 public:
  explicit CScrollerCtrl(QWidget* parent = nullptr);

  void SetText(const QString& text);  // takes the place of the old text, wherever that has got to
  // A wrapped text has a copy of itself right below it. A text that is not wrapped leaves, then comes back from below.
  void setWrap(bool wrap) { wrap_ = wrap; }
  void setPeriods(int stepMs, int pauseMs);
  void SetTextFont(const QString& face, int points, QFont::Weight weight);  // instead of the window's font

 signals:
  void scrolledOut();

 protected:
  void paintEvent(QPaintEvent* event) override;
  void showEvent(QShowEvent* event) override;
  void hideEvent(QHideEvent* event) override;

 private:
  void step();
  int textHeight() const;
  void DrawTickerText(QPainter& p, int top) const;

  QString text_;
  bool wrap_ = true;
  int top_ = 0;  // of the text, from the top of the widget
  QTimer steps_, pause_;
};
