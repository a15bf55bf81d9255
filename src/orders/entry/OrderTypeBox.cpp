#include "orders/entry/OrderTypeBox.h"

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

struct TypeName {
  const char* code;
  int text;
};
constexpr TypeName kNames[] = {{"AO", Text::TypeAO}, {"LL", Text::TypeEL}, {"EL", Text::TypeEL}, {"NL", Text::TypeNL},
                               {"SL", Text::TypeSL}, {"MO", Text::TypeMO}, {"PL", Text::TypePL}};

int nameOf(const QString& code) {
  for (const TypeName& name : kNames)
    if (code == QLatin1String(name.code)) return name.text;
  return 0;
}

}  // namespace

QString orderTypeName(const QString& code) { return nameOf(code) ? theApp().GetText(nameOf(code)) : code; }

OrderTypeBox::OrderTypeBox(QStringList codes, QWidget* parent) : QComboBox(parent), codes_(std::move(codes)) {}

void OrderTypeBox::fill(const QString& exchange) {
  clear();
  exchange_ = exchange;
  for (const COrderType& type : theApp().m_mainStorage.system.GetOrderTypeMap()) {
    // The limit order has two codes, and is listed once.
    const QString name = orderTypeName(type.OrdType);
    if (type.Exchange == exchange && type.Active && codes_.contains(type.OrdType) && findText(name) < 0)
      addItem(name, type.OrdType);
  }
  choose(QStringLiteral("EL"));
}

void OrderTypeBox::retext() {
  for (int i = 0; i < count(); ++i) setItemText(i, theApp().GetText(nameOf(itemData(i).toString())));
}

void OrderTypeBox::choose(const QString& code) {
  const int text = nameOf(code);
  const int index = text ? findText(theApp().GetText(text), Qt::MatchExactly) : -1;
  setCurrentIndex(count() ? std::max(index, 0) : -1);
}

const COrderType* OrderTypeBox::chosen() const { return theApp().m_mainStorage.system.GetOrderType(code(), exchange_); }

QString OrderTypeBox::code() const { return currentData().toString(); }

bool OrderTypeBox::takesPrice() const { return chosen() && chosen()->IsPriceRequired; }
