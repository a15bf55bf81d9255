#include "controls/ControlsSheet.h"

#include <QApplication>
#include <QCheckBox>
#include <QDateEdit>
#include <QPainter>
#include <QRadioButton>

#include "controls/button/CAdvancedButton.h"
#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/button/ImageButtons.h"
#include "controls/combo/CComboBoxExt.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CKeystrokeEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/tab/CEnTabCtrl.h"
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
    {"QDateEdit", 100, 18,
     [](bool, int) -> QWidget* {
       auto* date = new QDateEdit(QDate(2026, 12, 31));
       date->setDisplayFormat("yyyy/MM/dd");
       return date;
     }},
    {"QCheckBox", 100, 18, [](bool zh, int) -> QWidget* {
       auto* box = made<QCheckBox>(either(zh, "Held", "暫存"));
       box->setChecked(true);
       return box;
     }},
    {"QRadioButton", 100, 18, [](bool zh, int) -> QWidget* {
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
     [](bool zh, int zoom) -> QWidget* { return orderButton(either(zh, "Buy\r\nF5", "買入\r\nF5"), look::kBuy, zoom); }},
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
    {"CAdvancedButton", 110, 40, [](bool zh, int) -> QWidget* { return made<CAdvancedButton>(either(zh, "Log in", "登入")); }},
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
      control->resize(sample.width ? zoomed(sample.width) : wanted.width(), sample.height ? rowHeight : wanted.height());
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
