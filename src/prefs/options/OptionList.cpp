#include "prefs/options/OptionList.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"

OptionList::OptionList(FormTexts& texts, const OptionRows& rows) : OptionGroup(texts, rows.heading) {
  int line = 0;
  for (const OptionChoice& row : rows.choices) addChoice(row, line++);
  for (const OptionBox& row : rows.boxes) addBox(row, line++);
  grid->setColumnStretch(2, 1);
  texts.add([this] { setBoxCaptions(); });
}

void OptionList::addChoice(const OptionChoice& row, int line) {
  const Choice& choice = choices_.emplace_back(Choice{row, texts.caption(new QLabel, row.caption), new QComboBox});
  std::vector<int> captions;
  for (const OptionChoice::Entry& entry : row.entries) captions.push_back(entry.caption);
  texts.items(choice.list, captions);
  choice.label->setMinimumWidth(76);
  choice.list->setFixedSize(130, kFieldHeight);
  grid->addWidget(choice.label, line, 0);
  grid->addWidget(choice.list, line, 1);
  connect(choice.list, &QComboBox::activated, this, &OptionGroup::changed);
}

void OptionList::addBox(const OptionBox& row, int line) {
  Box& box = boxes_.emplace_back(Box{row, new QCheckBox});
  box.box->setFixedHeight(kBoxHeight);
  grid->addWidget(box.box, line, 0, 1, 3);
  connect(box.box, &QCheckBox::clicked, this, [this, &box] { onClicked(box); });
}

void OptionList::setBoxCaptions() {
  for (const auto& [row, box, isTouched] : boxes_)
    box->setText(buttonText(textOf(row.caption)) + (isDeniedToStaff(row) ? "(Not For Staff" : ""));
}

void OptionList::load(const OptionValues& values, const UserRights& rights) {
  isStaff_ = rights.isStaff;
  setBoxCaptions();
  bool isAnyOffered = false;
  for (const auto& [row, label, list] : choices_) {
    list->setCurrentIndex(0);
    for (int i = 0; i < int(row.entries.size()); ++i)
      if (values.*row.value == QLatin1String(row.entries[size_t(i)].word)) list->setCurrentIndex(i);
    label->setVisible(row.isOffered(rights));
    list->setVisible(row.isOffered(rights));
    isAnyOffered |= row.isOffered(rights);
  }
  for (auto& [row, box, isTouched] : boxes_) {
    isTouched = false;
    box->setChecked(values.*row.value && !isDeniedToStaff(row));
    box->setEnabled(!isDeniedToStaff(row));
    box->setVisible(row.isOffered(rights));
    isAnyOffered |= row.isOffered(rights);
  }
  setVisible(isAnyOffered);
}

void OptionList::loadAccountValues(const OptionValues& values) {
  for (const auto& [row, box, isTouched] : boxes_)
    if (row.trait == OptionBox::OfAccount) box->setChecked(values.*row.value);
}

void OptionList::follow(const OptionValues& values) {
  for (const auto& [row, box, isTouched] : boxes_)
    if (!isTouched && row.trait != OptionBox::OfAccount && !isDeniedToStaff(row)) box->setChecked(values.*row.value);
}

void OptionList::store(OptionValues& values) const {
  for (const auto& [row, label, list] : choices_)
    values.*row.value = QLatin1String(row.entries.at(size_t(list->currentIndex())).word);
  for (const auto& [row, box, isTouched] : boxes_) values.*row.value = box->isChecked();
}

void OptionList::onClicked(Box& box) {
  box.isTouched = true;
  if (box.row.questionBeforeOff && !box.box->isChecked()) {
    const bool isSure = CMessageDlg::Ask(Text::PreferenceTitle, box.row.questionBeforeOff);
    box.box->setChecked(!isSure);
    if (!isSure) return;
  }
  emit changed();
  if (box.row.trait == OptionBox::NeedsRestart)
    CInformationDlg::Tell(Text::PreferenceTitle, Text::RestartRequired, look::Icon::Information);
}
