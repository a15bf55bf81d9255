#include "platform/windows/ShownSince.h"

#include <QVariant>

#include "platform/Clock.h"
#include "platform/windows/MdiFrame.h"

namespace platform {
namespace {

constexpr char kShownAt[] = "shownAt";

std::chrono::milliseconds shownAt(const QWidget& widget) {
  return std::chrono::milliseconds(widget.property(kShownAt).toLongLong());
}

}  // namespace

void noteShown(QWidget& widget) {
  if (widget.isWindow() || MdiFrame::cast(&widget)) widget.setProperty(kShownAt, qlonglong(steadyNow().count()));
}

bool hasStoodSince(std::chrono::milliseconds time, const QWidget& widget) {
  const MdiFrame* frame = MdiFrame::around(&widget);
  return shownAt(*widget.window()) < time && (!frame || shownAt(*frame) < time);
}

}  // namespace platform
