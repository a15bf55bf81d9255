// What one cell wears. It starts as the row's, then the column's trait changes what it needs to.
#pragma once

#include <QColor>
#include <QFont>
#include <QString>

#include <optional>

#include "look/Look.h"

struct CellLook {
  enum class Kind : quint8 {
    Plain,
    Button,  // fills the cell; its face shows the text and the icon
    Tick     // a box before the text, which a click turns over
  };

  QString text;
  bool selected = false;  // told to the trait: its row is selected
  bool locked = false;    // told to the trait: the owner has locked the actions on rows

  QColor ink;     // not set: the row's
  QColor ground;  // not set: the row's
  QFont::Weight weight = QFont::Normal;
  bool keepsColours = false;  // while the row is selected

  std::optional<look::Icon> icon;  // before the text
  QColor iconInk;                  // not set: as the text

  Kind kind = Kind::Plain;
  QColor face = look::kButton;  // of a button
  bool usable = true;           // it can act now; the others lose their face
  bool ticked = false;
};

// The number that a text shows, "," left out; 0 when it shows none.
double shownNumber(QString text);
