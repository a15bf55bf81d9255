#include "orders/change/SizeButtons.h"

#include <QHBoxLayout>

#include "controls/button/CButtonToolTip.h"
#include "core/Crypto.h"
#include "model/ModelHost.h"
#include "model/records/AccountRecords.h"
#include "resources/Text.h"

SizeButtons::SizeButtons(Zone zone, const QString& section, const QString& entry) {
  if (const CAccountType* account = zone.tradingAccount()) {
    const auto ofAccount = [number = EncryptLocalText(account->AccountID)](QString name) {
      return name.replace(QStringLiteral("%1"), number);
    };
    remembered_ = CRegistry::profile(ofAccount(section)).GetEntry(ofAccount(entry));
  }
  auto* row = new QHBoxLayout(this);
  row->setContentsMargins(0, 0, 0, 0);
  row->setSpacing(0);
  for (int level = 0; level < 3; ++level) {
    auto*& button = buttons_[size_t(level)];
    button = new CButtonToolTip(this);
    button->setText(textOf(Text::SizeSmall + level));
    button->SetToolTipText(textOf(Text::SmallLettersTip + level));
    button->setCheckable(true);
    button->setFocusPolicy(Qt::NoFocus);  // Tab moves between the fields
    button->setFixedSize(20, 20);
    row->addWidget(button);
    connect(button, &QPushButton::clicked, this, [this, level] {
      show(level);
      SaveSizeProfile();
      emit chosen(level);
    });
  }
  LoadSizeProfile();
}

void SizeButtons::LoadSizeProfile() { show(remembered_ ? remembered_->GetString().toInt() : 0); }

void SizeButtons::SaveSizeProfile() {
  if (remembered_) remembered_->SetString(QString::number(level_));
}

void SizeButtons::show(int level) {
  level_ = level == 1 || level == 2 ? level : 0;
  for (int i = 0; i < 3; ++i) buttons_[size_t(i)]->setChecked(i == level_);
}
