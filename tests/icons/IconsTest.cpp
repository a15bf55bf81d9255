#include <gtest/gtest.h>

#include <QDir>
#include <QImage>
#include <QPainter>

#include "resources/icons/ResourceIcons.h"

namespace {

bool isBlank(const QImage& image) {
  for (int y = 0; y < image.height(); ++y)
    for (int x = 0; x < image.width(); ++x)
      if (qAlpha(image.pixel(x, y))) return false;
  return true;
}

}  // namespace

// Every number that windows ask for. The sheet is for eyes: build/pictures/icons.png.
TEST(Icons, AreThereForEveryNumberAndSize) {
  const int ids[] = {353, 354, 357, 358, 379, 423, 466, 474, 475, 476, 477, 492, 493, 494, 495, 517, 518, 533, 540, 541,
                     542, 543, 544, 545, 546, 547, 549, 550, 551, 552, 554, 555, 556, 558, 559, 560, 562, 563, 564, 571,
                     572, 573, 581, 582, 583, 589, 594, 600, 601, 602, 608, 612, 613, 614, 615, 616, 618, 626, 627, 628,
                     629, 636, 645, 646, 648, 649, 650, 656, 659, 660, 682, 699, 701, 711, 718, 719,
                     // status of an order
                     388, 386, 387, 390, 391, 392, 393, 415, 405, 406, 407, 417, 394, 395, 396, 408, 409, 410, 459, 400,
                     401, 414, 402, 403, 404, 416, 398, 397, 385, 32515, 418, 419, 413};
  constexpr int columns = 10, width = 120, height = 50;
  QImage sheet(2 * columns * width, 2 * height * int(std::size(ids) / columns + 1), QImage::Format_RGB32);
  sheet.setDevicePixelRatio(2);
  sheet.fill(look::kWindow);
  QPainter p(&sheet);
  p.setFont(look::font(look::kSizes[0].small));
  QPoint at(4, 0);
  for (int id : ids) {
    EXPECT_FALSE(resourceSize(id).isEmpty()) << id;
    const QIcon icon = resourceIcon(id);
    p.drawText(at + QPoint(0, 12), QString::number(id));
    int x = 0;
    for (const look::Sizes& zoom : look::kSizes) {
      EXPECT_FALSE(isBlank(icon.pixmap(QSize(zoom.icon, zoom.icon), 1).toImage())) << id << " at " << zoom.icon;
      p.drawPixmap(at + QPoint(x, 16), icon.pixmap(QSize(zoom.icon, zoom.icon), 2));
      x += zoom.icon + 6;
    }
    at = at.x() + 2 * width > columns * width + 4 ? QPoint(4, at.y() + height) : at + QPoint(width, 0);
  }
  p.end();
  QDir().mkpath(HALVEX_BINARY_DIR "/pictures");
  EXPECT_TRUE(sheet.save(HALVEX_BINARY_DIR "/pictures/icons.png"));

  QPixmap picture;
  EXPECT_FALSE(LoadPngResource(1, picture));
  EXPECT_TRUE(LoadPngResource(628, picture));
}
