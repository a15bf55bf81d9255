#include "controls/combo/ListEntries.h"

#include <QComboBox>
#include <QSignalBlocker>

void setEntries(QComboBox& list, const QStringList& entries) {
  const QSignalBlocker quiet(list);
  const int count = int(entries.size());
  while (list.count() > count) list.removeItem(count);
  for (int i = 0; i < count; ++i) i < list.count() ? list.setItemText(i, entries[i]) : list.addItem(entries[i]);
}
