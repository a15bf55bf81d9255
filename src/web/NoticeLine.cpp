#include "web/NoticeLine.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"

NoticeLine::NoticeLine()
    : sentence_(new QLabel),
      retryButton_(new QPushButton(look::icon(look::Icon::Refresh), {})),
      closeButton_(new QPushButton(look::icon(look::Icon::Cancel), {})) {
  QPalette colours = palette();
  colours.setColor(QPalette::Window, look::kNotice);
  setPalette(colours);
  setAutoFillBackground(true);
  sentence_->setTextFormat(Qt::PlainText);
  sentence_->setWordWrap(true);
  sentence_->setTextInteractionFlags(Qt::TextSelectableByMouse);
  sentence_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
  retryButton_->setFixedHeight(look::kDialogField);
  closeButton_->setFixedSize(look::kDialogField, look::kDialogField);

  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(8, 4, 4, 4);
  row->setSpacing(4);
  row->addWidget(sentence_, 1);
  row->addWidget(retryButton_);
  row->addWidget(closeButton_);
  connect(retryButton_, &QPushButton::clicked, this, [this] {
    const auto retry = retry_;  // a copy: it may call `say`, which replaces it
    retry();
  });
  connect(closeButton_, &QPushButton::clicked, this, &QWidget::hide);
  hide();
}

void NoticeLine::say(const QString& sentence, std::function<void()> retry) {
  retry_ = std::move(retry);
  sentence_->setText(sentence);
  retryButton_->setText(textOf(Text::RefreshButton));
  retryButton_->setVisible(bool(retry_));
  closeButton_->setAccessibleName(textOf(Text::CloseButton));
  show();
}
