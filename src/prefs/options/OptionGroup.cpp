#include "prefs/options/OptionGroup.h"

#include <QAccessibleWidget>
#include <QButtonGroup>
#include <QGridLayout>
#include <QRadioButton>

#include "model/ModelHost.h"
#include "shell/views/FormLayout.h"

// Screen readers name a form when the keyboard comes into it from outside, and so each group.
static QAccessibleInterface* groupForReaders(const QString&, QObject* object) {
  auto* group = qobject_cast<OptionGroup*>(object);
  return group ? new QAccessibleWidget(group, QAccessible::Form) : nullptr;
}

OptionGroup::OptionGroup(FormTexts& texts, int headingId) : texts(texts), grid(new QGridLayout) {
  QAccessible::installFactory(groupForReaders);  // Qt ignores a second call
  texts.add([this, headingId] { setAccessibleName(textOf(headingId)); });
  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(0, 0, 0, 0);
  column->setSpacing(4);
  QWidget* heading = groupHeading(texts, headingId);
  QFont medium;
  medium.setWeight(QFont::Medium);
  heading->setFont(medium);
  column->addWidget(heading);
  column->addLayout(grid);
  grid->setHorizontalSpacing(8);
  grid->setVerticalSpacing(3);
}

QButtonGroup* OptionGroup::makeRadios(std::initializer_list<int> captionIds) {
  auto* radios = new QButtonGroup(this);
  for (const int captionId : captionIds) {
    auto* radio = texts.caption(new QRadioButton, captionId);
    radio->setFixedHeight(kBoxHeight);
    radios->addButton(radio, int(radios->buttons().size()));
  }
  connect(radios, &QButtonGroup::idClicked, this, &OptionGroup::changed);
  return radios;
}

void OptionGroup::choose(QButtonGroup& radios, int id) {
  radios.setExclusive(false);
  for (QAbstractButton* radio : radios.buttons()) radio->setChecked(radios.id(radio) == id);
  radios.setExclusive(true);
}
