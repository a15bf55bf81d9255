#include "controls/ControlsSheet.h"

#include <QApplication>
#include <QCalendarWidget>
#include <QCheckBox>
#include <QPainter>
#include <QRadioButton>

#include "controls/button/CAdvancedButton.h"
#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/button/ImageButtons.h"
#include "controls/button/LockBox.h"
#include "controls/button/StepButton.h"
#include "controls/chart/CPieChartWnd.h"
#include "controls/combo/CComboBoxExt.h"
#include "controls/combo/CMultiCombo.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CKeystrokeEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/edit/DateEdits.h"
#include "controls/list/CMultilineList.h"
#include "controls/tab/CTabWnd.h"
#include "controls/text/CMultiColorStatic.h"
#include "controls/text/CPriceStatic.h"
#include "controls/text/ColourControls.h"

namespace {

enum State { Rest, Focus, Refused, ReadOnly, Disabled, States };
constexpr const char* kStates[] = {"at rest", "focus", "refused", "read-only", "disabled"};

struct Sample {
  const char* name;
  int width, height;  // at zoom level S; height 0: its own
  QWidget* (*make)(bool chinese, int zoom);
};

template <class Control>
Control* made(const QString& text = {}) {
  auto* control = new Control;
  if (!text.isEmpty()) control->setText(text);
  return control;
}

QString either(bool chinese, const char* english, const char* other) {
  return QString::fromUtf8(chinese ? other : english);
}

CColorButton* orderButton(const QString& text, const QColor& face, int zoom) {
  auto* button = made<CColorButton>(text);
  button->SetGradientColors(face);
  QFont font = button->font();
  font.setPixelSize(std::array{15, 20, 24}[zoom]);
  font.setWeight(QFont::Bold);
  button->setFont(font);
  return button;
}

void fillFills(CMultiCombo& box, bool chinese) {
  const char* const fills[][5] = {{"Buy", "00728", "2K", "41.250", "PEARL RIVER SECURITIES"},
                                  {"Sell", "01186", "400", "1,062.500", "HARBOUR"},
                                  {"Buy", "00914", "10K", "18.420", "LION ROCK"}};
  box.ResetColumns(5);
  box.SetColumnTitle(2, "Fill Qty", Qt::AlignRight);
  box.SetColumnTitle(3, "Fill Price", Qt::AlignRight);
  for (const auto& fill : fills)
    for (int column = 0; column < 5; ++column)
      box.AddColumnText(column, column || !chinese ? QString(fill[column]) : fill[0][0] == 'B' ? "買入" : "賣出");
}

const Sample kSamples[] = {
    {"CFloatEdit", 84, 18,
     [](bool, int zoom) -> QWidget* {
       auto* edit = new CFloatEdit;
       edit->setDecimals(3);
       edit->SetValue(1062.5);
       QFont font = edit->font();
       font.setPixelSize(look::kSizes[zoom].figure);
       font.setWeight(QFont::Bold);
       edit->setFont(font);
       return edit;
     }},
    {"CSymbolEdit", 84, 18, [](bool, int) -> QWidget* { return made<CSymbolEdit>("00728"); }},
    {"CKeystrokeEdit", 100, 18,
     [](bool, int) -> QWidget* {
       auto* edit = new CKeystrokeEdit;
       edit->SetKeystroke("Ctrl+Shift+F5");
       return edit;
     }},
    {"CColorEdit", 100, 18,
     [](bool, int) -> QWidget* {
       auto* edit = made<CColorEdit>("-8,437.50");
       edit->SetTextColor(look::kDown);
       edit->SetBkColor(look::kPaper);
       edit->setAlignment(Qt::AlignRight);
       return edit;
     }},
    {"CColorStatic", 100, 18,
     [](bool zh, int) -> QWidget* {
       auto* label = made<CColorStatic>(either(zh, "Buy", "買入"));
       label->SetTextColor(look::kBuyText);
       label->SetBkColor(look::kPaper);
       return label;
     }},
    {"QComboBox", 100, 18,
     [](bool zh, int) -> QWidget* {
       auto* box = new QComboBox;
       box->addItem(either(zh, "Send Now", "即時發出"));
       return box;
     }},
    {"CComboBoxExt", 100, 18,
     [](bool, int) -> QWidget* {
       auto* box = new CComboBoxExt;
       box->AddItem("TCH", "TENCENT");
       box->setCurrentIndex(0);
       return box;
     }},
    {"CMultiCombo", 160, 18,
     [](bool zh, int) -> QWidget* {
       auto* box = new CMultiCombo;
       fillFills(*box, zh);
       return box;
     }},
    {"DateEdit", 100, 18,
     [](bool, int) -> QWidget* {
       auto* date = new DateEdit;
       date->setDate({2026, 12, 31});
       return date;
     }},
    {"TimeEdit", 100, 18,
     [](bool, int) -> QWidget* {
       auto* time = new TimeEdit;
       time->setTime({9, 30});
       return time;
     }},
    {"QCheckBox", 100, 18,
     [](bool zh, int) -> QWidget* {
       auto* box = made<QCheckBox>(either(zh, "Held", "暫存"));
       box->setChecked(true);
       return box;
     }},
    {"QRadioButton", 100, 18,
     [](bool zh, int) -> QWidget* {
       auto* box = made<QRadioButton>(either(zh, "Yes", "是"));
       box->setChecked(true);
       return box;
     }},
    {"StepButton", 18, 18, [](bool, int) -> QWidget* { return new StepButton(false); }},
    {"CButtonToolTip", 18, 18, [](bool, int) -> QWidget* { return new CButtonToolTip(look::Icon::Refresh); }},
    {"LockBox, open", 18, 18, [](bool, int) -> QWidget* { return new LockBox; }},
    {"LockBox, closed", 18, 18,
     [](bool, int) -> QWidget* {
       auto* lock = new LockBox;
       lock->setChecked(true);
       return lock;
     }},
    {"CLinkButton, off", 18, 18, [](bool, int) -> QWidget* { return new CLinkButton("B", look::kBuy); }},
    {"CLinkButton, on", 18, 18,
     [](bool, int) -> QWidget* {
       auto* mark = new CLinkButton("S", look::kSell);
       mark->setChecked(true);
       return mark;
     }},
    {"CColorButton", 98, 40,
     [](bool zh, int zoom) -> QWidget* {
       return orderButton(either(zh, "Buy\r\nF5", "買入\r\nF5"), look::kBuy, zoom);
     }},
    {"CColorButton", 98, 40,
     [](bool zh, int zoom) -> QWidget* { return orderButton(either(zh, "Sell", "賣出"), look::kSell, zoom); }},
    {"CButtonToolTip", 52, 40,
     [](bool zh, int) -> QWidget* { return made<CButtonToolTip>(either(zh, "Clear\r\nF8", "清除\r\nF8")); }},
    {"CColorButton", 98, 18,
     [](bool zh, int) -> QWidget* { return made<CColorButton>(either(zh, "1/2 Max B", "1/2 最大買入")); }},
    {"COrderBookButton", 0, 0,
     [](bool zh, int) -> QWidget* {
       auto* button = made<COrderBookButton>(either(zh, "Refresh\r\nF9", "更新\r\nF9"));
       button->LoadPngImage(540);
       return button;
     }},
    {"CQuorvinButton", 0, 0,
     [](bool zh, int) -> QWidget* {
       auto* button = made<CQuorvinButton>(either(zh, "Cancel", "取消"));
       button->LoadPngImage(541);
       return button;
     }},
    {"CAdvancedButton", 110, 40,
     [](bool zh, int) -> QWidget* { return made<CAdvancedButton>(either(zh, "Log in", "登入")); }},
    {"CPriceStatic", 84, 24,
     [](bool, int) -> QWidget* {
       auto* price = new CPriceStatic;
       price->setAlignment(Qt::AlignCenter);
       price->setDecimals(3);
       price->SetPrice(12.3456);
       price->SetColors(look::kPaper, look::kBuyText);
       return price;
     }},
    {"CMultiColorStatic", 130, 18,
     [](bool, int) -> QWidget* {
       auto* line = new CMultiColorStatic;
       line->AppendRun({"HSI ", look::kInk});
       line->AppendRun({"24,108.20 ", look::kInk, {}, true});
       line->AppendRun({"+1.2%", look::kUp, look::kPaper, true});
       return line;
     }},
    {"CEnTabCtrl", 0, 0,
     [](bool zh, int) -> QWidget* {
       auto* tabs = new CEnTabCtrl;
       tabs->addTab(either(zh, "Whole", "全部"));
       tabs->addTab(either(zh, "Alert (2)", "提示 (2)"));
       tabs->SetItemCount(1, 2);
       return tabs;
     }},
};

// Whether a control can be in a state at all.
bool putInto(QWidget& control, State state) {
  switch (state) {
    case Focus:
      if (control.focusPolicy() == Qt::NoFocus) return false;
      control.setFocus(Qt::OtherFocusReason);
      return true;
    case Refused:
      if (!qobject_cast<QLineEdit*>(&control) && !qobject_cast<QComboBox*>(&control)) return false;
      look::setInvalid(control, true);
      return true;
    case ReadOnly:
      if (control.metaObject()->indexOfProperty("readOnly") < 0) return false;
      return control.setProperty("readOnly", true);
    case Disabled:
      control.setEnabled(false);
      return true;
    default:
      return true;
  }
}

}  // namespace

QImage controlsSheet(look::Language language, int zoom, qreal scale) {
  const bool chinese = language != look::Language::English;
  const look::Sizes& sizes = look::kSizes[zoom];
  const QFont appFont = QApplication::font();
  const QFont font = look::font(sizes.text, QFont::Normal, language);
  QApplication::setFont(font);

  const auto zoomed = [&](int s) { return s * sizes.text / look::kSizes[0].text; };
  const int names = zoomed(130), cell = zoomed(170), gap = 2 * sizes.gap;
  int height = sizes.row + gap;
  for (const Sample& sample : kSamples) height += zoomed(sample.height ? sample.height : 26) + gap;
  const QSize size(names + cell * States, height + gap);
  QImage sheet(size * scale, QImage::Format_ARGB32_Premultiplied);
  sheet.setDevicePixelRatio(scale);
  sheet.fill(look::kWindow);
  QPainter p(&sheet);
  p.setFont(font);
  p.setPen(look::kInkSoft);
  for (int state = 0; state < States; ++state) p.drawText(names + state * cell, sizes.row, kStates[state]);

  int y = sizes.row + gap;
  for (const Sample& sample : kSamples) {
    const int rowHeight = zoomed(sample.height ? sample.height : 26);
    p.drawText(QRect(gap, y, names, rowHeight), Qt::AlignVCenter, sample.name);
    for (int state = 0; state < States; ++state) {
      QWidget window;  // of its own, so that each control can have the focus
      QWidget other(&window);
      other.setFocusPolicy(Qt::StrongFocus);
      QWidget* control = sample.make(chinese, zoom);
      control->setParent(&window);
      const QSize wanted = control->sizeHint();
      control->resize(sample.width ? zoomed(sample.width) : wanted.width(),
                      sample.height ? rowHeight : wanted.height());
      window.resize(control->size());
      window.move(300, 300);  // not under the mouse
      window.show();
      QApplication::setActiveWindow(&window);
      other.setFocus();
      if (!putInto(*control, State(state))) continue;
      QApplication::processEvents();
      p.save();
      control->render(&p, QPoint(names + state * cell, y), {}, QWidget::DrawChildren);
      p.restore();
    }
    y += rowHeight + gap;
  }
  QApplication::setFont(appFont);
  return sheet;
}

QImage largeControlsSheet(look::Language language, int zoom, qreal scale) {
  const bool chinese = language != look::Language::English;
  const QFont appFont = QApplication::font();
  QApplication::setFont(look::font(look::kSizes[zoom].text, QFont::Normal, language));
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
  QImage sheet(window.size() * scale, QImage::Format_ARGB32_Premultiplied);
  sheet.setDevicePixelRatio(scale);
  sheet.fill(look::kWindow);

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
  QApplication::setActiveWindow(&window);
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
  QApplication::setFont(appFont);
  return sheet;
}
