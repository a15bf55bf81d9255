#include "gallery/ControlsSheet.h"

#include <QApplication>
#include <QCalendarWidget>
#include <QPainter>

#include "controls/ControlSamples.h"
#include "controls/chart/CPieChartWnd.h"
#include "controls/combo/CComboBoxExt.h"
#include "controls/combo/CMultiCombo.h"
#include "controls/edit/DateEdits.h"
#include "controls/list/CMultilineList.h"
#include "controls/tab/CTabWnd.h"
#include "gallery/SampleLists.h"

namespace {

// While it lives, new controls are made for this level.
struct ZoomedFont {
  const QFont before = QApplication::font();
  ZoomedFont(look::Language language, int zoom) {
    QApplication::setFont(look::font(look::kSizes[zoom].text, QFont::Normal, language));
  }
  ~ZoomedFont() { QApplication::setFont(before); }
};

QImage blankSheet(const QSize& size) {
  QImage sheet(size * qApp->devicePixelRatio(), QImage::Format_RGB32);
  sheet.setDevicePixelRatio(qApp->devicePixelRatio());
  sheet.fill(look::kWindow);
  return sheet;
}

}  // namespace

QImage controlsSheet(look::Language language, int zoom) {
  constexpr const char* states[] = {"at rest", "hover", "pressed", "focus", "refused", "read-only", "disabled"};
  const ZoomedFont font(language, zoom);
  const look::Sizes& sizes = look::kSizes[zoom];
  const auto zoomed = [&](int length) { return length * sizes.text / look::kSizes[0].text; };
  const auto heightOf = [&](const ControlSample& sample) { return zoomed(sample.height ? sample.height : 26); };
  const int names = zoomed(130), cell = zoomed(170), gap = 2 * sizes.gap;
  int height = sizes.row + gap;
  for (const ControlSample& sample : controlSamples()) height += heightOf(sample) + gap;

  QImage sheet = blankSheet({names + cell * int(std::size(states)), height + gap});
  QPainter p(&sheet);
  p.setPen(look::kInkSoft);
  int y = sizes.row + gap;
  for (int state = 0; state < int(std::size(states)); ++state)
    p.drawText(names + state * cell, sizes.row, states[state]);
  for (const ControlSample& sample : controlSamples()) {
    p.drawText(QRect(gap, y, names, heightOf(sample)), Qt::AlignVCenter, sample.name);
    for (int state = 0; state < int(std::size(states)); ++state)
      p.drawImage(
          names + state * cell, y,
          sample.picture(ControlState(state), language != look::Language::English, zoom, sheet.devicePixelRatio()));
    y += heightOf(sample) + gap;
  }
  return sheet;
}

QImage gridsSheet(look::Language language, int zoom) {
  const bool chinese = language != look::Language::English;
  const int row = look::kSizes[zoom].row;
  QWidget window;
  RecordGrid<const SampleOrder> orders(&window);
  RecordGrid<const SampleHolding> holdings(&window);
  fillOrders(orders, chinese);
  fillHoldings(holdings, chinese);
  orders.setZoom(zoom);
  holdings.setZoom(zoom);
  orders.setGeometry(0, 0, 1430, 14 * row);
  holdings.setGeometry(0, 15 * row, 575 + 200 * zoom, 9 * row);
  orders.choose(2);
  holdings.choose(3);
  window.show();
  window.activateWindow();
  QApplication::processEvents();  // only then it is
  orders.setFocus();
  return window.grab().toImage();
}

QImage largeControlsSheet(look::Language language, int zoom) {
  const bool chinese = language != look::Language::English;
  const ZoomedFont font(language, zoom);
  const auto zoomed = [&](int s) { return s * look::kSizes[zoom].text / look::kSizes[0].text; };

  QWidget window;
  window.resize(zoomed(1100), zoomed(640));
  auto* tabs = new CTabWnd(&window);
  tabs->setGeometry(zoomed(8), zoomed(8), zoomed(620), zoomed(300));
  auto* quiz = new CMultilineList;
  tabs->AddView(quiz, either(chinese, "Questions", "問題"));
  tabs->AddView(new QWidget, either(chinese, "P&L Detail", "盈虧詳情"));
  tabs->SetActiveTab(0);
  quiz->SetSize(4, 5);
  quiz->setZoom(zoom);
  quiz->SetColumn(0, either(chinese, "Question", "問題"), CMultilineList::Text, 340);
  quiz->SetColumn(1, either(chinese, "Yes", "是"), CMultilineList::Option, 70);
  quiz->SetColumn(2, either(chinese, "No", "否"), CMultilineList::Option, 70);
  quiz->SetColumn(3, either(chinese, "Action", "操作"), CMultilineList::Button, 110, QColor(235, 101, 46));
  for (int row = 0; row < 5; ++row) {
    quiz->SetItemText(
        0, row,
        row % 2
            ? either(chinese, "Short & plain <b>question</b>?", "簡短問題？")
            : either(chinese,
                     "Have you traded derivative products listed on any exchange within the last three "
                     "years, and do you understand that their value can fall to nothing?",
                     "閣下在過去三年內是否曾經買賣在任何交易所上市的衍生產品，並且明白該等產品的價值可能會跌至零？"));
    quiz->SetItemText(1, row, either(chinese, "Yes", "是"));
    quiz->SetItemText(2, row, either(chinese, "No", "否"));
    if (row != 2) quiz->SetItemText(3, row, either(chinese, "Subscribe", "訂閱"));
    quiz->SetItemCheck(1 + row % 2, row, true);
  }
  quiz->setCurrentCell(1, 3);

  CMultiCombo fills(&window);
  fillFills(fills, chinese);
  DateEdit date(&window);
  date.setDate({2026, 12, 31});
  CComboBoxExt underlyings(&window);
  for (const char* item : {"TCH", "HKB", "HSI", "MHI"}) underlyings.AddItem(item);
  QImage sheet = blankSheet(window.size());

  CPieChartWnd chart(&window), crowded(&window);
  const struct {
    const char *english, *other;
    QColor colour;
    double value;
  } parts[] = {{"Hong Kong Stocks", "香港股票", {44, 88, 72}, 1284500},
               {"Global Stocks", "環球股票", {109, 154, 186}, 640200.5},
               {"Bonds", "債券", {235, 180, 80}, 300000},
               {"Structured Products", "結構性產品", {190, 90, 60}, 41000},
               {"Cash", "現金", {176, 215, 193}, 512345.67}};
  for (CPieChartWnd* c : {&chart, &crowded}) {
    c->setCaption(either(chinese, "Asset Allocation", "資產分佈"));
    c->setTilt(30);
    c->SetTitle(either(chinese, "Net Asset Value", "資產淨值"));
    for (const auto& part : parts)
      c->AddSlice(part.english, either(chinese, part.english, part.other), part.colour, part.value);
  }
  for (int i = 1; i < 9; ++i)
    crowded.AddSlice(QString::number(i), "More " + QString::number(i), QColor::fromHsv(i * 40, 120, 200), 1e5 * i);
  chart.setGeometry(zoomed(8), zoomed(316), zoomed(520), zoomed(310));
  crowded.setGeometry(zoomed(536), zoomed(316), zoomed(460), zoomed(240));
  fills.setGeometry(zoomed(640), zoomed(8), zoomed(260), look::kSizes[zoom].field);
  underlyings.setGeometry(zoomed(990), zoomed(8), zoomed(100), look::kSizes[zoom].field);
  date.calendarWidget()->setParent(&window);
  date.calendarWidget()->move(zoomed(640), zoomed(110));
  window.move(300, 300);
  window.show();
  date.hide();
  window.activateWindow();
  QApplication::processEvents();  // only then it is
  quiz->setFocus();
  QApplication::processEvents();
  QPainter p(&sheet);
  window.render(&p);
  for (QComboBox* box : {static_cast<QComboBox*>(&fills), static_cast<QComboBox*>(&underlyings)}) {
    box->showPopup();
    QWidget* list = box->findChild<QFrame*>()->window();
    list->render(&p, box->geometry().bottomLeft() + QPoint(0, 2));
    box->hidePopup();
  }
  return sheet;
}
