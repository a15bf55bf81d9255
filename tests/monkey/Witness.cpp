#include "monkey/Witness.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QRegularExpression>

#include "controls/grid/RecordGrid.h"
#include "core/XmlNode.h"
#include "model/records/COrders.h"
#include "platform/windows/KeyboardPlace.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CMdiBackground.h"

namespace {

QString textOn(const QWidget& widget) {
  if (const auto* edit = qobject_cast<const QLineEdit*>(&widget)) return edit->text();
  if (const auto* label = qobject_cast<const QLabel*>(&widget)) return label->text();
  if (const auto* list = qobject_cast<const QComboBox*>(&widget)) return list->currentText();
  return {};
}

// A confirmation says in a list what will be sent. Of those on the desktop, the row counts that has been clicked: the
// others show everything else that is going on.
QString textIn(const QAbstractItemView& list, bool isDialog) {
  QStringList cells;
  const QAbstractItemModel& model = *list.model();
  for (int row = 0; row < model.rowCount(); ++row)
    for (int column = 0; (isDialog || row == list.currentIndex().row()) && column < model.columnCount(); ++column)
      cells << model.index(row, column).data().toString();
  return cells.join(u' ');
}

}  // namespace

void Witness::read(const QWidget& window, Sight& sight) {
  static const QRegularExpression tokens(QStringLiteral("[0-9][0-9,]*(\\.[0-9]+)?|[A-Za-z][A-Za-z0-9]*"));
  for (const QWidget* widget : window.findChildren<QWidget*>()) {
    if (!widget->isVisible()) continue;
    const auto* list = qobject_cast<const QAbstractItemView*>(widget);
    const QString text = list && list->model() ? textIn(*list, sight.isDialog) : textOn(*widget);
    for (auto found = tokens.globalMatch(text); found.hasNext();) {
      QString token = found.next().captured().remove(u',');
      sight.words << token.toUpper();
      if (token[0].isDigit()) sight.numbers.insert(token.toDouble());
    }
  }
}

Witness::Sight Witness::now() {
  Sight sight;
  CMainFrame& frame = theApp().mainFrame();
  if (const QWidget* dialog = platform::frontDialog()) {
    sight.isDialog = true;
    sight.window = QLatin1String(typeid(*dialog).name());
    read(*dialog, sight);
  } else if (const platform::MdiFrame* window = frame.desktop().activeFrame()) {
    sight.window = window->title();
    read(*window, sight);
  }
  for (QWidget* widget : frame.findChildren<QWidget*>()) {
    auto* list = dynamic_cast<RecordGrid<COrders>*>(widget);
    if (!list || !list->isVisible()) continue;
    for (int row = 0; const COrders* order = list->record(row); ++row)
      sight.orders << order->OrderNo << order->ROrderNo;
  }
  return sight;
}

void Witness::look(bool isPress) {
  Sight sight = now();
  if (isPress && !sight.isDialog) sights_.clear();
  sights_.push_back(std::move(sight));
}

QString Witness::story() const {
  QString story;
  for (const Sight& sight : sights_) {
    QStringList numbers;
    for (const double number : sight.numbers) numbers << QString::number(number);
    story += QStringLiteral("\nin %1: %2").arg(sight.window, numbers.join(u' '));
  }
  return story;
}

QString Witness::objectionTo(const XmlNode& request) {
  const auto seen = [&](auto&& fits) { return std::ranges::any_of(sights_, fits); };
  if (const QString order = request.attr("OrderNo"); !order.isEmpty()) {
    const bool wasInSight = seen([&](const Sight& sight) { return sight.isDialog || sight.orders.contains(order); });
    return wasInSight ? QString() : QStringLiteral("the order was not in sight");
  }
  if (request.name() != u"ORDERS_CREATE") return {};
  const QString symbol = request.attr("Symbol");
  // A fraction is bought for an amount, which stands where the quantity does
  const double amount = request.attr("CashOrderQty").toDouble();
  const double quantity = amount > 0 ? amount : request.attr("Qty").toDouble();
  const double price = request.attr("Price").toDouble();
  const auto showsOrder = [&](const Sight& sight) {
    const bool hasSymbol = sight.words.contains(symbol) || sight.numbers.contains(symbol.toDouble());
    return hasSymbol && sight.numbers.contains(quantity);
  };
  const bool wasSeen =
      seen([&](const Sight& sight) { return showsOrder(sight) && (price == 0 || sight.numbers.contains(price)); });
  if (wasSeen) return {};
  const auto key = std::ranges::find_if(priceKeys_, showsOrder);
  if (key == priceKeys_.end())
    return QStringLiteral("symbol, quantity and price did not stand on the screen together%1").arg(story());
  priceKeys_.erase(key);  // it sends one order
  return {};
}
