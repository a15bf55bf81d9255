// An order pad as its users find their way in it: by fields, by the words on its buttons, and by the labels of its
// figures.
#pragma once

#include <QAbstractButton>
#include <QComboBox>
#include <QLabel>
#include <QTableView>

#include "controls/edit/CFloatEdit.h"
#include "orders/pad/COrderTicketView.h"

class PadControls {
 public:
  explicit PadControls(COrderTicketView& pad) : view(pad) {}

  QLineEdit& code() const { return field<QLineEdit>(PadField::Symbol); }
  CFloatEdit& price() const { return field<CFloatEdit>(PadField::Price); }
  CFloatEdit& quantity() const { return field<CFloatEdit>(PadField::Quantity); }
  template <class Editor = QComboBox>
  Editor& field(PadField name) const {
    return dynamic_cast<Editor&>(*view.editorOf(name));
  }

  // By its word or its tip. Like all that follow, it ends the test when there is none.
  QAbstractButton& button(const QString& word) const {
    return find<QAbstractButton>(
        word, [&](const auto& one) { return one.text().section(u'\r', 0, 0) == word || one.toolTip() == word; });
  }
  QLabel& label(const QString& text) const {
    return find<QLabel>(text, [&](const auto& one) { return one.text() == text; });
  }
  QComboBox& listWith(const QString& entry) const {
    return find<QComboBox>(entry, [&](const auto& one) { return one.findText(entry) >= 0; });
  }
  // The nearest one to the right of another, in its row.
  template <class Widget>
  Widget& beside(const QWidget& left) const {
    const QRect from = placeOf(left);
    Widget* nearest = nullptr;
    for (QWidget* child : view.findChildren<QWidget*>()) {
      auto* one = dynamic_cast<Widget*>(child);
      if (!one) continue;
      const QRect place = placeOf(*one);
      const bool isInRow = place.top() <= from.center().y() && from.center().y() <= place.bottom();
      if (one->isVisible() && isInRow && place.left() > from.right() &&
          (!nearest || place.left() < placeOf(*nearest).left()))
        nearest = one;
    }
    if (!nearest) qFatal("There is nothing more in that row of the pad");
    return *nearest;
  }
  QString figure(const QString& caption) const { return beside<QLabel>(label(caption)).text(); }
  bool shows(const QString& text) const {
    return std::ranges::any_of(view.findChildren<QLabel*>(), [&](const QLabel* one) { return one->text() == text; });
  }

  // As with the mouse.
  static void choose(QComboBox& list, const QString& entry) {
    list.setCurrentIndex(list.findText(entry));
    emit list.activated(list.currentIndex());
  }
  void choose(const QString& entry) const { choose(listWith(entry), entry); }
  // In a pad for orders with a second leg: where that goes, and when.
  void setSecondLeg(double price) const {
    for (const PadField name : {PadField::TriggerPrice, PadField::OcoPrice})
      if (view.editorOf(PadField::OcoPrice) && view.editorOf(name)) field<CFloatEdit>(name).SetValue(price);
  }

  COrderTicketView& view;

 private:
  QRect placeOf(const QWidget& widget) const { return {widget.mapTo(&view, QPoint()), widget.size()}; }

  template <class Widget, class Test>
  Widget& find(const QString& name, Test matches) const {
    for (Widget* one : view.findChildren<Widget*>())
      if (one->isVisible() && matches(*one)) return *one;
    qFatal("The pad shows no \"%s\"", qPrintable(name));
  }
};

// What a confirmation says, each line with its cells side by side.
inline QStringList confirmedLines(const QWidget& confirmation) {
  QStringList lines;
  for (const QTableView* list : confirmation.findChildren<QTableView*>())
    for (int row = 0; row < list->model()->rowCount(); ++row) {
      QStringList cells;
      for (int column = 0; column < list->model()->columnCount(); ++column)
        cells << list->model()->index(row, column).data().toString();
      lines << cells.join(u' ').simplified();
    }
  return lines;
}
