#include "practice/web/ClientPages.h"

#include <QUrlQuery>

#include "core/Format.h"
#include "practice/PracticeMarket.h"

using namespace Qt::StringLiterals;

namespace {

const ClientPage kExpiredPage{u"expired"_s};

ClientPage paymentPageFor(PracticeMarket& market, const QUrlQuery& query) {
  Voucher* voucher = market.cash.find(query.queryItemValue(u"refNo"_s));
  if (!voucher || !voucher->isOnlinePayment() || voucher->accountId != query.queryItemValue(u"accountID"_s) ||
      fixedText(voucher->amount, 2) != query.queryItemValue(u"amount"_s)) {
    return kExpiredPage;
  }
  if (query.hasQueryItem(u"pay"_s)) market.cash.approve(*voucher);
  return {voucher->status == Voucher::New ? u"pay"_s : u"paid"_s,
          {{u"{amount}"_s, FormatNumber(voucher->amount, 2, true)},
           {u"{account}"_s, voucher->accountId},
           {u"{link}"_s, u"pay?"_s + query.toString(QUrl::FullyEncoded) + u"&pay=Y"_s}}};
}

ClientPage selfServicePageFor(PracticeMarket& market, const QUrlQuery& query) {
  const QString name = market.selfServiceTokens.take(query.queryItemValue(u"token"_s));
  return name.isEmpty() ? kExpiredPage : ClientPage{u"self-service"_s, {{u"{name}"_s, name}}};
}

}  // namespace

ClientPage clientPage(PracticeMarket& market, const QString& name, const QUrlQuery& query) {
  if (name == u"pay" || name == u"paid") return paymentPageFor(market, query);
  if (name == u"self-service") return selfServicePageFor(market, query);
  return {name};
}
