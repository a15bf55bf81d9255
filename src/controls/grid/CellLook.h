// How one cell looks: at first like its row, then the trait of its column changes it.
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
    Tick     // a check box before the text
  };

  QString text;
  bool selected = false;  // for the trait to read: the row is selected
  bool locked = false;    // for the trait to read: buttons in rows can't be used now (GridView::setActionsLocked)

  QColor ink;     // not set: that of the row
  QColor ground;  // not set: that of the row
  QFont::Weight weight = QFont::Normal;
  bool keepsColours = false;  // while the row is selected

  std::optional<look::Icon> icon;  // before the text
  QColor iconInk;                  // not set: as the text

  Kind kind = Kind::Plain;
  QColor face = look::kButton;  // of a button
  bool usable = true;           // the button can be used; else it is painted without its face
  bool ticked = false;
};

// The number in a text such as "1,234.50". 0 when there is none.
double shownNumber(QString text);
