#include "quotes/hk/DistributorUser.h"

#include "core/AppMessages.h"
#include "core/Numbers.h"
#include "net/feed/CDistributorThread.h"
#include "quotes/hk/CHKGQuoteController.h"
#include "quotes/hk/CMiniQuoteManager.h"

namespace {

const QString kQuotesOfStocks = QStringLiteral("E");

}  // namespace

DistributorUser::DistributorUser(QObject& window, CMiniQuoteManager& manager) : QObject(&window), manager_(manager) {}

CDistributorThread* DistributorUser::distributor() const { return hasJoined_ ? manager_.distributor() : nullptr; }

bool DistributorUser::join() {
  hasJoined_ = manager_.StartDistributor();
  if (!hasJoined_) return false;
  distributor()->AddListener(targetId());
  setState(distributor()->IsIndexRegistered() ? LineState::Connected : LineState::Connecting);
  return true;
}

void DistributorUser::leave() {
  if (CDistributorThread* line = distributor()) {
    if (!code_.isEmpty()) line->PostUnregister(code_, kQuotesOfStocks, CHKGQuoteController::feedSource);
    line->RemoveListener(targetId());
  }
  hasJoined_ = false;
}

void DistributorUser::wantOnly(const QString& code) {
  const QString old = std::exchange(code_, code);
  CDistributorThread* line = distributor();
  if (!line || code == old) return;
  sequence_ = 0;
  if (old.isEmpty())
    line->PostRegister(code, kQuotesOfStocks, CHKGQuoteController::feedSource);
  else
    line->PostRegisterReplace(code, old, kQuotesOfStocks, CHKGQuoteController::feedSource);
}

qintptr DistributorUser::onMessage(platform::Message& message) {
  if (!distributor()) return 0;
  if (message.id == WM_APP_DISTRIBUTOR_DATA)
    onNews(int(message.wParam), *message.payload.get<QString>());
  else if (message.wParam != FeedLink::Connected)  // a server that hangs still accepts connections
    setState(message.wParam == FeedLink::Speaking ? LineState::Connected : LineState::CutOff);
  return 0;
}

void DistributorUser::onNews(int news, const QString& subject) {
  const bool isOfItsStock = !code_.isEmpty() && leadingInt(subject) == leadingInt(code_);
  switch (news) {
    case CDistributorThread::StockNews:
      if (!isOfItsStock) break;
      sequence_ = 0;
      if (const auto stock = readRecord<StockRecord>(FeedRecord(distributor()->GetCachedQuote(code_))))
        emit stockArrived(*stock);
      break;
    case CDistributorThread::QuoteNews:
      if (isOfItsStock) handOnQuote();
      break;
    case CDistributorThread::SessionNews:
      if (subject != u"MAIN") break;
      setState(LineState::Connected);
      sequence_ = 0;  // a restarted distributor counts from 0 again
      if (!code_.isEmpty()) distributor()->PostRegister(code_, kQuotesOfStocks, CHKGQuoteController::feedSource);
      break;
    default:
      emit marketChanged();
  }
}

void DistributorUser::handOnQuote() {
  const QByteArray bytes = distributor()->GetCachedDetail(code_, sequence_);
  const auto key = readRecord<QuoteKey>(FeedRecord(bytes));
  if (!key) return;
  sequence_ = key->sequence;
  emit quoteArrived(SealedQuote(bytes));
}

void DistributorUser::setState(LineState state) {
  if (state != std::exchange(state_, state)) emit stateChanged();
}
