#include "prefs/hotkeys/HotkeySheet.h"

#include <QScrollBar>
#include <QStackedWidget>
#include <QVBoxLayout>

#include "controls/edit/CKeystrokeEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "model/ModelHost.h"
#include "prefs/hotkeys/HotkeyPage.h"
#include "resources/Text.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/views/FormTexts.h"
#include "shell/views/RoomKeeper.h"

using namespace Qt::StringLiterals;

namespace {

// Scrolls the pages on a low screen, so that the buttons below them stay in sight.
struct PageScroller : RoomKeeper {
  using RoomKeeper::RoomKeeper;
  QSize sizeHint() const override { return widget()->sizeHint() + QSize(verticalScrollBar()->sizeHint().width(), 0); }
  QSize minimumSizeHint() const override { return {sizeHint().width(), 100}; }
};

}  // namespace

HotkeySheet::HotkeySheet(QStringList stored, TakenKeys takenKeys)
    : stored_(std::move(stored)), takenKeys_(takenKeys), tabs_(new CEnTabCtrl(this)), stack_(new QStackedWidget(this)) {
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(0, 0, 0, 0);
  column->setSpacing(10);
  column->addWidget(tabs_);
  column->addWidget(new PageScroller(stack_));
  tabs_->setFocusPolicy(Qt::StrongFocus);
  setFocusProxy(tabs_);
  connect(tabs_, &QTabBar::currentChanged, this, [this](int page) {
    stack_->setCurrentIndex(page);
    emit pageChanged(page);
  });
}

void HotkeySheet::addPage(HotkeyPage& page, int titleId, const HotkeyRows& rows) {
  bindings_.LoadKeystrokes(rows, stored_.value(qsizetype(pages_.size())));
  for (const HotkeyRow& row : rows) places_[row.word] = {int(pages_.size()), row.caption, row.state == HotkeyRow::Open};
  pages_.push_back(&page);
  stack_->addWidget(&page);
  tabs_->addTab(textOf(titleId));
}

void HotkeySheet::bind(const QString& word, const QString& key) {
  bindings_.bind(word, key);
  for (HotkeyPage* page : pages_) page->showKey(word);
  if (marked_.isEmpty()) return;
  if (bindings_.firstDuplicate() != marked_) marked_.clear();
  for (HotkeyPage* page : pages_) page->markKey(marked_);
}

void HotkeySheet::showDuplicate(const QString& key) {
  marked_ = key;
  // A field on the page on screen comes first: there, the user has just bound the key.
  CKeystrokeEdit* nearest = nullptr;
  for (HotkeyPage* page : pages_)
    if (CKeystrokeEdit* field = page->markKey(key); field && (!nearest || page == stack_->currentWidget()))
      nearest = field;
  if (!nearest) return;
  tabs_->setCurrentIndex(stack_->indexOf(nearest->parentWidget()));
  nearest->setFocus();
}

// The action's name with its tab, since each side has a "Best Bid".
QString HotkeySheet::nameOf(const QString& word) const {
  const Place place = places_.value(word);
  return tabs_->tabText(place.page) + u" > "_s + labelText(textOf(place.caption));
}

bool HotkeySheet::freeKey(const QString& key, const QString& word, At moment) {
  for (const QString& owner : bindings_.otherOwners(word, key)) {
    const bool canWait = moment == At::Key && !refusesTakenKeys() && places_[owner].isOpen;
    if (canWait) continue;
    const QString fact = textOf(moment == At::Apply ? Text::KeyDefinedTwice : Text::KeyAlreadyDefined);
    CMessageDlg question;
    question.SetTitleAndText(Text::KeystrokeSettingTitle, fillIn(fact + u'\n' + textOf(Text::TakeKeyFromAction),
                                                                 {key, nameOf(owner), nameOf(word)}));
    if (!question.DoModal()) return false;
    bind(owner, {});
  }
  return true;
}
