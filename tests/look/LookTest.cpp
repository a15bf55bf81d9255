#include "look/Look.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLabel>

// The same character has another shape on the mainland than in Hong Kong.
TEST(Look, FontsOfWidgetsFollowTheLanguageOfTheProgram) {
  QApplication::setFont(look::font(12));
  QLabel side;
  side.setFont(look::font(29, QFont::Bold));
  side.show();
  for (const auto& [language, family] : {std::pair(look::Language::SimplifiedChinese, "Noto Sans CJK SC"),
                                         std::pair(look::Language::TraditionalChinese, "Noto Sans CJK HK")}) {
    QApplication::setFont(look::font(12, QFont::Normal, language));
    QApplication::processEvents();
    EXPECT_EQ(side.font().families().value(1).toStdString(), family);
    EXPECT_EQ(side.font().pixelSize(), 29);
  }
}
