#include "session/pin/PinRulesPanel.h"

#include <QGridLayout>

#include "look/Look.h"
#include "resources/icons/ResourceIcons.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kTextIds[PinPolicy::RuleCount] = {105601, 105602, 105603, 105604};
constexpr int kTick = 656;
constexpr int kTickSize = 16;

}  // namespace

PinRulesPanel::PinRulesPanel(FormTexts& texts, const PinPolicy& policy) : policy_(policy) {
  auto* grid = new QGridLayout(this);
  grid->setContentsMargins({});
  grid->setSpacing(4);
  grid->setColumnStretch(1, 1);
  for (int rule = 0; rule < PinPolicy::RuleCount; ++rule) {
    if (rule != PinPolicy::Length && policy.least(PinPolicy::Rule(rule)) <= 0) continue;
    Line& line = lines_[size_t(rule)];
    line = {new QLabel, new QLabel};
    line.tick->setFixedSize(kTickSize, kTickSize);
    grid->addWidget(line.tick, rule, 0);
    grid->addWidget(line.text, rule, 1);
    texts.add([text = line.text, textId = kTextIds[rule], least = QString::number(policy.least(PinPolicy::Rule(rule)))] {
      text->setText(QString(theApp().GetText(textId)).replace(QLatin1String("%d"), least));
    });
  }
  reset();
}

bool PinRulesPanel::check(const QString& pin) {
  const auto kept = policy_.check(pin);
  for (size_t rule = 0; rule < kept.size(); ++rule)
    if (lines_[rule].text) show(lines_[rule], kept[rule], kept[rule] ? look::kInk : look::kError);
  return std::all_of(kept.begin(), kept.end(), [](bool is) { return is; });
}

void PinRulesPanel::reset() {
  for (const Line& line : lines_)
    if (line.text) show(line, false, look::kInkSoft);
}

void PinRulesPanel::show(const Line& line, bool ticked, const QColor& colour) {
  line.tick->setPixmap(ticked ? resourceIcon(kTick).pixmap(QSize(kTickSize, kTickSize), devicePixelRatio()) : QPixmap());
  QPalette palette = line.text->palette();
  palette.setColor(QPalette::WindowText, colour);
  line.text->setPalette(palette);
}
