#include "shell/views/DialogForm.h"

#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/views/FormLayout.h"

namespace {

constexpr int kMargin = 16;
constexpr int kRowGap = 6;  // rows of 24 stand every 30
constexpr int kFieldWidth = 180;
constexpr int kBigButtonHeight = 34;
constexpr int kBigText = 17;
constexpr QColor kBigAtRest{153, 153, 153};

QWidget* inOneRow(const QList<QWidget*>& fields) {
  auto* row = new QWidget;
  auto* layout = new QHBoxLayout(row);
  layout->setContentsMargins({});
  layout->setSpacing(4);
  for (QWidget* field : fields) layout->addWidget(field, field->minimumWidth() == field->maximumWidth() ? 0 : 1);
  return row;
}

}  // namespace

void setTextColour(QWidget& widget, const QColor& colour) {
  QPalette palette = widget.palette();
  for (const auto group : {QPalette::Active, QPalette::Inactive})
    for (const auto role : {QPalette::WindowText, QPalette::Text}) palette.setColor(group, role, colour);
  widget.setPalette(palette);
}

DialogForm::DialogForm(QWidget& window, FormTexts& texts, int titleId)
    : window_(window),
      texts_(texts),
      fields_(new QWidget),
      rows_(new QFormLayout(fields_)),
      notice_(new ErrorLine),
      buttons_(new QHBoxLayout) {
  auto* whole = qobject_cast<QVBoxLayout*>(window.layout());
  if (!whole) {
    whole = new QVBoxLayout(&window);
    whole->setContentsMargins({});
  }
  auto* inside = new QVBoxLayout;
  inside->setContentsMargins(kMargin, kMargin, kMargin, kMargin);
  inside->setSpacing(kRowGap);
  whole->addLayout(inside);
  inside->addWidget(fields_);
  inside->addWidget(notice_);
  inside->addLayout(buttons_);

  rows_->setContentsMargins({});
  rows_->setHorizontalSpacing(12);
  rows_->setVerticalSpacing(kRowGap);
  rows_->setFieldGrowthPolicy(QFormLayout::AllNonFixedFieldsGrow);
  rows_->setLabelAlignment(Qt::AlignLeft | Qt::AlignVCenter);

  // The notice wraps to the width of the fields, and does not widen the form.
  notice_->setContentsMargins({});
  notice_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  buttons_->setContentsMargins(0, 8, 0, 0);
  buttons_->setSpacing(8);
  buttons_->addStretch();
  if (titleId) texts_.title(&window, titleId);
}

QLabel* DialogForm::addRow(int textId, QWidget* field) {
  auto* label = new QLabel;
  if (textId) texts_.caption(label, textId);
  setTextColour(*label, look::kInkSoft);
  label->setMinimumHeight(look::kDialogField);
  field->setMinimumSize(std::max(kFieldWidth, field->minimumWidth()), look::kDialogField);
  rows_->addRow(label, field);
  return label;
}

QLabel* DialogForm::addRow(int textId, const QList<QWidget*>& fields) {
  for (QWidget* field : fields) field->setMinimumHeight(look::kDialogField);
  return addRow(textId, inOneRow(fields));
}

QLabel* DialogForm::addText(int textId, int width) {
  auto* label = texts_.caption(new QLabel, textId);
  label->setTextFormat(Qt::PlainText);
  label->setWordWrap(true);
  if (width) label->setFixedWidth(width);
  addWide(label);
  return label;
}

void DialogForm::addHeading(int textId) { rows_->addRow(groupHeading(texts_, textId)); }

void DialogForm::setRowShown(QWidget* field, bool shown) {
  // Disabled meanwhile: Qt would lay out the form when only half of the row is hidden, and write past the end of a
  // list.
  rows_->setEnabled(false);
  rows_->setRowVisible(field, shown);
  rows_->setEnabled(true);
  rows_->invalidate();
}

QPushButton* DialogForm::addAction(int textId) {
  QPushButton* button = texts_.caption(dialogButton({}), textId);
  button->setDefault(actions_.empty());
  actions_.push_back(button);
  buttons_->addWidget(button);
  return button;
}

QPushButton* DialogForm::addCancel(int textId) {
  QPushButton* button = addAction(textId);
  actions_.pop_back();
  button->setDefault(false);
  return button;
}

void DialogForm::makeButtonsBig() {
  for (int i = 0; i < buttons_->count(); ++i) {
    auto* button = qobject_cast<QPushButton*>(buttons_->itemAt(i)->widget());
    if (!button) continue;
    look::setFace(*button, look::kAction, look::kPaper);
    QPalette palette = button->palette();
    palette.setColor(QPalette::Disabled, QPalette::Button, kBigAtRest);
    palette.setColor(QPalette::Disabled, QPalette::ButtonText, look::kPaper);
    button->setPalette(palette);
    QFont font = button->font();
    font.setPixelSize(kBigText);
    font.setBold(true);
    button->setFont(font);
    button->setFixedHeight(kBigButtonHeight);
    buttons_->setStretch(i, 1);
  }
}

void DialogForm::keepRoomForNotice() {
  notice_->setMinimumHeight(look::kDialogField);
  notice_->keepRoom();
}

void DialogForm::say(const QString& sentence, const QColor& colour) {
  if (!sentence.isEmpty()) notice_->keepRoom();  // the form does not shrink again
  setTextColour(*notice_, colour);
  notice_->say(sentence);
}

void DialogForm::sayError(const QString& sentence) { say(sentence, look::kError); }

void DialogForm::setConnecting(bool connecting) {
  setWaiting(connecting);
  say(connecting ? textOf(Text::Connecting) : QString(), look::kFocus);
}

void DialogForm::setWaiting(bool waits) {
  if (waits == isWaiting_) return;
  isWaiting_ = waits;
  if (waits) {
    focused_ = window_.focusWidget();
    window_.setFocus();  // else "Cancel" would get the keyboard, and a second Enter would press it
    for (QPushButton* button : actions_)
      if (button->isEnabled()) paused_.push_back(button);
  }
  for (const auto& button : paused_)
    if (button) button->setEnabled(!waits);
  fields_->setEnabled(!waits);
  if (waits) return;
  paused_.clear();
  if (focused_ && focused_->isVisible()) focused_->setFocus();
}
