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

  // The first one, when the box does not have it.
  void choose(const QString& exchange) { setCurrentIndex(std::max(0, findText(exchange))); }
};

// The two edits belong to the window that takes them in.
struct SpanFields {
  SpanFields(const DateSpan& allowed, const DateSpan& first);

  DateSpan span() const { return {from->date(), to->date()}; }
  // Without a signal. An end that is no date stays as it is.
  void setSpan(const DateSpan& span) const;

  DateEdit* const from;
  DateEdit* const to;
};

// Any date can be typed; one outside these days becomes the nearest of them when the user goes on.
void keepWithin(DateEdit& edit, const DateSpan& allowed);
void allowDigitsOnly(QLineEdit& edit);
