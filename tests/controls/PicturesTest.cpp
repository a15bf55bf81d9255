// Paints the two lists of the design and all controls in their states, for eyes.
#include <gtest/gtest.h>

#include <QDir>

#include "controls/ControlsSheet.h"
#include "controls/SampleLists.h"

TEST(GridPicture, All) {
  qApp->setStyle(new look::Style);
  qApp->setPalette(qApp->style()->standardPalette());
  const QString folder = QStringLiteral(HALVEX_BINARY_DIR "/pictures/");
  QDir().mkpath(folder);
  for (const bool chinese : {false, true}) {
    qApp->setFont(
        look::font(12, QFont::Normal, chinese ? look::Language::TraditionalChinese : look::Language::English));
    for (int zoom = 0; zoom < 3; ++zoom) {
      RecordGrid<const SampleOrder> orders;
      RecordGrid<const SampleHolding> holdings;
      fillOrders(orders, chinese);
      fillHoldings(holdings, chinese);
      orders.setZoom(zoom);
      holdings.setZoom(zoom);
      orders.resize(1430, 430);
      holdings.resize(575 + 200 * zoom, 220 + 80 * zoom);
      orders.choose(2);
      const QString name = QStringLiteral("%1-%2.png").arg(QStringLiteral("SML").at(zoom)).arg(chinese ? u"zh" : u"en");
      EXPECT_TRUE(orders.grab().save(folder + QStringLiteral("orders-") + name));
      EXPECT_TRUE(holdings.grab().save(folder + QStringLiteral("holdings-") + name));
    }
  }
}

TEST(ControlsPicture, AllStates) {
  qApp->setStyle(new look::Style);
  qApp->setPalette(qApp->style()->standardPalette());
  const struct {
    const char* name;
    look::Language language;
    int zoom;
    qreal scale;
  } sheets[] = {{"S-en", look::Language::English, 0, 1},
                {"S-zh", look::Language::TraditionalChinese, 0, 1},
                {"L-zh", look::Language::TraditionalChinese, 2, 1},
                {"S-en-150", look::Language::English, 0, 1.5},
                {"S-zh-200", look::Language::TraditionalChinese, 0, 2}};
  const QString name = QStringLiteral(HALVEX_BINARY_DIR "/pictures/%1-%2.png");
  for (const auto& sheet : sheets) {
    EXPECT_TRUE(controlsSheet(sheet.language, sheet.zoom, sheet.scale).save(name.arg("controls", sheet.name)));
    EXPECT_TRUE(largeControlsSheet(sheet.language, sheet.zoom, sheet.scale).save(name.arg("large", sheet.name)));
  }
}
