#include "shell/views/TabOrder.h"

#include <QLayout>
#include <QWidget>

namespace {

void visit(const QLayout& layout, QWidget*& last) {
  for (int i = 0; i < layout.count(); ++i) {
    QWidget* widget = layout.itemAt(i)->widget();
    const QLayout* inner = widget ? widget->layout() : layout.itemAt(i)->layout();
    if (inner) {
      visit(*inner, last);
    } else if (widget && widget->focusPolicy() & Qt::TabFocus) {
      if (last) QWidget::setTabOrder(last, widget);
      last = widget;
    }
  }
}

}  // namespace

void tabAlongLayout(QWidget& form) {
  QWidget* last = nullptr;
  if (form.layout()) visit(*form.layout(), last);
}
