#include "prefs/options/SoundOptions.h"

#include <QButtonGroup>
#include <QComboBox>
#include <QFileDialog>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

#include "model/options/OptionSounds.h"
#include "platform/windows/WordFields.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

struct SoundOptions::Event {
  const char* name;
  int caption;
  SoundChoice OptionValues::*choice;
  const char* builtIn;  // null: one of kFillSounds
  const char* shownAs;
};

using namespace Qt::StringLiterals;

namespace {

const QStringList kFillSounds = {"IDR_WAV_FEX1", "IDR_WAV_FEX2"};
// A sound of older versions. It is shown as no choice.
constexpr QStringView kWithdrawnFillSound = u"IDR_WAV_FEX3";

}  // namespace

SoundOptions::SoundOptions(FormTexts& texts) : OptionGroup(texts, Text::SoundEffect) {
  static constexpr Event events[] = {
      {"fill", Text::OrderExecutedSound, &OptionValues::fillSound, nullptr, nullptr},
      {"queued", Text::OrderQueuedSound, &OptionValues::queuedSound, "IDR_WAV_DING", "Ding.wav"},
      {"alert", Text::OrderAlertSound, &OptionValues::alertSound, "IDR_WAV_ALERT", "Alert.wav"},
      {"priceAlert", Text::PriceAlertSound, &OptionValues::priceAlertSound, "IDR_WAV_PRICE_ALERT", "Price Alert.wav"},
  };
  for (const Event& event : events) addLine(event, int(lines_.size()));
}

void SoundOptions::addLine(const Event& event, int row) {
  const auto button = [&](int textId) {
    auto* made = texts.caption(new QPushButton, textId);
    made->setFixedSize(56, kFieldHeight);
    return made;
  };
  const Line line =
      lines_.emplace_back(Line{event, makeRadios({Text::Disable, Text::Default, Text::Define}), button(Text::Play),
                               new QLineEdit, button(Text::Find), button(Text::Play)});
  line.file->setFixedHeight(kFieldHeight);
  line.file->setMinimumWidth(180);
  platform::takeWords(*line.file);
  texts.tip(line.file, Text::SoundFile);
  texts.add([file = line.file, caption = event.caption] {
    file->setAccessibleName(textOf(caption) + u": "_s + textOf(Text::SoundFile));
  });

  // Left to right; a null leaves a gap.
  const std::pair<const char*, QWidget*> cells[] = {
      {"caption", texts.caption(new QLabel, event.caption)},
      {},
      {"silent", line.kind->button(SoundChoice::Silent)},
      {},
      {"builtIn", line.kind->button(SoundChoice::BuiltIn)},
      {"builtInName", makeBuiltInField(event)},
      {"playBuiltIn", line.playBuiltIn},
      {},
      {"own", line.kind->button(SoundChoice::File)},
      {"file", line.file},
      {"find", line.find},
      {"playFile", line.playFile},
  };
  int column = 0;
  for (const auto& [name, widget] : cells) {
    if (widget) {
      widget->setObjectName(QLatin1String(event.name) + u'.' + QLatin1String(name));
      grid->addWidget(widget, row, column);
    } else {
      grid->setColumnMinimumWidth(column, 12);
    }
    grid->setColumnStretch(column++, widget == line.file);
    if (auto* same = qobject_cast<QAbstractButton*>(widget))  // each line has them
      texts.add([same, caption = event.caption] { same->setAccessibleDescription(textOf(caption)); });
  }

  connect(line.kind, &QButtonGroup::idClicked, this, &SoundOptions::EnableSoundControls);
  connect(line.playBuiltIn, &QPushButton::clicked, this,
          [this, &event] { playChosenSound({.kind = SoundChoice::BuiltIn}, builtInOf(event)); });
  connect(line.playFile, &QPushButton::clicked, this, [this, line] {
    markSilentFiles();
    playChosenSound({.kind = SoundChoice::File, .file = line.file->text().trimmed()}, {});
  });
  connect(line.find, &QPushButton::clicked, this, [this, line] { findFile(*line.file); });
  connect(line.file, &QLineEdit::textChanged, this, [this, line] {
    look::setInvalid(*line.file, false);
    emit changed();
  });
}

QWidget* SoundOptions::makeBuiltInField(const Event& event) {
  QWidget* field = nullptr;
  if (event.builtIn) {
    field = new QLineEdit(QLatin1String(event.shownAs));
    field->setEnabled(false);
  } else {
    field = fillSounds_ = new QComboBox;
    texts.items(fillSounds_, {Text::FillSound1, Text::FillSound2});
    connect(fillSounds_, &QComboBox::activated, this, &OptionGroup::changed);
  }
  field->setFixedSize(120, kFieldHeight);
  return field;
}

QString SoundOptions::builtInOf(const Event& event) const {
  return event.builtIn ? QLatin1String(event.builtIn) : kFillSounds.value(fillSounds_->currentIndex(), kFillSounds[0]);
}

void SoundOptions::load(const OptionValues& values, const UserRights&) {
  for (const Line& line : lines_) {
    const SoundChoice& sound = values.*line.event.choice;
    choose(*line.kind, std::max<int>(sound.kind, SoundChoice::Silent));
    line.file->setText(sound.file);
  }
  const QString& fillSound = values.fillSound.builtIn;
  fillSounds_->setCurrentIndex(fillSound == kWithdrawnFillSound ? -1
                                                                : std::max(0, int(kFillSounds.indexOf(fillSound))));
  EnableSoundControls();
}

// Marks missing files, but accepts them: they may exist on the user's other computers.
bool SoundOptions::check() {
  markSilentFiles();
  return true;
}

void SoundOptions::markSilentFiles() {
  for (const Line& line : lines_) {
    const bool isMeant = line.kind->checkedId() == SoundChoice::File;
    look::setInvalid(*line.file, isMeant && !isLocalWaveFile(line.file->text().trimmed()));
  }
}

void SoundOptions::store(OptionValues& values) const {
  for (const Line& line : lines_) {
    SoundChoice& sound = values.*line.event.choice;
    sound.kind = line.kind->checkedId();
    sound.file = line.file->text().trimmed();
    if (!line.event.builtIn) sound.builtIn = builtInOf(line.event);
  }
}

void SoundOptions::EnableSoundControls() {
  for (const Line& line : lines_) {
    const int kind = line.kind->checkedId();
    line.playBuiltIn->setEnabled(kind == SoundChoice::BuiltIn);
    if (!line.event.builtIn) fillSounds_->setEnabled(kind == SoundChoice::BuiltIn);
    line.file->setEnabled(kind == SoundChoice::File);
    line.find->setEnabled(kind == SoundChoice::File);
    line.playFile->setEnabled(kind == SoundChoice::File);
  }
}

void SoundOptions::findFile(QLineEdit& file) {
  QFileDialog dialog(&theApp().mainFrame(), textOf(Text::SoundFile));
  dialog.setFileMode(QFileDialog::ExistingFile);
  dialog.setNameFilters({QStringLiteral("Wav Files (*.wav)"), QStringLiteral("All Files (*.*)")});
  dialog.setDefaultSuffix(QStringLiteral("wav"));
  if (dialog.exec() == QDialog::Accepted) file.setText(QDir::toNativeSeparators(dialog.selectedFiles().value(0)));
}
