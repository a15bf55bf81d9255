#include "prefs/hotkeys/HotkeyPage.h"

#include <QGridLayout>
#include <QLabel>
#include <QPushButton>
#include <QSignalBlocker>
#include <QToolTip>

#include "controls/edit/CKeystrokeEdit.h"
#include "look/Look.h"
#include "model/ModelHost.h"
#include "model/options/KeyBindings.h"
#include "platform/windows/KeyNames.h"
#include "prefs/hotkeys/HotkeySheet.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageText.h"
#include "shell/views/FormLayout.h"
#include "shell/views/SpokenTip.h"

namespace keys = platform::keys;

namespace {

// The same on every page, so that nothing moves when the user goes from tab to tab.
constexpr int kCaptionWidth = 170, kKeyWidth = 130, kButtonWidth = 56, kLineHeight = 22, kColumnGap = 24;
// Caption, key, two buttons and the gap behind them
constexpr int kCellsPerColumn = 5;

void sayNeedsModifier(QWidget& field, const QString& key) {
  const QString text = fillIn(textOf(Text::HotkeyNeedsModifier), {key});
  showSpokenTip(field.mapToGlobal(field.rect().bottomLeft()), text, field);
}

}  // namespace

HotkeyPage::HotkeyPage(HotkeySheet& sheet, int titleId, HotkeyRows rows) : sheet_(sheet) {
  sheet.addPage(*this, titleId, rows);
  std::erase_if(rows, [](const HotkeyRow& row) { return row.state == HotkeyRow::Hidden; });
  layOut(std::move(rows));
}

// Column by column, which is also the way of the Tab key.
void HotkeyPage::layOut(HotkeyRows rows) {
  std::ranges::sort(
      rows, {}, [](const HotkeyRow& row) { return std::tuple(row.place.heading, row.place.column, row.place.line); });
  auto* grid = new QGridLayout(this);
  grid->setContentsMargins(0, 0, 0, 0);
  grid->setHorizontalSpacing(4);
  grid->setVerticalSpacing(3);
  for (const int first : {0, kCellsPerColumn}) grid->setColumnMinimumWidth(first, kCaptionWidth);
  grid->addItem(new QSpacerItem(kColumnGap, 0, QSizePolicy::Fixed), 0, kCellsPerColumn - 1);

  int nextLine[2] = {0, 0}, heading = 0;
  for (const HotkeyRow& row : rows) {
    if (row.place.heading != heading) {
      heading = row.place.heading;
      const int line = std::max(nextLine[0], nextLine[1]);
      grid->addWidget(groupHeading(texts_, heading), line, 0, 1, 2 * kCellsPerColumn - 1);
      grid->setRowMinimumHeight(line, kLineHeight + 4);
      nextLine[0] = nextLine[1] = line + 1;
    }
    addRow(*grid, row, nextLine[row.place.column]++);
  }
  grid->setRowStretch(grid->rowCount(), 1);
  grid->setColumnStretch(grid->columnCount(), 1);
}

void HotkeyPage::addRow(QGridLayout& grid, const HotkeyRow& row, int line) {
  const QString key = sheet_.bindings().key(row.word);
  Field& field = fields_.emplace_back(Field{row.word, new CKeystrokeEdit(this)});
  auto* caption = texts_.caption(new QLabel(this), row.caption);
  field.edit->setObjectName(row.word);
  field.edit->setAccessibleName(caption->text());
  field.edit->setFixedSize(kKeyWidth, kLineHeight);
  if (row.isForPads) field.edit->setNeedModifier({keys::NumPoint, keys::NumDivide, keys::Slash});
  field.edit->SetKeystroke(key);
  connect(field.edit, &QLineEdit::textChanged, this, [this, &field] { OnKeystrokeChanged(field); });

  const auto button = [&](int textId, const char* name, void (HotkeyPage::*act)(Field&)) {
    auto* made = texts_.caption(new QPushButton(this), textId);
    made->setObjectName(row.word + u'.' + QLatin1String(name));
    made->setAccessibleDescription(caption->text());
    made->setAutoDefault(false);
    made->setFixedSize(kButtonWidth, kLineHeight);
    connect(made, &QPushButton::clicked, this, [this, &field, act] { (this->*act)(field); });
    return made;
  };
  int cell = row.place.column * kCellsPerColumn;
  for (QWidget* widget : std::initializer_list<QWidget*>{
           caption, field.edit, button(Text::ClearButton, "clear", &HotkeyPage::ClearKeystroke),
           button(Text::UndoButton, "undo", &HotkeyPage::RestoreKeystroke)}) {
    widget->setEnabled(row.state == HotkeyRow::Open);
    grid.addWidget(widget, line, cell++);
  }
}

void HotkeyPage::OnKeystrokeChanged(Field& field) {
  const QString key = field.edit->text();
  const QString before = sheet_.bindings().key(field.word);
  const bool isFree = canBeHotkey(key) && sheet_.freeKey(key, field.word, HotkeySheet::At::Key);
  sheet_.bind(field.word, isFree ? key : before);
  isForControls(key) ? sayNeedsModifier(*field.edit, key) : QToolTip::hideText();
}

void HotkeyPage::ClearKeystroke(Field& field) {
  sheet_.bind(field.word, {});
  field.edit->setFocus();
}

void HotkeyPage::RestoreKeystroke(Field& field) {
  const QString key = sheet_.bindings().loadedKey(field.word);
  if (key != sheet_.bindings().key(field.word) && !sheet_.freeKey(key, field.word, HotkeySheet::At::Undo)) return;
  sheet_.bind(field.word, key);
  field.edit->setFocus();
}

void HotkeyPage::showKey(const QString& word) {
  const QString key = sheet_.bindings().key(word);
  for (const Field& field : fields_) {
    if (field.word != word || field.edit->text() == key) continue;
    const QSignalBlocker quiet(field.edit);
    field.edit->SetKeystroke(key);
  }
}

CKeystrokeEdit* HotkeyPage::markKey(const QString& key) {
  CKeystrokeEdit* changeable = nullptr;
  for (const Field& field : fields_) {
    const bool shows = !key.isEmpty() && field.edit->text() == key;
    look::setInvalid(*field.edit, shows);
    if (shows && field.edit->isEnabled()) changeable = field.edit;
  }
  return changeable;
}
