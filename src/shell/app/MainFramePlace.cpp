#include "shell/app/MainFramePlace.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

#include "model/storages/CAccountStorage.h"
#include "platform/windows/Placement.h"
#include "shell/views/LayoutEntry.h"

namespace {

constexpr int shownMaximised = 3;  // in saved layouts; all other values mean a normal window

// Title bar and border, whose sizes are not known before the window has been shown.
constexpr QMargins kSystemFrame{4, 32, 4, 4};

QRect nearestScreen(const QRect& place) {
  const auto distance = [&](const QScreen* screen) {
    return (platform::movedInto(screen->availableGeometry(), place).topLeft() - place.topLeft()).manhattanLength();
  };
  return std::ranges::min(QGuiApplication::screens(), {}, distance)->availableGeometry();
}

}  // namespace

void showMainFrame(QWidget& frame, const CAccountStorage& settings) {
  const CAccountSettings* saved = settings.GetSetting(QStringLiteral("HV_POS_MnFrm"));
  const LayoutEntry entry = saved ? LayoutEntry::parse(saved->SettingValue) : LayoutEntry();
  // A maximised window gets this place, too, for when it is restored.
  const QRect wanted = entry.place.isEmpty() ? frame.geometry() : entry.place;
  const QRect screen = nearestScreen(wanted).marginsRemoved(kSystemFrame);
  frame.setGeometry(platform::movedInto(screen, {wanted.topLeft(), wanted.size().boundedTo(screen.size())}));
  if (entry.place.isEmpty() || entry.zoom == shownMaximised)
    frame.showMaximized();
  else
    frame.show();
}
