#include <gtest/gtest.h>

#include <QPainter>

#include "controls/chart/CPieChartWnd.h"
#include "controls/combo/CMultiCombo.h"
#include "controls/text/CMarqueeStatic.h"
#include "controls/text/CPriceStatic.h"
#include "controls/text/CScrollerCtrl.h"
#include "controls/text/FigureGlyphs.h"
#include "look/Look.h"
#include "support/Wait.h"

TEST(FigureGlyphs, DrawWhatThePainterWouldInEveryLanguageAndAtDoubleSize) {
  const QString figure = QStringLiteral("+1,234,567.890%");
  for (const auto language : {look::Language::English, look::Language::TraditionalChinese})
    for (const int scale : {1, 2}) {
      const QFont font = look::font(12, QFont::Bold, language);
      const FigureGlyphs glyphs(font);
      const auto picture = [&](bool byGlyphs) {
        QImage image(140 * scale, 20 * scale, QImage::Format_RGB32);
        image.setDevicePixelRatio(scale);
        image.fill(Qt::white);
        QPainter painter(&image);
        painter.setFont(font);
        byGlyphs ? glyphs.draw(painter, {2, 15}, figure) : painter.drawText(QPointF(2, 15), figure);
        return image;
      };
      ASSERT_TRUE(glyphs.canDraw(figure));
      EXPECT_TRUE(picture(true) == picture(false)) << int(language) << " at " << scale;
      EXPECT_FALSE(glyphs.canDraw(u"1.5 億"));
    }
}

TEST(CPriceStatic, RoundsToItsDecimals) {
  const struct {
    int decimals;
    const char* shown;
  } cases[] = {{0, "12"}, {3, "12.346"}, {4, "12.3456"}, {9, "12.346"}};
  CPriceStatic price;
  for (const auto& c : cases) {
    price.setDecimals(c.decimals);
    price.SetPrice(12.3456);
    EXPECT_EQ(price.text(), c.shown);
  }
}

TEST(CMultiColorStatic, RunsFollowEachOther) {
  CMultiColorStatic line;
  EXPECT_TRUE(line.AppendRun({"A"}));
  EXPECT_TRUE(line.SetRun(1, {"B"}));
  EXPECT_FALSE(line.SetRun(3, {"C"}));
  EXPECT_FALSE(line.SetRun(0, {""}));
  EXPECT_TRUE(line.RemoveRun(0));
  EXPECT_EQ(line.GetRun(0).text, "B");
  EXPECT_FALSE(line.RemoveRun(1));
}

TEST(CMarqueeStatic, RateGivesThePeriod) {
  CMarqueeStatic line;
  line.SetScrollDirection(500);
  EXPECT_EQ(line.period(), 20);
  line.SetScrollDirection(1001);
  EXPECT_EQ(line.period(), 20);
  line.SetScrollDirection(-3);
  EXPECT_EQ(line.period(), 3333);
}

TEST(CScrollerCtrl, TellsEachTimeTheTextHasPassed) {
  CScrollerCtrl news;
  news.setWrap(false);
  news.setPeriods(1, 2);
  news.resize(100, 20);
  int passed = 0;
  QObject::connect(&news, &CScrollerCtrl::scrolledOut, [&] { news.SetText(QString::number(++passed)); });
  news.SetText("Market news");
  news.show();
  EXPECT_TRUE(waitFor([&] { return passed == 2; }));
}

TEST(CMultiCombo, ARowBeginsWithItsFirstColumn) {
  CMultiCombo box;
  box.ResetColumns(3);
  EXPECT_EQ(box.AddColumnText(2, "early"), -1);
  EXPECT_EQ(box.AddColumnText(0, "Buy"), 0);
  EXPECT_EQ(box.AddColumnText(2, "HARBOUR"), 0);
  EXPECT_EQ(box.AddColumnText(0, "Sell"), 1);
  EXPECT_EQ(box.AddColumnText(3, "beyond"), -1);
  EXPECT_EQ(box.count(), 2);
  EXPECT_EQ(box.itemData(0, Qt::AccessibleTextRole), "Buy  HARBOUR");
  box.ResetColumns(1);
  EXPECT_EQ(box.count(), 0);
}

TEST(CPieChartWnd, TakesEachNameOnceAndOnlyRealValues) {
  CPieChartWnd chart;
  EXPECT_TRUE(chart.AddSlice("Stocks", "Stocks", Qt::red, 1));
  EXPECT_FALSE(chart.AddSlice("Stocks", "Stocks", Qt::red, 5));
  EXPECT_FALSE(chart.AddSlice("", "None", Qt::red, 5));
  EXPECT_FALSE(chart.AddSlice("Debt", "Debt", Qt::red, -5));
  EXPECT_FALSE(chart.AddSlice("NaN", "NaN", Qt::red, std::nan("")));
  EXPECT_TRUE(chart.AddSlice("stocks", "stocks", Qt::blue, 1));
  EXPECT_TRUE(chart.AddSlice("Cash", "Cash", Qt::green, 2));
  EXPECT_EQ(chart.total(), 4);
  EXPECT_EQ(chart.share(2), .5);
  chart.RemoveAllSlices();
  EXPECT_EQ(chart.total(), 0);
  EXPECT_EQ(LightenColor(QColor(55, 255, 0), 255 / 2.), QColor(155, 255, 127));
  EXPECT_EQ(DarkenColor(QColor(200, 255, 0), 300), QColor(0, 0, 0));
}
