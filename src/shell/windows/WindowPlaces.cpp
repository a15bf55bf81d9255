#include "shell/windows/WindowPlaces.h"

#include <QApplication>
#include <QEvent>
#include <QTimer>

#include <numeric>

#include "platform/UsersTurn.h"
#include "platform/windows/Placement.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/windows/DefaultLayout.h"

using namespace std::chrono_literals;

namespace {

constexpr int kRefit = 1;

CMdiBackground& theDesktop() { return theApp().mainFrame().desktop(); }

std::vector<CChildFrame*> childFrames() {
  std::vector<CChildFrame*> frames;
  for (platform::MdiFrame* child : theDesktop().frames())
    if (auto* frame = qobject_cast<CChildFrame*>(child)) frames.push_back(frame);
  return frames;
}

Zone zoneOf(const CChildFrame& frame) { return frame.row().zone.value_or(theApp().GetZone()); }

WindowNeeds needsOf(const CChildFrame& frame) {
  return {frame.isSizable() ? frame.smallestSize() : frame.place().size(), !frame.isSizable()};
}
// When its home was saved, a window needed no more than that: the words of another language may be longer.
WindowNeeds usualNeedsOf(const CChildFrame& frame) {
  const QSize home = frame.home().size();
  return {frame.isSizable() ? frame.smallestSize().boundedTo(home) : home, !frame.isSizable()};
}

bool isEnlarged(const CChildFrame& frame) { return frame.GetActiveView() && frame.GetActiveView()->zoomType() > 0; }

// Allows small differences, since what a window needs changes a little from one day to the next.
bool isNearly(const QRect& a, const QRect& b) {
  constexpr int kLittle = 8;
  return (a.topLeft() - b.topLeft()).manhattanLength() <= kLittle &&
         (a.bottomRight() - b.bottomRight()).manhattanLength() <= kLittle;
}

constexpr int kFixedWeight = 4;  // a pad is worse to cover than a list

bool shareAZone(const WindowRow& a, const WindowRow& b) {
  return a.isInEveryZone() || b.isInEveryZone() || a.zone == b.zone;
}

// The windows that can be on screen together with this one.
std::vector<platform::Obstacle> obstaclesTo(const CChildFrame& frame) {
  std::vector<platform::Obstacle> obstacles;
  for (const CChildFrame* other : childFrames())
    if (other != &frame && other->state() == CChildFrame::State::Normal && shareAZone(frame.row(), other->row()))
      obstacles.push_back({other->place(), other->isSizable() ? 1 : kFixedWeight});
  return obstacles;
}

// Whether at least half of the window's upper left quarter is in sight there, with its title and first rows.
bool isNoticed(const CChildFrame& frame, const QRect& place) {
  if (place.size().expandedTo(frame.smallestSize()) != place.size()) return false;
  const QRect beginning(place.topLeft(), place.size() / 2);
  QRegion seen = beginning & theDesktop().sight();
  for (const platform::MdiFrame* above : theDesktop().frames()) {
    if (above == &frame) break;
    if (!above->isHidden() && above->state() == CChildFrame::State::Normal) seen -= above->place();
  }
  const auto area = [](int sum, const QRect& part) { return sum + part.width() * part.height(); };
  return 2 * std::accumulate(seen.begin(), seen.end(), 0, area) >= area(0, beginning);
}

}  // namespace

bool WindowPlaces::Fitted::isOpen() const { return frame && !frame->isClosed(); }

std::map<WindowKind, DefaultPlace> WindowPlaces::defaultPlaces(Zone zone, const CChildFrame* asked) const {
  std::map<WindowKind, WindowNeeds> needs;
  const auto count = [&](const CChildFrame& frame) {
    const auto place = defaultPlaceOf(frame.row().kind);
    if (place && frame.row().zone.value_or(zone) == zone) needs.try_emplace(*place, needsOf(frame));
  };
  // One window of each kind counts: first `asked`, then those of the default layout.
  if (asked) count(*asked);
  for (const Fitted& fitted : fitted_)
    if (fitted.isOpen()) count(*fitted.frame);
  for (const CChildFrame* frame : childFrames()) count(*frame);
  for (const Fitted& fitted : fitted_)
    if (!fitted.isOpen() && fitted.row->zone.value_or(zone) == zone)
      needs.try_emplace(*defaultPlaceOf(fitted.row->kind), fitted.usual);
  return fitDefaultLayout(theDesktop().sight().size(), needs);
}

void WindowPlaces::place(CChildFrame& frame) {
  if (gathered_) return gathered_->push_back(&frame);
  if (returnsToDefault(frame)) return;
  const QRect sight = theDesktop().sightBesideBars();
  const auto obstacles = obstaclesTo(frame);
  if (const auto wanted = defaultPlaceOf(frame.row().kind)) {
    const QRect place = defaultPlaces(zoneOf(frame), &frame)[*wanted].place;
    if (sight.contains(place) && platform::covered(place, obstacles) == 0) return frame.setPlace(place);
  }
  const QSize size = frame.isSizable() ? frame.place().size().boundedTo(sight.size()) : frame.place().size();
  QRect place = platform::leastCovering(size, sight, obstacles);
  // Moves a list down from a pad's buttons, as far as its smallest height allows.
  const int lowestTop = frame.isSizable() ? place.bottom() + 1 - frame.smallestSize().height() : place.top();
  for (const auto& [pad, weight] : obstacles) {
    const int top = pad.bottom() + 1 + platform::kFrameGap;
    const bool isOverButtons = weight == kFixedWeight && place.intersects(pad) && place.top() > pad.top();
    if (isOverButtons && top <= lowestTop) place.setTop(top);
  }
  frame.setPlace(place);
}

void WindowPlaces::bringIntoSight(CChildFrame& frame) {
  if (gathered_ || returnsToDefault(frame)) return;
  const QRect sight = theDesktop().sight(), place = frame.place(), whole = platform::movedInto(sight, place);
  if (whole != place && sight.contains(place.topLeft()))
    frame.isSizable() ? frame.setPlace(whole) : frame.adaptToContent(CChildFrame::Wholly);
  if (frame.place() != frame.home()) refitSoon();
}

const platform::MdiFrame* WindowPlaces::underMouse() {
  return platform::MdiFrame::around(QApplication::widgetAt(QCursor::pos()));
}

void WindowPlaces::showBesideActive(CChildFrame& frame, const platform::MdiFrame* pointed) {
  // To lie on the active window or under the mouse is worse than to lie on others.
  constexpr int kHiddenWeight = 16, kClickWeight = 10000;
  constexpr QMargins kAroundClick(20, 20, 20, 20);
  const platform::MdiFrame* active = theDesktop().activeFrame();
  if (gathered_ || !active || active == &frame || frame.isHidden()) return;
  if (frame.state() != CChildFrame::State::Normal) return;
  // A mouse over the free desktop is about to click nothing.
  const bool takesClick = pointed && pointed != &frame && underMouse() == &frame;
  if (!takesClick && (isNoticed(frame, frame.place()) || !theDesktop().isRoomBesideActive())) return;
  const QRect sight = theDesktop().sightBesideBars();
  const QSize size = frame.place().size().expandedTo(frame.smallestSize()).boundedTo(sight.size());
  auto obstacles = obstaclesTo(frame);
  obstacles.push_back({active->place(), kHiddenWeight});
  const QPoint mouse = theDesktop().viewport()->mapFromGlobal(QCursor::pos()) + sight.topLeft();
  obstacles.push_back({QRect(mouse, mouse) + kAroundClick, kClickWeight});
  const QRect free = platform::leastCovering(size, sight, obstacles);
  frame.giveWay(free);
  std::erase_if(aside_, [&](const Aside& aside) { return !aside.frame || aside.frame == &frame; });
  aside_.push_back({&frame, free});
}

bool WindowPlaces::standsAside(const CChildFrame& frame) const {
  return std::ranges::any_of(aside_,
                             [&](const Aside& aside) { return aside.frame == &frame && aside.place == frame.place(); });
}

void WindowPlaces::bringHome() {
  for (const Aside& aside : aside_)
    if (aside.frame && standsAside(*aside.frame)) aside.frame->giveWay(aside.frame->wanted());
}

bool WindowPlaces::returnsToDefault(CChildFrame& frame) {
  const auto own = std::ranges::find_if(
      fitted_, [&](const Fitted& fitted) { return !fitted.isOpen() && fitted.row == &frame.row(); });
  if (own == fitted_.end()) return false;
  if (own->place != frame.place() || !isAsFitted()) {
    fitted_.clear();
    return false;
  }
  own->frame = &frame;
  fit();
  return true;
}

void WindowPlaces::placeTogether(const std::function<void()>& open) {
  gathered_.emplace();
  open();
  theDesktop().scrollTo({QPoint(), theDesktop().sight().size()});  // a window beyond the edge may have scrolled it
  auto frames = std::exchange(gathered_, std::nullopt).value_or(std::vector<QPointer<CChildFrame>>());
  std::erase_if(frames, [](const auto& frame) { return !frame || frame->isClosed(); });

  fitted_.clear();
  if (frames.empty())
    // Windows of both zones stand where one zone had put them, and that zone must be recognised first. If it is the
    // global one, Hong Kong is recognised at the second try.
    for (const Zone zone : {Zone::HongKong, Zone::Global, Zone::HongKong})
      if (!recogniseDefault(zone, Sizes::Now)) recogniseDefault(zone, Sizes::Saved);
  std::vector<CChildFrame*> others;
  for (CChildFrame* frame : frames) {
    const WindowKind kind = frame->row().kind;
    const auto isOfKind = [kind](const Fitted& fitted) { return fitted.row->kind == kind; };
    if (defaultPlaceOf(kind) && std::ranges::none_of(fitted_, isOfKind))
      fitted_.push_back({frame, &frame->row(), usualNeedsOf(*frame)});
    else
      others.push_back(frame);
  }
  fit();
  for (CChildFrame* frame : others) place(*frame);
  sight_ = theDesktop().sight();
  scaleIntoSight();
  theDesktop().installEventFilter(this);
}

// Fits a layout from a larger screen: each window's place is scaled to this one, and its home stays.
void WindowPlaces::scaleIntoSight() {
  constexpr QSize kReach(2 * look::kCaption, 2 * look::kCaption);  // enough to drag a window by, beside a scroll bar
  const std::vector<CChildFrame*> frames = childFrames();
  const auto isInReach = [=, this](const CChildFrame* frame) {
    return sight_.contains(QRect(frame->home().topLeft(), kReach));
  };
  if (std::ranges::all_of(frames, isInReach)) return;
  QRect room = sight_;
  for (const CChildFrame* frame : frames) room |= frame->home();
  for (CChildFrame* frame : frames) {
    const QRect part = platform::scaled(frame->home(), room.size(), sight_.size());
    const QSize size = frame->isSizable() ? part.size().expandedTo(frame->smallestSize()) : frame->place().size();
    frame->standTemporarily(platform::movedInto(sight_, {part.topLeft(), size}));
  }
}

bool WindowPlaces::recogniseDefault(Zone zone, Sizes sizes) {
  std::vector<Fitted> found;
  std::map<WindowKind, WindowNeeds> needs;
  QRect desktop;
  for (CChildFrame* frame : childFrames()) {
    const auto place = defaultPlaceOf(frame->row().kind);
    if (!place || frame->row().zone.value_or(zone) != zone) continue;
    const bool isNow = sizes == Sizes::Now;
    if (!needs.try_emplace(*place, isNow ? needsOf(*frame) : usualNeedsOf(*frame)).second) return false;
    // A sizable window may just have grown to what it needs, so its home counts.
    const QRect lies = isNow && !frame->isSizable() ? frame->place() : frame->home();
    found.push_back({frame, &frame->row(), usualNeedsOf(*frame), lies});
    desktop |= found.back().place;
  }
  const auto places = fitDefaultLayout(desktop.size(), needs);
  if (found.size() != places.size()) return false;
  // Leaves out windows of both zones that were recognised with the other zone.
  std::erase_if(found, [this](const Fitted& shared) {
    return std::ranges::any_of(fitted_, [&](const Fitted& known) { return known.frame == shared.frame; });
  });
  for (Fitted& fitted : found) {
    const DefaultPlace& given = places.at(*defaultPlaceOf(fitted.row->kind));
    if (!isNearly(given.place, fitted.place)) return false;
    fitted.isUnderneath = given.isUnderneath;
  }
  std::ranges::move(found, std::back_inserter(fitted_));
  return true;
}

void WindowPlaces::fit() {
  fitOnce();
  fitOnce();  // what has become narrower may need more height
}

void WindowPlaces::fitOnce() {
  std::map<WindowKind, DefaultPlace> places[] = {defaultPlaces(Zone::HongKong), defaultPlaces(Zone::Global)};
  const bool placesShared = isDefaultOnScreen();
  bool isNewOrder = false;
  for (Fitted& fitted : fitted_) {
    if (!fitted.isOpen() || (fitted.row->isInEveryZone() && !placesShared)) continue;
    if (!isEnlarged(*fitted.frame)) fitted.usual = needsOf(*fitted.frame);
    const DefaultPlace& given = places[zoneOf(*fitted.frame).isGlobal()][*defaultPlaceOf(fitted.frame->row().kind)];
    fitted.place = given.place;
    const bool isAside = standsAside(*fitted.frame);
    const QRect stood = fitted.frame->place();
    fitted.frame->setPlace(given.place);
    if (isAside) fitted.frame->giveWay(stood);
    isNewOrder |= std::exchange(fitted.isUnderneath, given.isUnderneath) != given.isUnderneath;
  }
  // Sends all windows without room to the back, so that a window that has room again lies above them.
  for (const Fitted& fitted : fitted_)
    if (isNewOrder && fitted.isOpen() && fitted.isUnderneath && !fitted.frame->isActive())
      theDesktop().sendToBack(*fitted.frame);
}

bool WindowPlaces::isAsFitted() const {
  const auto isReplaced = [this](const Fitted& closed) {
    return std::ranges::any_of(childFrames(), [&](const CChildFrame* other) {
      const auto isOther = [other](const Fitted& fitted) { return fitted.row == &other->row(); };
      return closed.place.contains(other->place().center()) && shareAZone(*closed.row, other->row()) &&
             std::ranges::none_of(fitted_, isOther);
    });
  };
  return std::ranges::all_of(fitted_, [&](const Fitted& fitted) {
    return fitted.isOpen() ? fitted.frame->home() == fitted.place : !isReplaced(fitted);
  });
}

bool WindowPlaces::isDefaultUntouched() const {
  return !fitted_.empty() && fitted_.size() == childFrames().size() && std::ranges::all_of(fitted_, &Fitted::isOpen) &&
         isAsFitted();
}

void WindowPlaces::refitSoon() { platform::post(targetId(), kRefit); }

qintptr WindowPlaces::onMessage(platform::Message&) {
  platform::settleForms();
  const QRect sightBefore = std::exchange(sight_, theDesktop().sight());
  const bool isOtherDesktop = sightBefore.size() != sight_.size();
  if (isOtherDesktop)
    for (CChildFrame* frame : childFrames()) frame->desktopResized(sightBefore);
  if (!isAsFitted()) fitted_.clear();
  if (!fitted_.empty()) fit();
  if (isOtherDesktop) bringHome();
  if (!isDefaultOnScreen()) makeRoom();
  return 0;
}

bool WindowPlaces::isDefaultOnScreen() const {
  return std::ranges::any_of(fitted_, [](const Fitted& fitted) { return fitted.row->zone == theApp().GetZone(); });
}

void WindowPlaces::makeRoom() {
  std::vector<CChildFrame*> frames = childFrames();
  std::erase_if(frames, [this](const CChildFrame* frame) {
    return frame->isHidden() || frame->state() != CChildFrame::State::Normal || standsAside(*frame);
  });
  std::vector<platform::Grown> grown;
  for (const CChildFrame* frame : frames) {
    const QSize size = frame->wanted().size();
    grown.push_back(
        {frame->home(), frame->wanted(), frame->isSizable() ? frame->smallestSize().boundedTo(size) : size});
  }
  platform::makeRoom(grown, theDesktop().sight());
  for (size_t i = 0; i < frames.size(); ++i)
    if (grown[i].place != frames[i]->place()) frames[i]->giveWay(grown[i].place);
}

// When a locked screen is opened, a maximised window first has its normal size. Windows are fitted after a delay then:
// at that size, some would go under others.
bool WindowPlaces::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::Resize) return false;
  const CMainFrame& window = theApp().mainFrame();
  const bool isOnItsWay = window.isMaximized() && window.size() == window.normalGeometry().size();
  isOnItsWay ? QTimer::singleShot(300ms, this, &WindowPlaces::refitSoon) : refitSoon();
  return false;
}
