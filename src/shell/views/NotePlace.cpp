#include "shell/views/NotePlace.h"

#include <QCursor>
#include <QPushButton>

#include <vector>

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CMdiBackground.h"

QPoint placeOfNote(const QSize& size, const QWidget* subject, const QRegion& otherNotes) {
  constexpr int kMargin = 8;
  CMainFrame& mainFrame = theApp().mainFrame();
  const auto inMainFrame = [&](const QWidget& part) { return QRect(part.mapTo(&mainFrame, QPoint()), part.size()); };
  const QRect all = inMainFrame(mainFrame.desktop()) - QMargins(kMargin, kMargin, kMargin, kMargin);
  std::vector<int> lefts = {all.right() + 1 - size.width(), all.left()},
                   tops = {all.bottom() + 1 - size.height(), all.top()};
  const auto placeOf = [&](const QWidget* frame) {
    if (!frame) return QRegion();
    const QRect place = inMainFrame(*frame);
    lefts.insert(lefts.end(), {place.left() - kMargin - size.width(), place.right() + kMargin});
    tops.insert(tops.end(), {place.top() - kMargin - size.height(), place.bottom() + kMargin});
    return QRegion(place);
  };
  const QRect mouse = QRect(mainFrame.mapFromGlobal(QCursor::pos()), QSize(1, 1)) + QMargins(32, 32, 32, 32);
  const QWidget* active = mainFrame.desktop().activeFrame();
  const QRegion inUse = placeOf(active) + mouse, about = placeOf(subject);
  QRegion buttons = mouse;  // of the window in use, for one that leaves no room beside it
  if (active)
    for (const auto* button : active->findChildren<QPushButton*>())
      if (button->isVisible()) buttons += inMainFrame(*button);
  for (const QRegion& taken : {inUse + about + otherNotes, inUse + about, inUse, buttons})
    for (const int left : lefts)
      for (const int top : tops)
        if (const QRect place({left, top}, size); all.contains(place) && !taken.intersects(place)) return {left, top};
  return {lefts.front(), tops.front()};  // no free place: lower right, away from where lists begin
}
