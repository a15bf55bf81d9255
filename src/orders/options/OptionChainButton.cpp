#include "orders/options/OptionChainButton.h"

#include <QMenu>
#include <QUrlQuery>

#include "core/Deployment.h"
#include "model/ModelHost.h"
#include "orders/options/ContractPicker.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "resources/Text.h"
#include "shell/frame/WebPages.h"

namespace {

struct OptionChainSite {
  int name;
  const char* page;  // its name in the deployment
  const char* key;   // the query's item that names the underlying
};
constexpr OptionChainSite kOptionChainSites[] = {{Text::Google, "optionChain1", "q"},
                                                 {Text::Yahoo, "optionChain2", "s"}};

QUrl optionChainAddress(const OptionChainSite& site, const QString& underlying) {
  QUrl address = Deployment::current().page(QLatin1String(site.page));
  QUrlQuery query(address);
  query.removeAllQueryItems(QLatin1String(site.key));
  query.addQueryItem(QLatin1String(site.key), QString::fromLatin1(QUrl::toPercentEncoding(underlying)));
  address.setQuery(query);
  return address;
}

}  // namespace

OptionChainButton::OptionChainButton(COrderTicketView& pad) : PadPart(pad), button(new CButtonToolTip(&pad)) {
  button->setText(QStringLiteral("Q"));
  pad::makeSquare(*button);
  pad.texts.tip(button, Text::QuoteTip);
  connect(button, &QPushButton::clicked, this, &OptionChainButton::OpenOptionChainPage);
}

void OptionChainButton::OpenOptionChainPage() {
  const QString underlying = pad_.find<ContractPicker>()->underlying();
  if (underlying.isEmpty()) return;
  auto* menu = new QMenu(button);  // no loop of its own: the pad may be closed under it
  menu->setAttribute(Qt::WA_DeleteOnClose);
  for (const OptionChainSite& site : kOptionChainSites)
    menu->addAction(textOf(site.name), [address = optionChainAddress(site, underlying)] { openPage(address); });
  menu->popup(button->mapToGlobal(button->rect().bottomLeft()));
}
