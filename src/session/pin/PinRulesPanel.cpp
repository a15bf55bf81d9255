#include "session/pin/PinRulesPanel.h"

#include <QApplication>
#include <QGridLayout>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/views/DialogForm.h"

namespace {

constexpr int kTextIds[PinPolicy::RuleCount] = {Text::AtLeastCharacters, Text::AtLeastNumbers, Text::AtLeastCapitals,
                                                Text::AtLeastSmallLetters};
constexpr int kTickSize = 16;

}  // namespace

PinRulesPanel::PinRulesPanel(FormTexts& texts, const QWidget& fieldBefore, QWidget& newPin) : newPin_(newPin) {
  auto* grid = new QGridLayout(this);
  grid->setContentsMargins({});
  grid->setSpacing(4);
  grid->setColumnStretch(1, 1);
  for (int rule = 0; rule < PinPolicy::RuleCount; ++rule) {
    Line& line = lines_[size_t(rule)];
    line = {new QLabel, new QLabel};
    line.tick->setFixedSize(kTickSize, kTickSize);
    grid->addWidget(line.tick, rule, 0);
    grid->addWidget(line.text, rule, 1);
  }
  texts.add([this] { retext(); });
  reset();
  setEnabled(false);
  connect(qApp, &QApplication::focusChanged, this,
          [this, before = &fieldBefore, pin = &newPin](QWidget*, QWidget* now) {
            if (now == before || now == pin) setEnabled(now == pin);
          });
}

void PinRulesPanel::setPolicy(const PinPolicy& policy) {
  policy_ = policy;
  retext();
}

void PinRulesPanel::hideIdleRules() {
  for (const auto rule : {PinPolicy::Digits, PinPolicy::Capitals, PinPolicy::SmallLetters})
    for (QLabel* label : {lines_[rule].tick, lines_[rule].text}) label->setHidden(policy_.least(rule) <= 0);
}

void PinRulesPanel::retext() {
  QStringList rules;
  for (int rule = 0; rule < PinPolicy::RuleCount; ++rule) {
    QString text = textOf(kTextIds[rule]);
    lines_[size_t(rule)].text->setText(
        text.replace(QLatin1String("%d"), QString::number(policy_.least(PinPolicy::Rule(rule)))));
    if (policy_.least(PinPolicy::Rule(rule)) > 0) rules << lines_[size_t(rule)].text->text();
  }
  newPin_.setAccessibleDescription(rules.join(u", "));
}

bool PinRulesPanel::check(const QString& pin) {
  const auto kept = policy_.check(pin);
  for (size_t rule = 0; rule < kept.size(); ++rule)
    show(lines_[rule], kept[rule], kept[rule] ? look::kInk : look::kError);
  return std::all_of(kept.begin(), kept.end(), [](bool is) { return is; });
}

void PinRulesPanel::reset() {
  for (const Line& line : lines_) show(line, false, look::kInkSoft);
}

void PinRulesPanel::show(const Line& line, bool ticked, const QColor& colour) {
  line.tick->setPixmap(ticked ? look::signIcon(look::Icon::Done).pixmap(QSize(kTickSize, kTickSize), devicePixelRatio())
                              : QPixmap());
  setTextColour(*line.text, colour);
}
