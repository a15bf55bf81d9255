#include "orders/entry/MaxBuyMenu.h"

#include <QMenu>

#include "shell/app/CHalvexClientApp.h"

namespace {

struct Choice {
  double ratio;
  int text;
};
constexpr Choice kChoices[] = {{1, 103642}, {0.75, 103664}, {0.5, 103665}, {0.25, 103666}};

}  // namespace

QString maxBuyCaption(double ratio) {
  for (const Choice& choice : kChoices)
    if (choice.ratio == ratio) return theApp().GetText(choice.text);
  return theApp().GetText(kChoices[0].text);
}

double chooseMaxBuyRatio(const QPoint& at, double current) {
  QMenu menu;
  for (const Choice& choice : kChoices) menu.addAction(theApp().GetText(choice.text))->setData(choice.ratio);
  const QAction* chosen = menu.exec(at);
  return chosen ? chosen->data().toDouble() : current;
}
