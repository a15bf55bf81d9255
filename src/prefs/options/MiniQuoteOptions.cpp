#include "prefs/options/MiniQuoteOptions.h"

#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRegularExpressionValidator>

#include "resources/Text.h"

MiniQuoteOptions::MiniQuoteOptions(FormTexts& texts)
    : OptionGroup(texts, Text::MiniQuoteTitle),
      host_(addField(Text::ServerNameOrAddress, "miniQuoteHost", 0)),
      port_(addField(Text::Port, "miniQuotePort", 1)) {
  // The setting separates host and port by a colon.
  host_->setValidator(new QRegularExpressionValidator(QRegularExpression("[^:]*"), this));
  port_->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]{0,5}"), this));
  host_->setFixedWidth(180);
  port_->setFixedWidth(60);
  grid->setColumnStretch(2, 1);
}

QLineEdit* MiniQuoteOptions::addField(int captionId, const char* name, int row) {
  auto* field = new QLineEdit;
  field->setObjectName(name);
  field->setFixedHeight(kFieldHeight);
  grid->addWidget(texts.caption(new QLabel, captionId), row, 0);
  grid->addWidget(field, row, 1);
  connect(field, &QLineEdit::textChanged, this, &OptionGroup::changed);
  return field;
}

void MiniQuoteOptions::load(const OptionValues& values, const UserRights& rights) {
  host_->setText(values.miniQuoteHost);
  port_->setText(values.miniQuotePort);
  setVisible(rights.isExpert());
}

void MiniQuoteOptions::store(OptionValues& values) const {
  if (isHidden()) return;
  values.miniQuoteHost = host_->text().trimmed();
  values.miniQuotePort = port_->text().trimmed();
}
