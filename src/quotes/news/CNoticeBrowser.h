// A pane for HTML that the server has sent. Its page is made with the first text: news open by themselves, and the
// engine's start must not hold up a user who is typing an order.
#pragma once

#include <QWidget>

class QLabel;
class WebPage;

class CNoticeBrowser : public QWidget {
 public:
  CNoticeBrowser();

  // Adds to what is shown, under a title that screen readers read out.
  void Write(const QString& title, const QString& html);
  // Empties the pane, and shows the hint in it.
  void ClearDocument(const QString& hint = {});

 private:
  QString text_;
  QLabel* const hint_;
  WebPage* page_ = nullptr;
};
