// A form as its user finds their way in it: by the words on its tabs and buttons, and by the labels of its fields.
#pragma once

#include <QAbstractButton>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QTabBar>
#include <QTableView>
#include <QTest>

#include <stdexcept>

class FormUser {
 public:
  explicit FormUser(QWidget& window) : window(window) {}

  // What is not on screen ends the test.
  QAbstractButton& button(const QString& word) const {
    return find<QAbstractButton>(word, [&](const auto& one) { return one.text() == word; });
  }
  // The first of its kind in the label's row, to the right of it.
  template <class Field = QLineEdit>
  Field& field(const QString& label) const {
    const QRect from = placeOf(find<QLabel>(label, [&](const auto& one) { return one.text() == label; }));
    return find<Field>(label, [&](const QWidget& one) {
      const QRect place = placeOf(one);
      return place.top() <= from.center().y() && from.center().y() <= place.bottom() && place.left() > from.right();
    });
  }
  QTableView& list() const {
    return find<QTableView>(QStringLiteral("list"), [](const auto&) { return true; });
  }

  bool shows(const QString& text) const {
    return std::ranges::any_of(window.findChildren<QLabel*>(),
                               [&](const QLabel* one) { return one->isVisible() && one->text().contains(text); });
  }
  QString entries(const QString& label) const {
    QStringList texts;
    const auto& box = field<QComboBox>(label);
    for (int i = 0; i < box.count(); ++i) texts << box.itemText(i);
    return texts.join(u'|');
  }
  // Of all its lists, each as "New|HKD|1,500.00" with at most so many cells.
  QStringList rows(int cells = 99) const {
    QStringList rows;
    for (const QTableView* table : window.findChildren<QTableView*>()) {
      const QAbstractItemModel& model = *table->model();
      for (int row = 0; table->isVisible() && row < model.rowCount(); ++row) {
        QStringList texts;
        for (int column = 0; column < std::min(cells, model.columnCount()); ++column)
          texts << model.index(row, column).data().toString();
        rows << texts.join(u'|');
      }
    }
    return rows;
  }

  void click(const QString& word) const {
    QAbstractButton& found = button(word);
    QTest::mouseClick(&found, Qt::LeftButton, {}, QPoint(8, found.height() / 2));
  }
  void clickCell(int row, int column) const {
    QTest::mouseClick(list().viewport(), Qt::LeftButton, {}, pointIn(row, column));
  }
  // In the first line of the cell, where a button would be.
  QPoint pointIn(int row, int column) const {
    const QRect cell = list().visualRect(list().model()->index(row, column));
    return {cell.center().x(), cell.top() + 10};
  }
  void showTab(const QString& name) const {
    QTabBar& tabs = find<QTabBar>(name, [](const auto&) { return true; });
    for (int i = 0; i < tabs.count(); ++i)
      if (tabs.tabText(i) == name) QTest::mouseClick(&tabs, Qt::LeftButton, {}, tabs.tabRect(i).center());
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
  }
  void type(const QString& label, const QString& text) const {
    QLineEdit& edit = field(label);
    edit.setFocus();
    edit.selectAll();
    QTest::keyClicks(&edit, text);
  }
  void choose(const QString& label, const QString& entry) const {
    auto& box = field<QComboBox>(label);
    box.setCurrentIndex(box.findText(entry));
    emit box.activated(box.currentIndex());
  }

  QWidget& window;

 private:
  QRect placeOf(const QWidget& widget) const { return {widget.mapTo(&window, QPoint()), widget.size()}; }

  template <class Widget, class Test>
  Widget& find(const QString& name, Test matches) const {
    for (Widget* one : window.findChildren<Widget*>())
      if (one->isVisible() && matches(*one)) return *one;
    throw std::runtime_error("The form shows no " + name.toStdString());
  }
};
