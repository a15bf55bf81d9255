#include "shell/views/CChildFrame.h"

#include <QAbstractItemView>
#include <QContextMenuEvent>
#include <QMenu>
#include <QShortcut>

#include "controls/ZoneColours.h"
#include "core/AppMessages.h"
#include "platform/windows/MdiArea.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ControlNames.h"
#include "shell/views/KeyboardGrip.h"
#include "shell/views/ProgramDialog.h"

CChildFrame::CChildFrame(platform::MdiArea& area, const WindowRow& row) : MdiFrame(area), row_(row) {
  new QShortcut(
      Qt::ALT | Qt::Key_Minus, this, [this] { showSystemMenu(mapToGlobal(QPoint(0, look::kCaption))); },
      Qt::WidgetWithChildrenShortcut);
}

CProcessorView* CChildFrame::GetActiveView() const { return qobject_cast<CProcessorView*>(content()); }

std::vector<CProcessorView*> CChildFrame::GetPages() const {
  CProcessorView* view = GetActiveView();
  return view ? std::vector{view} : std::vector<CProcessorView*>();
}

QWidget* CChildFrame::view() const {
  if (CProcessorView* page = GetActiveView()) return page;
  return MdiFrame::view();
}

std::optional<look::Icon> CChildFrame::icon() const {
  const CProcessorView* view = GetActiveView();
  return view ? view->captionIcon : std::nullopt;
}

look::ZoneColours CChildFrame::colours() const { return coloursOf(row_.zone.value_or(theApp().GetZone())); }

platform::MdiFrame::CaptionButtons CChildFrame::captionButtons() const {
  const CProcessorView* view = GetActiveView();
  if (!view) return {};
  return {view->captionButtons.zoom,
          view->captionButtons.help,
          view->zoomType(),
          {textOf(Text::SizeSmall), textOf(Text::SizeMedium), textOf(Text::SizeLarge)},
          view->zoomType() < view->chosenZoom() ? view->zoomType() : 2,
          {textOf(Text::SmallLettersTip), textOf(Text::MediumLettersTip), textOf(Text::LargeLettersTip),
           textOf(Text::WindowHelpTip)}};
}

void CChildFrame::zoomPressed(int level) {
  CProcessorView* view = GetActiveView();
  if (!view) return;
  const auto zoom = [&] {
    view->SetZoomType(level);
    view->ApplyZoom();
    limitZoom();
  };
  resizeParts(zoom, isSizable() ? AsBefore : Wholly);  // brings a form wholly into sight, with all its buttons
  theApp().layout().places().refitSoon();
  updateCaption();
}

void CChildFrame::applyRestoredZoom() {
  const auto apply = [this](int largest) {
    for (CProcessorView* page : GetPages()) {
      page->limitZoom(largest);
      page->ApplyZoom();
    }
  };
  const bool isEnlarged = GetActiveView()->zoomType() > 0;
  if (isEnlarged && !isSizable()) {
    apply(0);
    fitContent();
  }
  apply(2);
  limitZoom();
  // A window that can't be sized gets the size that it needs now, as the layout may have been saved in a language with
  // shorter words.
  if (isEnlarged || !isSizable()) adaptToContent();
}

void CChildFrame::limitZoom() {
  CProcessorView* view = GetActiveView();
  if (!view || isSizable() || view->zoomType() == 0) return;
  platform::settleForms();
  const QSize desktop = area().sight().size();
  const auto isTooLarge = [&] {
    return fittingSize().height() > desktop.height() || !hasRoomForBook(desktop, fittingSize());
  };
  while (view->zoomType() > 0 && isTooLarge()) {
    view->limitZoom(view->zoomType() - 1);
    view->ApplyZoom();
    platform::settleForms();
  }
}

void CChildFrame::limitZoomAnew() {
  CProcessorView* view = GetActiveView();
  if (!view || isSizable()) return;
  if (view->zoomType() < view->chosenZoom()) {
    view->SetZoomType(view->chosenZoom());
    view->ApplyZoom();
  }
  limitZoom();
}

void CChildFrame::desktopResized(const QRect& sightBefore) {
  if (!GetActiveView() || isSizable()) return;
  const bool wasInSight = sightBefore.contains(place());
  limitZoomAnew();
  adaptToContent(wasInSight ? Wholly : AsBefore);
  updateCaption();
}

QString CChildFrame::spokenTitle() const {
  return row_.isInZone(Zone::Global) ? title() + QStringLiteral(", ") + textOf(Text::GlobalExchangeMenu) : title();
}

// Adapts the frame to its changed parts, unless the user has made it smaller than they need.
void CChildFrame::resizeParts(const std::function<void()>& change, InSight inSight) {
  const bool wasWhole = !isSizable() || smallestSize().boundedTo(place().size()) == smallestSize();
  change();
  platform::settleForms();
  if (wasWhole) adaptToContent(inSight);
}

void CChildFrame::helpPressed() {
  if (CProcessorView* view = GetActiveView()) view->ShowHelp();
}

void CChildFrame::OnMDIActivate() {
  theApp().NoteActiveWindow(*this);
  ProgramDialog::keepClearOf(*this);
}

bool CChildFrame::mayClose() {
  return std::ranges::all_of(GetPages(), [](CProcessorView* page) { return page->mayClose(); });
}

void CChildFrame::closed() {
  for (CProcessorView* page : GetPages()) page->SaveLayout(*this);
  for (const auto& forget : std::exchange(forget_, {})) forget();
  theApp().layout().places().refitSoon();  // windows that have moved for this one may move back
}

qintptr CChildFrame::onMessage(platform::Message& message) {
  switch (message.id) {
    case WM_APP_LAYOUT_LOCK:
      setLocked(!message.wParam);
      break;
    case WM_APP_ZONE_SWITCH:
      if (!row_.zone)  // a window of both zones: its lists have the colour of the zone on screen
        for (const auto* list : findChildren<QAbstractItemView*>()) list->viewport()->update();
      break;
    case WM_APP_LANGUAGE_CHANGED:
    case WM_APP_API_DISCONNECTED:
    case WM_APP_REFRESH:
      break;
    default:
      return MdiFrame::onMessage(message);
  }
  const auto tellPages = [&] {
    for (const CProcessorView* page : GetPages())
      platform::send(page->targetId(), message.id, message.wParam, message.lParam);
  };
  if (message.id == WM_APP_LANGUAGE_CHANGED) {
    resizeParts([&] {
      tellPages();
      limitZoomAnew();
    });
    nameParts();
  } else {
    tellPages();
  }
  updateCaption();
  return 0;
}

void CChildFrame::nameParts() {
  setAccessibleName(title());
  for (CProcessorView* page : GetPages()) nameControls(*page);
}

void CChildFrame::contextMenuEvent(QContextMenuEvent* event) {
  const bool isOnCaption = !content() || content()->isHidden() || event->pos().y() < content()->y();
  if (event->reason() == QContextMenuEvent::Mouse && isOnCaption) showSystemMenu(event->globalPos());
}

void CChildFrame::showSystemMenu(const QPoint& at) {
  auto* menu = new QMenu(this);  // shown without exec(), as the frame may be closed while the menu is open
  menu->setAttribute(Qt::WA_DeleteOnClose);
  const auto add = [&](const QString& text, bool enabled, auto run) {
    QAction* entry = menu->addAction(text, this, run);
    entry->setEnabled(enabled);
    return entry;
  };
  const bool free = !isLocked(), normal = state() == State::Normal;
  add(textOf(Text::WindowRestore), !normal, [this] { setState(State::Normal), activate(); });
  if (free) add(textOf(Text::WindowMove), normal, [this] { KeyboardGrip::start(*this, KeyboardGrip::Move); });
  add(textOf(Text::WindowSize), free && normal && isSizable(),
      [this] { KeyboardGrip::start(*this, KeyboardGrip::Size); });
  add(textOf(Text::WindowMinimize), free && boxes().minimise && state() != State::Minimised,
      [this] { setState(State::Minimised); });
  add(textOf(Text::WindowMaximize), free && boxes().maximise && state() != State::Maximised,
      [this] { setState(State::Maximised), activate(); });
  menu->addSeparator();
  const CaptionButtons own = captionButtons();
  for (int level = 0; own.zoom && level < int(own.levels.size()); ++level) {
    QAction* entry = add(own.levels[level], true, [this, level] { zoomPressed(level); });
    entry->setCheckable(true);
    entry->setChecked(level == own.level);
  }
  if (own.help) add(textOf(Text::HelpButton), true, [this] { helpPressed(); });
  menu->addSeparator();
  add(textOf(Text::CloseButton) + QStringLiteral("\tCtrl+F4"), free, [this] { postClose(); });
  menu->popup(at);
}

bool CChildFrame::event(QEvent* event) {
  if (event->type() == QEvent::Show) nameParts();
  // The form may need another size, for instance for a large balance in an order pad.
  if (event->type() == QEvent::LayoutRequest && !isSizable() && !isClosed()) {
    const QRect before = place();
    adaptToContent();
    if (place() != before) theApp().layout().places().refitSoon();
  }
  return MdiFrame::event(event);
}
