#include "look/Look.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLabel>
#include <QPainter>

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

// Hong Kong's comma stands in the middle of its square, the mainland's at the lower left.
TEST(Look, EachChineseKeepsItsOwnCharactersAfterAChangeOfLanguage) {
  const auto comma = [](look::Language language) {
    QApplication::setFont(look::font(12, QFont::Normal, language));
    QImage picture(40, 40, QImage::Format_Grayscale8);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.setFont(look::font(32));
    painter.drawText(picture.rect(), Qt::AlignCenter, QStringLiteral("，"));
    return picture;
  };
  const QImage hongKong = comma(look::Language::TraditionalChinese);
  const QImage mainland = comma(look::Language::SimplifiedChinese);
  EXPECT_NE(hongKong, mainland);
  EXPECT_EQ(comma(look::Language::TraditionalChinese), hongKong);
  EXPECT_EQ(comma(look::Language::SimplifiedChinese), mainland);
}
