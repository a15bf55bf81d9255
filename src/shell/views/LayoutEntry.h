// The place of a window as the server keeps it for the user: "120,300,560,900;1", that is top, left, bottom and right,
// then the zoom level. What follows after further semicolons belongs to the window that wrote it.
#pragma once

#include <QRect>
#include <QStringList>

#include <optional>

struct LayoutEntry {
  QRect place;  // empty when the text holds none
  std::optional<int> zoom;
  QStringList fields;

  static LayoutEntry parse(const QString& text);
  QString text() const;
};
