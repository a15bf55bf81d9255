// The alerts of a zone under their instruments, both in the order of their texts.
#pragma once

#include <QTreeWidget>

#include "quotes/alerts/PriceAlert.h"

class AlertTree : public QTreeWidget {
  Q_OBJECT

 public:
  explicit AlertTree(Zone zone);

  // Reads the alerts from the storage again. The selection stays unless its alert has gone; `chosen` is not emitted.
  void RebuildAlertTree();
  void select(const PriceAlert& alert);
  void selectNothing();

  // Null for an instrument's line, and for an alert that has gone.
  static const PriceAlert* alertOf(const QTreeWidgetItem* item);
  const PriceAlert* selectedAlert() const { return alertOf(selectedItems().value(0)); }

  QSize sizeHint() const override { return {230, 200}; }

 signals:
  // Emitted after a click, a key or `select`. Null for an instrument's line.
  void chosen(const PriceAlert* alert);

 protected:
  void focusInEvent(QFocusEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void keyboardSearch(const QString&) override {}  // letters are hotkeys

 private:
  QTreeWidgetItem* groupOf(const PriceAlert& alert);
  void AddAlertItem(const PriceAlert& alert);
  QTreeWidgetItem* findItem(const QVariant& key);

  const Zone zone_;
  QVariant awaited_;  // the selected line, while all alerts are loaded again
};
