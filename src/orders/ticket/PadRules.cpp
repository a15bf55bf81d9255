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
                                        expiryAllowed,
                                        sendTimeConfirmed};

constexpr SubmitRules::Check kLong[] = {symbolGiven,
                                        symbolShown,
                                        sideGiven,
                                        orderTypeGiven,
                                        priceGiven,
                                        quantityGiven,
                                        priceOnTickUnlessAllowedOrExpert,
                                        triggerPriceOnTick,
                                        wholeLotsOrAsked,
                                        riskUnderstood,
                                        expiryAllowed};

constexpr SubmitRules::Check kOco[] = {symbolGiven,       symbolLoaded,   sideGiven,       orderTypeGiven, priceGiven,
                                       ocoOnlyPriceGiven, quantityGiven,  symbolUnchanged, priceOnTick,    wholeLots,
                                       ocoConditionGiven, ocoPriceOnTick, riskUnderstood,  expiryAllowed};

constexpr SubmitRules::Check kQuick[] = {
    symbolGiven, symbolShown, priceGiven, quantityGiven, priceOnTickUnlessAllowed, wholeLots, riskUnderstood};

constexpr SubmitRules::Check kCompact[] = {symbolGiven,   symbolShown, orderTypeGiven,   priceGiven,
                                           quantityGiven, priceOnTick, wholeLotsOrAsked, riskUnderstood};

constexpr SubmitRules::Check kGrey[] = {
    greyBrokerGiven, symbolGiven, symbolShown, priceGiven, quantityGiven, priceOnTick, wholeLotsUnlessRestSold};

constexpr SubmitRules::Check kCompactGrey[] = {greyBrokerGiven, symbolGiven, symbolShown,   priceGiven,
                                               quantityGiven,   priceOnTick, lotsCorrected, wholeLotsUnlessRestSold};

constexpr SubmitRules::Check kAuto[] = {
    symbolGiven,      symbolShown,    orderTypeGiven, priceGiven,       quantityGiven, priceOnTickUnlessAllowedOrExpert,
    wholeLotsOrAsked, riskUnderstood, spreadsGiven,   loopCountAllowed, spreadsAllowed};

constexpr SubmitRules::Check kSimpleGlobal[] = {symbolGiven,    symbolLoaded,  orderTypeGiven,  priceGiven,
                                                stopPriceGiven, quantityGiven, symbolUnchanged, wholeLotsUnlessRestSold,
                                                riskUnderstood, optionAllowed, sessionAllowed};

}  // namespace

const SubmitRules kFullPadRules{kFull, LosesPrice};
const SubmitRules kLongPadRules{kLong, LosesPrice};
const SubmitRules kOcoPadRules{kOco, SparedOddLots, BuildOcoOrderRecord, OrderCreator::Form::Oco};
const SubmitRules kQuickPadRules{kQuick, KeepsPrice};
const SubmitRules kCompactPadRules{kCompact, KeepsPrice};
const SubmitRules kSimplePadRules{kLong, LosesPrice};
const SubmitRules kAutoPadRules{kAuto, LosesPrice, BuildAutoAlgoOrderRequestRecord, OrderCreator::Form::AutoAlgo};
const SubmitRules kGreyPadRules{kGrey, LosesPrice, BuildGreyOrderRecord};
const SubmitRules kCompactGreyPadRules{kCompactGrey, LosesPrice, BuildGreyOrderRecord};

const SubmitRules kSimpleGlobalPadRules{kSimpleGlobal, Told};
