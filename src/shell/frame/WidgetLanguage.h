// The font for the program's texts, and the language of the words that come with the widgets: "Copy" and "Paste" in a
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
