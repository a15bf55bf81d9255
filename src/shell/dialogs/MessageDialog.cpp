#include "shell/dialogs/MessageDialog.h"

#include <QHBoxLayout>
#include <QVBoxLayout>

#include "look/Look.h"
#include "resources/icons/ResourceIcons.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"
#include "shell/dialogs/WrappedText.h"
#include "shell/views/FormLayout.h"

MessageDialog::MessageDialog(int textWidth)
    : picture_(new QLabel),
      heading_(new QLabel),
      text_(new WrappedText(textWidth)),
      words_(new QVBoxLayout),
      buttons_(dialogButtons({})) {
  constexpr int margin = 16, gap = 12;
  heading_->setFont(look::font(look::kSizes[0].text, QFont::Medium));
  heading_->hide();
  picture_->setAlignment(Qt::AlignTop);

  words_->setSpacing(gap / 2);
  words_->addWidget(heading_);
  words_->addWidget(text_, 1, Qt::AlignTop);
  auto* message = new QHBoxLayout;
  message->setSpacing(gap);
  message->addWidget(picture_, 0, Qt::AlignTop);
  message->addLayout(words_, 1);

  auto* all = new QVBoxLayout(this);
  all->setContentsMargins(margin, margin, margin, margin);
  all->setSpacing(margin);
  all->addLayout(message, 1);
  all->addLayout(buttons_);
}

void MessageDialog::SetText(int textId) { SetPlainText(labelText(theApp().GetText(textId))); }

void MessageDialog::SetPlainText(const QString& text) { text_->setText(QString(text).replace("\r\n", "\n")); }

QString MessageDialog::GetPlainText() const { return text_->text(); }

void MessageDialog::SetTitle(int textId) { setWindowTitle(labelText(theApp().GetText(textId))); }

QString MessageDialog::messageOf(const QStringList& keys, bool) const { return errorLines(keys, false); }

bool MessageDialog::DoModal() {
  prepare();
  if (action_) action_->setFocus();
  return exec() == Accepted;
}

void MessageDialog::setSize(const QSize& size) {
  words_->setAlignment(text_, {});  // takes all the room there is
  setFixedSize(size);
}

void MessageDialog::setPicture(int resourceId) {
  picture_->setPixmap(resourceIcon(resourceId).pixmap(resourceSize(resourceId), devicePixelRatio()));
}

void MessageDialog::setHeading(const QString& heading) {
  heading_->setText(heading);
  heading_->setVisible(!heading.isEmpty());
}

QPushButton* MessageDialog::addButton(int textId, std::function<void()> clicked) {
  QPushButton* button = dialogButton(buttonText(theApp().GetText(textId)));
  connect(button, &QPushButton::clicked, this, std::move(clicked));
  buttons_->addWidget(button);
  if (!action_) {
    action_ = button;
    action_->setDefault(true);
  }
  return button;
}

void MessageDialog::addBesideButtons(QWidget* widget) { buttons_->insertWidget(0, widget); }
