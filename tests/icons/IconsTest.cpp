#include <gtest/gtest.h>

#include <QDir>
#include <QImage>
#include <QPainter>

#include "model/records/OrderStatus.h"
#include "resources/icons/Pictures.h"
#include "resources/icons/ResourceIcons.h"

namespace {

bool isBlank(const QImage& image) {
  for (int y = 0; y < image.height(); ++y)
    for (int x = 0; x < image.width(); ++x)
      if (qAlpha(image.pixel(x, y))) return false;
  return true;
}

// All that can stand in a window, under the names of the sheet.
std::vector<std::pair<QString, QIcon>> allIcons() {
  std::vector<std::pair<QString, QIcon>> icons;
  for (int icon = 0; icon <= int(look::Icon::Question); ++icon)
    icons.emplace_back(QString::number(icon), look::signIcon(look::Icon(icon)));
  for (const Picture* picture :
       {&Picture::program, &Picture::banner, &Picture::mark, &Picture::badges, &Picture::megaHub, &Picture::infocast})
    icons.emplace_back(QStringLiteral("picture"), picture->icon());
  return icons;
}

}  // namespace

// The sheet is for eyes: build/pictures/icons.png.
TEST(Icons, CanBeSeenAtEverySize) {
  constexpr int columns = 10, width = 120, height = 50;
  const auto icons = allIcons();
  QImage sheet(2 * columns * width, 2 * height * int(icons.size() / columns + 1), QImage::Format_RGB32);
  sheet.setDevicePixelRatio(2);
  sheet.fill(look::kWindow);
  QPainter p(&sheet);
  p.setFont(look::font(look::kSizes[0].small));
  QPoint at(4, 0);
  for (const auto& [name, icon] : icons) {
    p.drawText(at + QPoint(0, 12), name);
    int x = 0;
    for (const look::Sizes& zoom : look::kSizes) {
      EXPECT_FALSE(isBlank(icon.pixmap(QSize(zoom.icon, zoom.icon), 1).toImage()))
          << name.toStdString() << " at " << zoom.icon;
      p.drawPixmap(at + QPoint(x, 16), icon.pixmap(QSize(zoom.icon, zoom.icon), 2));
      x += zoom.icon + 6;
    }
    at = at.x() + 2 * width > columns * width + 4 ? QPoint(4, at.y() + height) : at + QPoint(width, 0);
  }
  p.end();
  QDir().mkpath(HALVEX_BINARY_DIR "/pictures");
  EXPECT_TRUE(sheet.save(HALVEX_BINARY_DIR "/pictures/icons.png"));
}

TEST(Icons, EachStatusOfAnOrderHasOne) {
  for (const int id : kOrderStatusIcons) EXPECT_TRUE(resourceShape(id)) << id;
}
