#include "prefs/hotkeys/HotkeySheet.h"

#include <QStackedWidget>
#include <QVBoxLayout>

#include "controls/edit/CKeystrokeEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "model/ModelHost.h"
#include "prefs/hotkeys/HotkeyPage.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

HotkeySheet::HotkeySheet(QStringList stored, TakenKeys takenKeys)
    : stored_(std::move(stored)), takenKeys_(takenKeys), tabs_(new CEnTabCtrl(this)), stack_(new QStackedWidget(this)) {
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(0, 0, 0, 0);
  column->setSpacing(10);
  column->addWidget(tabs_);
  column->addWidget(stack_);
  tabs_->setFocusPolicy(Qt::StrongFocus);
  setFocusProxy(tabs_);
  connect(tabs_, &QTabBar::currentChanged, this, [this](int page) {
    stack_->setCurrentIndex(page);
    emit pageChanged(page);
  });
}

void HotkeySheet::addPage(HotkeyPage& page, int titleId, const HotkeyRows& rows) {
  bindings_.LoadKeystrokes(rows, stored_.value(qsizetype(pages_.size())));
  pages_.push_back(&page);
  stack_->addWidget(&page);
  tabs_->addTab(textOf(titleId));
}

void HotkeySheet::bind(const QString& word, const QString& key) {
  bindings_.bind(word, key);
  if (marked_.isEmpty()) return;
  if (bindings_.firstDuplicate() != marked_) marked_.clear();
  for (HotkeyPage* page : pages_) page->markKey(marked_);
}

void HotkeySheet::showDuplicate(const QString& key) {
  marked_ = key;
  // The page on screen is where the user has just made it.
  CKeystrokeEdit* nearest = nullptr;
  for (HotkeyPage* page : pages_)
    if (CKeystrokeEdit* field = page->markKey(key); field && (!nearest || page == stack_->currentWidget()))
      nearest = field;
  if (!nearest) return;
  tabs_->setCurrentIndex(stack_->indexOf(nearest->parentWidget()));
  nearest->setFocus();
}

void tellAboutKey(int textId, const QString& key) {
  CAlertDlg alert;
  alert.SetTitle(Text::KeystrokeSettingTitle);
  alert.SetPlainText(QString(textOf(textId)).replace(QLatin1String("%s"), key));
  alert.DoModal();
}
