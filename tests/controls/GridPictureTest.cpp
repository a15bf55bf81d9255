// Paints the two lists of the design and the numeric edit in its states, for eyes and for a few checks.
#include <gtest/gtest.h>

#include <QDir>

#include "controls/SampleLists.h"
#include "controls/edit/CFloatEdit.h"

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

TEST(GridPicture, NumericEdit) {
  qApp->setStyle(new look::Style);
  qApp->setPalette(qApp->style()->standardPalette());
  qApp->setFont(look::font(12));
  QWidget pad;
  pad.resize(150 * 6 + 20, 100);
  std::array<CFloatEdit*, 12> edits;
  for (int i = 0; i < 12; ++i) {
    const int zoom = i / 6 * 2;
    edits[i] = new CFloatEdit(&pad);
    edits[i]->setDecimals(3);
    edits[i]->SetValue(1062.5);
    edits[i]->setFont(look::font(look::kSizes[zoom].figure, QFont::Bold));
    edits[i]->setGeometry(10 + i % 6 * 150, 10 + i / 6 * 30, 84 + 28 * zoom, look::kSizes[zoom].field);
  }
  for (int i : {0, 6}) {
    look::setInvalid(*edits[i + 2], true);
    edits[i + 3]->setReadOnly(true);
    edits[i + 4]->setEnabled(false);
    edits[i + 5]->SetTextColor(look::kDown);
  }
  pad.show();
  QApplication::setActiveWindow(&pad);
  edits[1]->setFocus();
  EXPECT_TRUE(pad.grab().save(QStringLiteral(HALVEX_BINARY_DIR "/pictures/edits.png")));
}
