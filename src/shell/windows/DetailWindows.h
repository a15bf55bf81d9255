// Windows that show one thing at a time, and can be turned to another while they are open.
#pragma once

#include <QDate>

class AIOrderRecord;
class COrders;

class OrderDetailWindow {
 public:
  virtual ~OrderDetailWindow() = default;
  virtual void ShowOrder(const COrders& order, int zoomType) = 0;
};

class AIOrderDetailWindow {
 public:
  virtual ~AIOrderDetailWindow() = default;
  virtual void ShowAIOrder(const AIOrderRecord& order) = 0;
};

class PLDetailWindow {
 public:
  virtual ~PLDetailWindow() = default;
  // Without dates, the window keeps its own.
  virtual void SetQuery(const QString& exchange, const QString& symbol, const QDate& from, const QDate& to) = 0;
};
