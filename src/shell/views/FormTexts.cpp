#include "shell/views/FormTexts.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QLabel>
#include <QSignalBlocker>

#include "model/Meanings.h"
#include "model/ModelHost.h"

QString labelText(QString text) { return text.replace(QLatin1String("&&"), QLatin1String("&")); }

QString buttonText(QString text) { return labelText(std::move(text)).replace(QLatin1String("&"), QLatin1String("&&")); }

template <class Widget, class Apply>
void FormTexts::keep(Widget* widget, Apply apply) {
  add([widget = QPointer(widget), apply = std::move(apply)] {
    if (widget) apply(*widget);
  });
}

void FormTexts::add(std::function<void()> apply) {
  apply();
  applies_.push_back(std::move(apply));
}

void FormTexts::apply() const {
  for (const auto& apply : applies_) apply();
}

void FormTexts::addCaption(QWidget* widget, int textId, const QString& pattern) {
  if (!meaningOf(textId).isEmpty()) keep(widget, [=](QWidget& w) { w.setToolTip(meaningOf(textId)); });
  if (auto* button = qobject_cast<QAbstractButton*>(widget)) {
    keep(button, [=](QAbstractButton& b) { b.setText(buttonText(pattern.arg(textOf(textId)))); });
  } else if (auto* label = qobject_cast<QLabel*>(widget)) {
    keep(label, [=](QLabel& l) { l.setText(labelText(pattern.arg(textOf(textId)))); });
  } else {
    qWarning() << "Text" << textId << "has nowhere to go on a" << widget->metaObject()->className();
  }
}

void FormTexts::title(QWidget* window, int textId) {
  keep(window, [=](QWidget& w) { w.setWindowTitle(labelText(textOf(textId))); });
}

void FormTexts::tip(QWidget* widget, int textId) {
  keep(widget, [=](QWidget& w) {
    w.setToolTip(labelText(textOf(textId)));
    w.setAccessibleName(w.toolTip());
  });
}

void FormTexts::items(QComboBox* list, std::vector<int> textIds) {
  keep(list, [ids = std::move(textIds)](QComboBox& box) {
    const QSignalBlocker quiet(box);
    for (int i = 0; i < int(ids.size()); ++i) {
      const QString text = labelText(textOf(ids[size_t(i)]));
      i < box.count() ? box.setItemText(i, text) : box.addItem(text);
    }
  });
}
