// The grid of the AI order book: rows in the colour of the side that the order will take.
#pragma once

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "model/records/AIOrderRecord.h"

class CGridAIOrdersController : public CGridListCtrlQuorvin<const AIOrderRecord> {
 public:
  explicit CGridAIOrdersController(QWidget* parent = nullptr) : RecordGrid(parent) {
    setRowColours([](const AIOrderRecord& order) { return order.ActionSide == u"B" ? look::kBuy : look::kSell; });
  }
};
