#include "quotes/news/NewsView.h"

#include <QCheckBox>
#include <QGuiApplication>
#include <QPushButton>
#include <QSplitter>
#include <QVBoxLayout>

#include "platform/UsersTurn.h"
#include "quotes/news/CNoticeBrowser.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"

namespace {

enum NewsColumn { NewsTime, NewsTitle };

}  // namespace

NewsView::NewsView(const NewsKind& kind)
    : kind_(kind),
      allRead_(new QCheckBox),
      refresh_(texts.caption(dialogButton({}), Text::RefreshButton)),
      button_(dialogButton({})),
      error_(new ErrorLine),
      list_(new CGridListCtrlQuorvin<NewsItem>),
      detail_(new CNoticeBrowser),
      question_(*this, {.setWaiting =
                            [this](bool waits) {
                              refresh_->setEnabled(!waits);
                              list_->viewport()->update();
                            },
                        .sayError = [this](const QString& sentence) { error_->say(sentence); }}) {
  list_->setFrameShape(QFrame::NoFrame);
  list_->setSelectionMode(QAbstractItemView::SingleSelection);
  list_->explainEmptiness([this] { return refresh_->isEnabled() ? QString() : textOf(Text::ListLoading); });
  auto* panes = new QSplitter(Qt::Vertical);
  panes->setChildrenCollapsible(false);
  panes->addWidget(list_);
  panes->addWidget(detail_);
  panes->setStretchFactor(1, 1);
  panes->setSizes({140, 200});
  detail_->setMinimumHeight(60);

  auto* actions = new QHBoxLayout;
  actions->setContentsMargins(8, 4, 8, 4);
  actions->setSpacing(12);
  actions->addWidget(allRead_);
  actions->addWidget(refresh_);
  actions->addWidget(button_);
  actions->addStretch();
  auto* whole = new QVBoxLayout(this);
  whole->setContentsMargins({});
  whole->setSpacing(0);
  whole->addLayout(actions);
  whole->addWidget(error_);
  whole->addWidget(panes, 1);

  captionIcon = kind.isDated ? look::Icon::Star : look::Icon::Information;
  texts.title(this, kind.titleId);
  texts.caption(allRead_, Text::AllRead);
  texts.add([this] { list_->setAccessibleName(windowTitle()); });
  connect(allRead_, &QCheckBox::clicked, this, [this](bool on) { tick(shownItems(), on); });
  connect(refresh_, &QPushButton::clicked, this, &NewsView::ask);
  connect(button_, &QPushButton::clicked, this, &NewsView::confirm);
  connect(list_, &GridView::selectionMoved, this, &NewsView::showSelected);
  connect(list_, &GridView::cellTicked, this, [this](int row, int, bool on) { onBoxClicked(*list_->record(row), on); });
  connect(list_, &GridView::cellClicked, this, [this] { tickedByPress_.clear(); });
}

QSize NewsView::sizeHint() const { return {640, 420}; }

void NewsView::OnInitialUpdate() {
  AttachProcessor(false);
  allRead_->setVisible(isForUnviewed());
  refresh_->setVisible(!isForUnviewed());
  texts.caption(button_, isForUnviewed() ? Text::ConfirmButton : Text::CloseButton);
  list_->setColumns(columns());
  if (kind_.isDated) list_->sortBy(NewsTime, Qt::DescendingOrder);
  isForUnviewed() ? takeItems() : ask();
  list_->setFocus();
  if (!platform::isUserActing()) return;  // a window that opens by itself stays where it covers least
  CChildFrame& frame = *GetParentFrame();
  frame.fitContent();
  QRect place = frame.place();
  place.moveCenter(frame.area().viewport()->rect().center());
  frame.setPlace(place);
}

void NewsView::ask() { question_.ask(kind_.listRequest(theApp().GetUserID())); }

// The storage has filed the answer before it arrives here.
void NewsView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  isRefusal(reply) ? error_->say(refusalReason(reply.element)) : takeItems();
}

void NewsView::takeItems() {
  for (int language = 0; language < int(items_.size()); ++language)
    items_[size_t(language)] = kind_.items(theModel().system, language, isForUnviewed());
  rebuild();
}

std::vector<ColumnSpec<NewsItem>> NewsView::columns() const {
  std::vector<ColumnSpec<NewsItem>> columns;
  if (kind_.isDated)
    columns.push_back({.id = NewsTime, .title = Text::DateAndTime, .width = 150, .text = [](const NewsItem& i) {
                         return FormatDateTime(i.time);
                       }});
  columns.push_back({.id = NewsTitle, .title = kind_.headId, .width = 200, .text = &NewsItem::title});
  for (auto& column : columns) column.alwaysShown = true;
  if (isForUnviewed())
    columns.front().trait = [this](const NewsItem& item, CellLook& cell) {
      cell.kind = CellLook::Kind::Tick;
      cell.ticked = ticked_.contains(item.id);
    };
  return columns;
}

std::vector<NewsItem*> NewsView::shownItems() const {
  std::vector<NewsItem*> items;
  for (int row = 0; NewsItem* item = list_->record(row); ++row) items.push_back(item);
  return items;
}

void NewsView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  list_->retranslate();
  if (theApp().GetLanguage() != language_) rebuild();  // else the reader would lose the place
}

void NewsView::rebuild() {
  const NewsItem* read = list_->selectedRecord();
  const QString readId = read ? read->id : QString();
  language_ = theApp().GetLanguage();
  list_->clearSelection();
  list_->setValues(items_[size_t(language_)]);
  // Opens an item at once, except in lists where that would tick it as read.
  const bool opensFirst = kind_.isDated || !isForUnviewed();
  // No hint when an item opens at once: the page would be hidden, shown and laid out again.
  detail_->ClearDocument(list_->isEmpty() || opensFirst ? QString() : textOf(Text::ChooseATitle));
  showAllRead();
  if (!opensFirst || list_->isEmpty()) return;
  const std::vector<NewsItem*> shown = shownItems();
  const auto same = std::ranges::find(shown, readId, &NewsItem::id);
  list_->choose(same == shown.end() ? 0 : int(same - shown.begin()));
}

void NewsView::showSelected() {
  NewsItem* item = list_->selectedRecord();
  if (!item) return;
  detail_->ClearDocument();
  const QString disclaimer = kind_.disclaimerId ? textOf(kind_.disclaimerId) : QString();
  detail_->Write(item->title, "<html>" + item->html + disclaimer + "</html>");
  const bool ticks = !kind_.isDated && !ticked_.contains(item->id);
  tickedByPress_ = ticks && QGuiApplication::mouseButtons() ? item->id : QString();
  if (ticks) tick({item}, true);
}

// The press on an empty box has selected its row, and so ticked it. The release must not take that back.
void NewsView::onBoxClicked(NewsItem& item, bool on) {
  if (std::exchange(tickedByPress_, {}) != item.id) tick({&item}, on);
}

void NewsView::tick(const std::vector<NewsItem*>& items, bool on) {
  for (const NewsItem* item : items) {
    if (on)
      ticked_.insert(item->id);
    else
      ticked_.remove(item->id);
    list_->refresh(*item);
  }
  showAllRead();
}

void NewsView::showAllRead() {
  const auto isTicked = [this](const NewsItem* item) { return ticked_.contains(item->id); };
  allRead_->setChecked(!list_->isEmpty() && std::ranges::all_of(shownItems(), isTicked));
}

void NewsView::confirm() {
  QStringList ids;
  for (const NewsItem* item : shownItems())
    if (isForUnviewed() && ticked_.contains(item->id)) ids << item->id;
  if (kind_.noteViewed)
    for (const QString& id : ids) kind_.noteViewed(theModel().system, id);
  if (!ids.isEmpty()) SendRequest(kind_.viewedRequest(theApp().GetUserID(), theApp().GetUserID(), ids));
  GetParentFrame()->postClose();
}
