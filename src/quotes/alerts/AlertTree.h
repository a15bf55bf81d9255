// The alerts of a zone under their instruments, both in the order of their texts.
#pragma once

#include <QTreeWidget>

#include "quotes/alerts/PriceAlert.h"

class AlertTree : public QTreeWidget {
  Q_OBJECT

 public:
  explicit AlertTree(Zone zone);

  // Follows the storage. What is selected stays so, unless it has gone; nobody is told.
  void RebuildAlertTree();
  void select(const PriceAlert& alert);
  void selectNothing();

  // Null for an instrument's line, and for an alert that has gone.
  static const PriceAlert* alertOf(const QTreeWidgetItem* item);
  const PriceAlert* selectedAlert() const { return alertOf(selectedItems().value(0)); }

  QSize sizeHint() const override { return {230, 200}; }

 signals:
  // By a click, a key or `select`. Null: an instrument's line.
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
  QVariant awaited_;  // the line that was selected when all alerts began to be loaded anew
};
