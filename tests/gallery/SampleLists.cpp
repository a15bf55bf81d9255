#include "gallery/SampleLists.h"

#include "controls/grid/GridTraits.h"
#include "core/Format.h"

namespace {

const QColor kGreen{0, 192, 0}, kQueued{138, 212, 18}, kPart{102, 178, 255}, kNew{255, 245, 64}, kDone{178, 102, 255},
    kHeld{122, 133, 255}, kStopped{255, 102, 102}, kCredit{255, 178, 102}, kNext{0, 255, 0};

const std::vector<SampleOrder>& orders() {
  using look::Icon;
  static const std::vector<SampleOrder> all = {
      {"QUEUED", Icon::Queued, kQueued, true, "00728", "PEARL RIVER POWER", "珠江電力", 41.25, 2000, 0, 0, 0, 88214, 0, "Send Now", "DAY", true},
      {"PEX", Icon::Part, kPart, true, "01186", "HARBOUR BANK", "海港銀行", 1062.5, 1200, 400, 1062.5, 425000, 88213, 0, "Send Now", "DAY", true},
      {"QUEUED(M)", Icon::Modify, kQueued, false, "00914", "LION ROCK CEMENT", "獅子山水泥", 18.42, 10000, 0, 0, 0, 88212, 0, "Send Now", "DAY", true},
      {"NEW", Icon::New, kNew, true, "02331", "SOUTHERN TEXTILE", "南方紡織", 7.83, 20000, 0, 0, 0, 88211, 0, "Send Now", "DAY", true},
      {"FEX", Icon::Done, kDone, false, "00728", "PEARL RIVER POWER", "珠江電力", 41.3, 1500, 1500, 41.3, 61950, 88210, 0, "Send Now", "DAY", false},
      {"HELD", Icon::Held, kHeld, true, "03968", "EAST BAY FINANCE", "東灣財務", 33.05, 5000, 0, 0, 0, 88209, 0, "Send Now", "DAY", true},
      {"REJECTED", Icon::Stopped, kStopped, true, "08102", "MIDLEVELS BIOTECH", "半山生物", 0.255, 400000, 0, 0, 0, 88208, 0, "Send Now", "DAY", false},
      {"QUEUED", Icon::Queued, kQueued, false, "01186", "HARBOUR BANK", "海港銀行", 1070, 400, 0, 0, 0, 88207, 0, "Send Now", "DAY", true},
      {"WAIT", Icon::Waiting, kHeld, true, "02007", "GREEN HILL LAND", "青山置地", 4.16, 30000, 0, 0, 0, 88206, 4.1, "Send if price <=", "DAY", true},
      {"FEX", Icon::Done, kDone, true, "00386", "NORTH SEA OIL", "北海石油", 4.72, 50000, 50000, 4.72, 236000, 88205, 0, "Send Now", "DAY", false},
      {"PEX", Icon::Part, kPart, false, "02331", "SOUTHERN TEXTILE", "南方紡織", 7.9, 16000, 6000, 7.9, 47400, 88204, 0, "Send Now", "DAY", true},
      {"CRD", Icon::Credit, kCredit, true, "00941", "TELEWAVE", "電訊波", 71.6, 8000, 0, 0, 0, 88203, 0, "Send Now", "DAY", false},
      {"CANCELLED", Icon::Cancel, kStopped, false, "00914", "LION ROCK CEMENT", "獅子山水泥", 18.5, 6000, 0, 0, 0, 88202, 0, "Send Now", "DAY", false},
      {"QUEUED", Icon::Queued, kQueued, true, "01810", "BRIGHT DEVICES", "明亮器材", 16.98, 12000, 0, 0, 0, 88201, 0, "Send Now", "DAY", true},
      {"NEXT OPEN", Icon::Waiting, kNext, true, "00728", "PEARL RIVER POWER", "珠江電力", 40.8, 1000, 0, 0, 0, 88198, 0, "Send Now", "GT", true},
  };
  return all;
}

const std::vector<SampleHolding>& holdings() {
  static const std::vector<SampleHolding> all = {
      {"00386", "NORTH SEA OIL", 150000, 4.72, 708000, 12500, 0},   {"00728", "PEARL RIVER POWER", 12500, 41.25, 515625, -8437.5, 0},
      {"00914", "LION ROCK CEMENT", 36000, 18.42, 663120, 41760, 1}, {"00941", "TELEWAVE", 9500, 71.7, 681150, 22800, 0},
      {"01186", "HARBOUR BANK", 800, 1063, 850400, -31200, -1},      {"01810", "BRIGHT DEVICES", 24000, 16.98, 407520, 9120, 0},
      {"02331", "SOUTHERN TEXTILE", 60000, 7.85, 471000, 27000, 1},  {"03690", "FERRY FOODS", 2100, 118.1, 248010, -1260, 0},
      {"03968", "EAST BAY FINANCE", 5000, 33.05, 165250, 13931.5, 0}, {"06808", "ISLAND RAIL", 0, 9.1, 0, 0, 0},
  };
  return all;
}

// A button that acts on an order while the order is open.
auto orderButton(look::Icon icon, const QColor& ink) {
  return [=](const SampleOrder& o, CellLook& cell) {
    cell.kind = CellLook::Kind::Button;
    cell.face = look::kWindow;
    cell.icon = icon;
    cell.iconInk = ink;
    cell.usable = o.open;
  };
}

}  // namespace

void fillOrders(RecordGrid<const SampleOrder>& grid, bool chinese) {
  const auto title = [=](const char* english, const char* other) { return QString::fromUtf8(chinese ? other : english); };
  const auto number = [](double SampleOrder::*field, int decimals) {
    return [=](const SampleOrder& o) { return FormatNumber(o.*field, decimals, true); };
  };
  const auto status = [](const SampleOrder& o, CellLook& cell) {
    cell.ground = o.colour;
    cell.icon = o.icon;
    cell.weight = QFont::Medium;
    cell.keepsColours = true;
  };
  const auto side = [](const SampleOrder& o, CellLook& cell) {
    cell.ground = cell.selected ? (o.buy ? look::kBuy : look::kSell) : look::kPaper;
    cell.ink = cell.selected ? look::kInk : o.buy ? look::kBuyText : look::kSellText;
    cell.weight = QFont::Bold;
    cell.keepsColours = true;
  };
  const auto price = [](const SampleOrder&, CellLook& cell) { cell.weight = QFont::Bold; };
  grid.setColumns({
      {.id = 1, .title = title("Status", "狀況"), .width = 100, .text = &SampleOrder::status, .trait = status},
      {.id = 2, .title = title("Buy/Sell", "買/賣"), .width = 62, .align = Qt::AlignHCenter,
       .text = [=](const SampleOrder& o) { return o.buy ? title("Buy", "買入") : title("Sell", "賣出"); }, .trait = side},
      {.id = 6, .title = title("Symbol", "代號"), .width = 58, .text = &SampleOrder::symbol},
      {.id = 7, .title = title("Symbol Name", "名稱"), .width = 150,
       .text = [=](const SampleOrder& o) { return chinese ? o.nameChinese : o.name; }},
      {.id = 8, .title = title("DN", "減"), .width = 28, .align = Qt::AlignHCenter, .trait = orderButton(look::Icon::Down, look::kDown)},
      {.id = 9, .title = title("Order Price", "指示價格"), .width = 76, .align = Qt::AlignRight, .text = number(&SampleOrder::price, 3), .trait = price},
      {.id = 10, .title = title("UP", "加"), .width = 28, .align = Qt::AlignHCenter, .trait = orderButton(look::Icon::Up, kGreen)},
      {.id = 11, .title = title("Order Qty", "指示數量"), .width = 74, .align = Qt::AlignRight, .text = number(&SampleOrder::quantity, 0), .trait = NumberTrait{}},
      {.id = 12, .title = QString(), .width = 28, .align = Qt::AlignHCenter, .trait = orderButton(look::Icon::Cancel, look::kInk)},
      {.id = 13, .title = title("Fill Qty", "成交數量"), .width = 70, .align = Qt::AlignRight, .text = number(&SampleOrder::filled, 0), .trait = NumberTrait{}},
      {.id = 14, .title = title("Leave Qty", "剩餘數量"), .width = 74, .align = Qt::AlignRight,
       .text = [](const SampleOrder& o) { return FormatNumber(o.open ? o.quantity - o.filled : 0, 0, true); }, .trait = NumberTrait{}},
      {.id = 15, .title = title("Order Type", "類別"), .width = 72, .text = [](const SampleOrder&) { return QStringLiteral("EL"); }},
      {.id = 16, .title = title("Fill Price", "成交價"), .width = 76, .align = Qt::AlignRight, .text = number(&SampleOrder::fillPrice, 3), .trait = NumberTrait{}},
      {.id = 17, .title = title("Net Amount", "淨額"), .width = 92, .align = Qt::AlignRight, .text = number(&SampleOrder::netAmount, 2), .trait = NumberTrait{}},
      {.id = 18, .title = title("Order No", "指示編號"), .width = 78, .align = Qt::AlignRight, .text = [](const SampleOrder& o) { return QString::number(o.number); }},
      {.id = 19, .title = title("Currency", "貨幣"), .width = 58, .text = [](const SampleOrder&) { return QStringLiteral("HKD"); }},
      {.id = 21, .title = title("Trigger Price", "觸發價"), .width = 88, .align = Qt::AlignRight,
       .text = [](const SampleOrder& o) { return o.trigger ? FormatNumber(o.trigger, 3, true) : QString(); }},
      {.id = 22, .title = title("Trigger Condition", "觸發條件"), .width = 124, .text = &SampleOrder::triggerText},
      {.id = 23, .title = title("Time In Force", "有效期"), .width = 84, .text = &SampleOrder::timeInForce},
  });
  grid.setRowColours([](const SampleOrder& o) { return o.buy ? look::kBuy : look::kSell; });
  std::vector<const SampleOrder*> records;
  for (const SampleOrder& order : orders()) records.push_back(&order);
  grid.setRecords(records);
  grid.sortBy(18, Qt::DescendingOrder);
}

void fillHoldings(RecordGrid<const SampleHolding>& grid, bool chinese) {
  const auto title = [=](const char* english, const char* other) { return QString::fromUtf8(chinese ? other : english); };
  const auto number = [](double SampleHolding::*field, int decimals) {
    return [=](const SampleHolding& h) { return FormatNumber(h.*field, decimals, true); };
  };
  const auto mark = [](const SampleHolding& h, CellLook& cell) {
    if (!h.mark) return;
    cell.icon = h.mark > 0 ? look::Icon::Up : look::Icon::Down;
    cell.iconInk = h.mark > 0 ? look::kUp : look::kDown;
  };
  grid.setColumns({
      {.id = 1, .title = QString(), .width = 28, .trait = CGridColumnButtonTrail{}},
      {.id = 2, .title = title("Symbol", "代號"), .width = 62, .text = &SampleHolding::symbol},
      {.id = 3, .title = title("Symbol Name", "名稱"), .width = 132, .text = &SampleHolding::name},
      {.id = 4, .title = title("Ledger", "結餘"), .width = 66, .align = Qt::AlignRight, .text = number(&SampleHolding::ledger, 0), .trait = CGridColumnTraitNum{}},
      {.id = 6, .title = title("Ref. Price", "參考價"), .width = 76, .align = Qt::AlignRight, .text = number(&SampleHolding::price, 3), .trait = CGridColumnTraitNum{}},
      {.id = 7, .title = title("Market Value", "市值"), .width = 92, .align = Qt::AlignRight, .text = number(&SampleHolding::value, 2), .trait = CGridColumnTraitNum{}},
      {.id = 10, .title = title("P/L", "盈虧"), .width = 84, .align = Qt::AlignRight, .text = number(&SampleHolding::profit, 2), .trait = SignedTrait{}},
      {.id = 13, .title = QString(), .width = 22, .trait = mark},
  });
  std::vector<const SampleHolding*> records;
  for (const SampleHolding& holding : holdings()) records.push_back(&holding);
  grid.setRecords(records);
}
