// The captions of a form by their text ids. They are asked for again when the language changes.
//
//   grid->addWidget(texts.caption(new QLabel, Text::Price), 0, 0);
//   texts.title(this, Text::AverageFillPriceTitle);
//   texts.tip(refresh, Text::CalculateOrderFeeTip);
//   texts.items(side, {Text::Buy, Text::Sell});
//   texts.add([this] { fillHeads(); });                     // whatever else depends on the language
#pragma once

#include <QPointer>
#include <QString>

#include <functional>
#include <vector>

class QComboBox;
class QWidget;

// A text of the table for a label, and for a button. The table has "&" for the character itself, and sometimes "&&",
// which Qt needs in a button.
QString labelText(QString text);
QString buttonText(QString text);

class FormTexts {
 public:
  // `pattern` is put around the text, as in "%1:".
  template <class Widget>
  Widget* caption(Widget* widget, int textId, const QString& pattern = QStringLiteral("%1")) {
    addCaption(widget, textId, pattern);
    return widget;
  }
  void title(QWidget* window, int textId);
  // The tip of a button without a caption. Screen readers tell it, too.
  void tip(QWidget* widget, int textId);
  // The entries of a list, in this order; the chosen one stays chosen.
  void items(QComboBox* list, std::vector<int> textIds);

  // Calls `apply` now, and after each change of the language.
  void add(std::function<void()> apply);
  void apply() const;

 private:
  void addCaption(QWidget* widget, int textId, const QString& pattern);
  template <class Widget, class Apply>
  void keep(Widget* widget, Apply apply);

  std::vector<std::function<void()>> applies_;
};
