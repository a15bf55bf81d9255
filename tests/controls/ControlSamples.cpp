#include "controls/ControlSamples.h"

#include <QApplication>
#include <QCheckBox>
#include <QPainter>
#include <QRadioButton>

#include "controls/button/CAdvancedButton.h"
#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/button/ImageButtons.h"
#include "controls/button/LockBox.h"
#include "controls/button/StepButton.h"
#include "controls/button/TextLink.h"
#include "controls/combo/CComboBoxExt.h"
#include "controls/combo/CMultiCombo.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CKeystrokeEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/edit/DateEdits.h"
#include "controls/tab/CEnTabCtrl.h"
#include "controls/text/CMarqueeStatic.h"
#include "controls/text/CPriceStatic.h"
#include "controls/text/CScrollerCtrl.h"
#include "controls/text/ColourControls.h"

QString either(bool chinese, const char* english, const char* other) {
  return QString::fromUtf8(chinese ? other : english);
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

namespace {

template <class Control>
Control* made(const QString& text = {}) {
  auto* control = new Control;
  if (!text.isEmpty()) control->setText(text);
  return control;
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

const ControlSample kSamples[] = {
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
       button->setIcon(look::icon(look::Icon::Refresh));
       return button;
     }},
    {"CQuorvinButton", 0, 0,
     [](bool zh, int) -> QWidget* {
       auto* button = made<CQuorvinButton>(either(zh, "Cancel", "取消"));
       button->setIcon(look::icon(look::Icon::Cancel));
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
    {"CMarqueeStatic", 130, 18,
     [](bool zh, int) -> QWidget* {
       auto* line = new CMarqueeStatic;
       line->SetBackColor(look::kPaper);
       line->AddRun(either(zh, "Quotes are delayed by 15 minutes", "報價延遲最少十五分鐘，只供參考"), look::kInk);
       return line;
     }},
    {"CScrollerCtrl", 130, 32,
     [](bool zh, int) -> QWidget* {
       auto* news = new CScrollerCtrl;
       news->setWrap(false);
       news->SetText(either(zh, "The market closes at noon today", "本日中午收市"));
       return news;
     }},
    {"TextLink", 0, 0, [](bool zh, int) -> QWidget* { return made<TextLink>(either(zh, "User Guide", "使用指南")); }},
    {"CEnTabCtrl", 0, 0,
     [](bool zh, int) -> QWidget* {
       auto* tabs = new CEnTabCtrl;
       tabs->addTab(either(zh, "Whole", "全部"));
       while (tabs->count() < CEnTabCtrl::kAlertTab) tabs->setTabVisible(tabs->addTab({}), false);
       tabs->addTab(either(zh, "Alert (2)", "提示 (2)"));
       tabs->SetItemCount(CEnTabCtrl::kAlertTab, 2);
       return tabs;
     }},
};

// Whether a control can be in a state at all.
bool putInto(QWidget& control, ControlState state) {
  auto* button = qobject_cast<QAbstractButton*>(&control);
  switch (state) {
    case ControlState::Rest:
      return true;
    case ControlState::Hover:
      control.setAttribute(Qt::WA_UnderMouse);
      return button;
    case ControlState::Pressed:
      if (button) button->setDown(true);
      return button;
    case ControlState::Focus:
      control.setFocus(Qt::OtherFocusReason);
      return control.focusPolicy() != Qt::NoFocus;
    case ControlState::Refused:
      look::setInvalid(control, true);
      return control.inherits("QLineEdit") || control.inherits("QComboBox") || control.inherits("QAbstractSpinBox");
    case ControlState::ReadOnly:
      return control.setProperty("readOnly", true);
    case ControlState::Disabled:
      control.setEnabled(false);
      return button || control.focusPolicy() != Qt::NoFocus;
  }
  return false;
}

}  // namespace

std::span<const ControlSample> controlSamples() { return kSamples; }

QImage ControlSample::picture(ControlState state, bool chinese, int zoom, qreal scale) const {
  const auto zoomed = [&](int length) { return length * look::kSizes[zoom].text / look::kSizes[0].text; };
  QWidget window;  // of its own, so that each control can have the focus
  QWidget other(&window);
  other.setFocusPolicy(Qt::StrongFocus);
  QWidget* control = make(chinese, zoom);
  control->setParent(&window);
  const QSize wanted = control->sizeHint();
  control->resize(width ? zoomed(width) : wanted.width(), height ? zoomed(height) : wanted.height());
  window.resize(control->size());
  window.move(300, 300);  // not under the mouse
  window.show();
  window.activateWindow();
  other.setFocus();
  QApplication::processEvents();
  if (!putInto(*control, state)) return {};

  QImage picture(control->size() * scale, QImage::Format_RGB32);
  picture.setDevicePixelRatio(scale);
  picture.fill(look::kWindow);
  control->render(&picture, {}, {}, QWidget::DrawChildren);
  return picture;
}
