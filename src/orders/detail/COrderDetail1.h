// "General", the first page of the order detail window: the order's fields, its fills by price, and its fees.
#pragma once

#include "controls/grid/LabelValueGrid.h"
#include "orders/detail/OrderPage.h"

class OrderHeading;
class QBoxLayout;

class COrderDetail1 : public OrderPage {
 public:
  explicit COrderDetail1(Zone zone);
  QSize sizeHint() const override { return {882, 602}; }

 protected:
  void build() override;
  void RefreshPage() override;
  void resizeEvent(QResizeEvent* event) override;

 private:
  // All fills at one price.
  struct CFillSummary {
    double price = 0, quantity = 0, amount = 0;
  };
  struct FeeLine {
    QString name;
    double amount = 0;
    bool isTotal = false;
  };

  void arrangeFields();
  QBoxLayout* buildFillSummary();
  QBoxLayout* buildFees();
  void BuildFillSummary();
  std::optional<double> ShowFees();  // returns their total once the server has told them

  const COrders* summedUp_ = nullptr;
  OrderHeading* heading_ = nullptr;
  QBoxLayout* fields_ = nullptr;
  LabelValueGrid *left_ = nullptr, *right_ = nullptr, *instructions_ = nullptr;
  RecordGrid<CFillSummary>*levels_ = nullptr, *totals_ = nullptr;
  RecordGrid<FeeLine>* fees_ = nullptr;
};
