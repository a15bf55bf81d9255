#include "prefs/hotkeys/HotkeyDialogs.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>

#include "look/Look.h"
#include "prefs/UnsentNotice.h"
#include "prefs/hotkeys/ZoneSheets.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/FormLayout.h"

namespace {

// The page on which beginners can change every key
constexpr int kOrderEntryPage = 1;

}  // namespace

HotkeyDialog::HotkeyDialog(HotkeySheet* sheet, Save save)
    : sheet_(sheet), save_(save), editionNote_(texts_.caption(new QLabel, Text::ApplyForProfessional)) {
  texts_.title(this, Text::KeystrokeSettingTitle);
  setWindowIcon(look::icon(look::Icon::Settings));

  editionNote_->setObjectName("editionNote");
  editionNote_->setWordWrap(true);
  QSizePolicy keepsItsRoom = editionNote_->sizePolicy();
  keepsItsRoom.setRetainSizeWhenHidden(!sheet->rights().isExpert());
  editionNote_->setSizePolicy(keepsItsRoom);

  QPushButton* apply = texts_.caption(dialogButton({}), Text::Apply);
  QPushButton* close = texts_.caption(dialogButton({}), Text::CloseButton);
  QHBoxLayout* foot = dialogButtons({apply, close});
  foot->insertWidget(0, editionNote_, 100);

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(16, 12, 16, 16);
  column->setSpacing(12);
  column->addWidget(sheet);
  column->addLayout(foot);

  apply->setDefault(true);
  close->setAutoDefault(false);
  connect(apply, &QPushButton::clicked, this, &HotkeyDialog::OnBnClickedOk);
  connect(close, &QPushButton::clicked, this, &QDialog::reject);
  connect(sheet, &HotkeySheet::pageChanged, this, &HotkeyDialog::OnHotkeyPageChanged);
  OnHotkeyPageChanged(0);
  sheet->setFocus();  // in a field, the first key that the user touches would be bound
}

void HotkeyDialog::OnHotkeyPageChanged(int page) {
  editionNote_->setVisible(!sheet_->rights().isExpert() && page != kOrderEntryPage);
}

void HotkeyDialog::OnBnClickedOk() {
  const HotkeyBindings& bindings = sheet_->bindings();
  while (!sheet_->refusesTakenKeys() && !bindings.firstDuplicate().isEmpty()) {
    const QString key = bindings.firstDuplicate();
    sheet_->showDuplicate(key);
    if (!sheet_->freeKey(key, bindings.latestOwner(key), HotkeySheet::At::Apply)) return;
  }
  accept();
  CHalvexClientApp& app = theApp();
  const auto showKeys = [] { theApp().mainFrame().RefreshLanguage(); };  // in menus and on buttons
  (theModel().options.*save_)(sheet_->bindings().BuildKeystrokes(), showKeys);
  showKeys();
  if (!app.isConnected()) tellChangesAreUnsent(Text::KeystrokeSettingTitle);
}

CKeystrokeView::CKeystrokeView() : HotkeyDialog(new CKeystrokePSheet, &COption::SaveHkKeystrokes) {}

CKeystrokeGlobalView::CKeystrokeGlobalView()
    : HotkeyDialog(new CKeystrokeGlobalPSheet, &COption::SaveGlobalKeystrokes) {}
