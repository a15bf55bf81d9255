#include "shell/views/LayoutEntry.h"

#include "core/Format.h"
#include "core/Numbers.h"

LayoutEntry LayoutEntry::parse(const QString& text) {
  LayoutEntry entry;
  entry.fields = text.split(u';', Qt::SkipEmptyParts);
  if (entry.fields.isEmpty()) return entry;
  RectEdges edges;
  ParseRectText(entry.fields.takeFirst(), edges);
  // Settings come from outside: no desktop is larger than this.
  for (int* edge : {&edges.left, &edges.top, &edges.right, &edges.bottom}) *edge = std::clamp(*edge, -32767, 32767);
  entry.place = QRect(edges.left, edges.top, edges.right - edges.left, edges.bottom - edges.top);
  if (!entry.place.isValid()) entry.place = {};
  if (!entry.fields.isEmpty()) entry.zoom = leadingInt(entry.fields.takeFirst());
  return entry;
}

QString LayoutEntry::text() const {
  const int bottom = place.y() + place.height(), right = place.x() + place.width();
  QStringList parts{QStringLiteral("%1,%2,%3,%4").arg(place.y()).arg(place.x()).arg(bottom).arg(right),
                    QString::number(zoom.value_or(0))};
  return (parts + fields).join(u';');
}
