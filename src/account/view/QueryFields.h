// The fields that several questions have.
#pragma once

#include <QComboBox>

#include "account/view/DateSpan.h"
#include "controls/edit/DateEdits.h"

// The active exchanges of a zone, with its main one chosen.
class ZoneExchangeBox : public QComboBox {
 public:
  enum Which { All, WithProfitAndLoss };
  ZoneExchangeBox(Zone zone, Which which);

  // Chooses the first exchange when the box does not have this one.
  void choose(const QString& exchange) { setCurrentIndex(std::max(0, findText(exchange))); }
};

struct SpanChoice {
  DateSpan proposed, allowed;
};

// The two edits for a span of days. The days that they offer follow the market's day. The window that lays them out
// owns them.
struct SpanFields {
  explicit SpanFields(const std::function<SpanChoice()>& choice);

  DateSpan span() const { return {from->date(), to->date()}; }
  // Emits no signal. Where `span` has no valid date, the edit keeps its own.
  void setSpan(const DateSpan& span) const;

  DateEdit* const from;
  DateEdit* const to;
};

// Any date can be typed; one that is not allowed becomes the nearest that is when the user goes on.
void keepToAllowedDates(DateEdit& edit);
void allowDigitsOnly(QLineEdit& edit);
