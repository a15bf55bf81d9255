#include "orders/ticket/PadRules.h"

#include "orders/ticket/OrderChecks.h"

using namespace checks;
using enum SubmitRules::FastTrader;

namespace {

constexpr SubmitRules::Check kFull[] = {symbolGiven,
                                        symbolShown,
                                        triggerSymbolKnown,
                                        orderTypeGiven,
                                        priceGiven,
                                        quantityGiven,
                                        priceOnTickUnlessAllowedOrExpert,
                                        triggerPriceOnTick,
                                        wholeLotsOrAsked,
                                        riskUnderstood,
                                        conditionForTarget,
                                        sendTimeConfirmed};

constexpr SubmitRules::Check kLong[] = {symbolGiven,
                                        symbolShown,
                                        sideGiven,
                                        orderTypeGiven,
                                        priceGiven,
                                        quantityGiven,
                                        priceOnTickUnlessAllowedOrExpert,
                                        wholeLotsOrAsked,
                                        riskUnderstood};

constexpr SubmitRules::Check kOco[] = {symbolGiven,       symbolLoaded,   sideGiven,       orderTypeGiven, priceGiven,
                                       ocoPriceGiven,     quantityGiven,  symbolUnchanged, priceOnTick,    wholeLots,
                                       ocoConditionGiven, ocoPriceOnTick, riskUnderstood};

constexpr SubmitRules::Check kQuick[] = {
    symbolGiven, symbolShown, priceGiven, quantityGiven, priceOnTickUnlessAllowed, wholeLots, riskUnderstood};

}  // namespace

const SubmitRules kFullPadRules{kFull, LosesPrice};
const SubmitRules kLongPadRules{kLong, LosesPrice};
const SubmitRules kOcoPadRules{kOco, SparedOddLots, BuildOcoOrderRecord};
const SubmitRules kQuickPadRules{kQuick, KeepsPrice};
