#include "shell/app/MainFramePlace.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

#include "model/storages/CAccountStorage.h"
#include "shell/views/LayoutEntry.h"

namespace {

constexpr int shownMaximised = 3;  // as other versions of the program write it; everything else is shown as it was

int distance(const QRect& screen, const QRect& place) {
  const QPoint way = movedInto(screen, place).topLeft() - place.topLeft();
  return way.manhattanLength();
}

QRect nearestScreen(const QRect& place) {
  const auto screens = QGuiApplication::screens();
  const auto nearest = std::ranges::min_element(
      screens, {}, [&](const QScreen* screen) { return distance(screen->availableGeometry(), place); });
  return (*nearest)->availableGeometry();
}

}  // namespace

QRect movedInto(const QRect& screen, const QRect& place) {
  const int left = std::max(screen.left(), std::min(place.left(), screen.right() + 1 - place.width()));
  const int top = std::max(screen.top(), std::min(place.top(), screen.bottom() + 1 - place.height()));
  return QRect(QPoint(left, top), place.size());
}

void showMainFrame(QWidget& frame, const CAccountStorage& settings) {
  const CAccountSettings* saved = settings.GetSetting(QStringLiteral("HV_POS_MnFrm"));
  const LayoutEntry entry = saved ? LayoutEntry::parse(saved->SettingValue) : LayoutEntry();
  if (!entry.place.isEmpty()) frame.setGeometry(movedInto(nearestScreen(entry.place), entry.place));
  if (entry.place.isEmpty() || entry.zoom == shownMaximised)
    frame.showMaximized();
  else
    frame.show();
}
