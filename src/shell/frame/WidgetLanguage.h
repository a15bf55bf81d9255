// The letters of the program's texts, and the words that come with the widgets themselves: "Copy" and "Paste" in a
// field's menu, the days of a calendar.
#pragma once

#include <QTranslator>

#include <memory>

class WidgetLanguage {
 public:
  void use(int language);

 private:
  std::unique_ptr<QTranslator> texts_;
};
