#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QTabBar>
#include <QTest>

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "core/AppMessages.h"
#include "resources/Text.h"
#include "shell/views/FormZoom.h"
#include "support/ShellFixture.h"

namespace {

struct Form : CProcessorView {
  QLineEdit* field = new QLineEdit;
  QLineEdit* price = new QLineEdit;
  QComboBox* list = new QComboBox;
  QPushButton* buy = new QPushButton;
  QLabel* label = new QLabel;
  QLabel* inner = new QLabel;
  QTabBar* tabs = new QTabBar;

  Form() {
    QFont figure = look::font(13, QFont::Bold);
    price->setFont(figure);
    price->setFixedWidth(96);
    buy->setFixedHeight(40);
    texts.title(this, Text::PlaceOrderTitle);
    texts.caption(label, Text::ConfirmButton, "%1:");
    texts.caption(buy, Text::PLEnquiryTitle);
    texts.items(list, {Text::English, Text::CancelButton});
    auto* box = new QWidget;
    (new QVBoxLayout(box))->addWidget(inner);
    QGridLayout* grid = padGrid(*this);
    int row = 0;
    for (QWidget* widget : std::initializer_list<QWidget*>{label, field, price, list, buy, tabs, box})
      grid->addWidget(widget, row++, 0);
  }
};

class FormTest : public ShellFixture {
 protected:
  FormTest() { app.m_windows.provide<Form>(WindowKind::ClockView); }
};

TEST_F(FormTest, ThreeLevelsFollowFromTheSmallOne) {
  auto* form = open<Form>(WindowKind::ClockView);
  const QSize small = form->sizeHint();
  // font, height, width of the widget at each level
  const struct {
    int level, text, figure, field, button, priceWidth;
  } levels[] = {{2, 21, 22, 30, 70, 168}, {1, 17, 18, 25, 57, 136}, {0, 12, 13, 18, 40, 96}};
  for (const auto& level : levels) {
    form->SetZoomType(level.level);
    form->ApplyZoom();
    EXPECT_EQ(form->inner->font().pixelSize(), level.text);
    EXPECT_EQ(form->tabs->font().pixelSize(), level.text);
    EXPECT_EQ(form->price->font().pixelSize(), level.figure);
    EXPECT_EQ(form->price->font().weight(), QFont::Bold);
    EXPECT_EQ(form->field->maximumHeight(), level.field);
    EXPECT_EQ(form->buy->minimumHeight(), level.button);
    EXPECT_EQ(form->price->minimumWidth(), level.priceWidth);
  }
  EXPECT_EQ(form->sizeHint(), small);
}

TEST_F(FormTest, WhatCanBeTakenForSomethingElseTellsWhatIsMeant) {
  FormTexts texts;
  QLabel misread, clear;
  texts.caption(&misread, Text::EffectiveDate);
  texts.caption(&clear, Text::Price);
  CGridListCtrlQuorvin<QString> list;
  list.setColumns({{.id = 0, .title = Text::Remaining}, {.id = 1, .title = Text::Price}});
  const auto tipOf = [&list](int column) {
    return list.model()->headerData(column, Qt::Horizontal, Qt::ToolTipRole).toString();
  };
  for (const int language : {0, 1}) {
    app.m_pLogonInfo->Language = language;
    texts.apply();
    EXPECT_EQ(misread.toolTip(), app.m_textTable.GetText(Text::LastDayOfAlertTip, language));
    EXPECT_EQ(tipOf(0), app.m_textTable.GetText(Text::TradedTodayTip, language));
    EXPECT_EQ(clear.toolTip() + tipOf(1), QString());
  }
}

TEST_F(FormTest, AFixedWindowGrowsWithWhatItShows) {
  auto* form = open<Form>(WindowKind::ClockView);
  form->GetParentFrame()->setSizable(false);
  form->GetParentFrame()->fitContent();
  form->inner->setText(QString(80, u'0'));
  settle();
  EXPECT_GE(form->width(), form->inner->minimumSizeHint().width());
  EXPECT_GE(form->width(), form->minimumSizeHint().width());
}

TEST_F(FormTest, CaptionsFollowTheLanguage) {
  auto* form = open<Form>(WindowKind::ClockView);
  EXPECT_EQ(form->buy->text(), "P&&L Enquiry");
  EXPECT_EQ(form->label->text(), "Confirm:");
  form->list->setCurrentIndex(1);
  app.m_pLogonInfo->Language = 1;
  platform::post(form->GetParentFrame()->targetId(), WM_APP_LANGUAGE_CHANGED);
  settle();
  EXPECT_EQ(form->label->text(), QStringLiteral("確認:"));
  EXPECT_EQ(form->list->currentText(), QStringLiteral("取消"));
  EXPECT_EQ(form->GetParentFrame()->title(), app.GetText(Text::PlaceOrderTitle));
}

TEST_F(FormTest, FieldsAreCalledAfterTheirLabels) {
  struct Labelled : CProcessorView {
    QLineEdit* price = new QLineEdit;
    QLineEdit* named = new QLineEdit;
    Labelled() {
      auto* line = new QHBoxLayout;
      line->addWidget(price);
      line->addWidget(named);
      named->setAccessibleName("Its own");
      QGridLayout* grid = padGrid(*this);
      grid->addWidget(texts.caption(new QLabel, Text::ConfirmButton, "%1:"), 0, 0);
      grid->addLayout(line, 0, 2);
    }
  };
  app.m_windows.provide<Labelled>(WindowKind::ClockView);
  auto* form = open<Labelled>(WindowKind::ClockView);
  EXPECT_EQ(form->price->accessibleName(), "Confirm");
  app.m_pLogonInfo->Language = 1;
  platform::send(form->GetParentFrame()->targetId(), WM_APP_LANGUAGE_CHANGED);
  EXPECT_EQ(form->price->accessibleName(), QStringLiteral("確認"));
  EXPECT_EQ(form->named->accessibleName(), "Its own");
}

TEST_F(FormTest, TheKeyboardDoesWhatTheCaptionDoes) {
  auto* form = open<Form>(WindowKind::ClockView);
  form->captionButtons.zoom = true;
  app.mainFrame().activateWindow();
  form->field->setFocus();
  const auto press = [&](Qt::Key key, Qt::KeyboardModifiers held = {}) {
    QTest::keyClick(app.mainFrame().windowHandle(), key, held);
  };
  // False when the menu does not offer it.
  const auto choose = [&](const QString& text) {
    press(Qt::Key_Minus, Qt::AltModifier);
    auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
    if (!menu) return false;
    const auto entries = menu->actions();
    menu->close();
    const auto entry = std::ranges::find_if(entries, [&](QAction* a) { return a->text() == text && a->isEnabled(); });
    if (entry != entries.end()) (*entry)->trigger();
    return entry != entries.end();
  };
  ASSERT_TRUE(choose("L"));
  EXPECT_EQ(form->zoomType(), 2);

  const QRect place = form->GetParentFrame()->place();
  ASSERT_TRUE(choose("Move"));
  for (const Qt::Key key : {Qt::Key_Right, Qt::Key_Down, Qt::Key_5, Qt::Key_Return}) press(key);
  EXPECT_EQ(form->GetParentFrame()->place(), place.translated(8, 8));
  EXPECT_TRUE(form->field->hasFocus());
  EXPECT_EQ(form->field->text(), "");

  app.mainFrame().SetLayoutUnlocked(false);
  settle();
  for (const char* locked : {"Move", "Size", "Maximize"}) EXPECT_FALSE(choose(locked)) << locked;
  EXPECT_TRUE(choose("S"));
}

TEST_F(FormTest, ALockedLayoutLeavesTheZoomButtonsAndKeepsTheFrame) {
  auto* form = open<Form>(WindowKind::ClockView);
  app.mainFrame().SetLayoutUnlocked(false);
  settle();
  EXPECT_TRUE(form->GetParentFrame()->isLocked());
  app.mainFrame().SetLayoutUnlocked(true);
  settle();
  EXPECT_FALSE(form->GetParentFrame()->isLocked());
}

}  // namespace
