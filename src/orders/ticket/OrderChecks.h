// What may be wrong with an order before it is sent. A pad lists the checks that it makes, in their order; only the
// first failure is told.
#pragma once

#include "orders/ticket/Submission.h"

namespace checks {

bool symbolGiven(Submission& s);
bool symbolShown(Submission& s);      // the typed code is the instrument on the pad
bool symbolLoaded(Submission& s);     // there is an instrument on the pad …
bool symbolUnchanged(Submission& s);  // … and its code has not been typed over; tells the user nothing
bool orderTypeGiven(Submission& s);
bool sideGiven(Submission& s);
bool priceGiven(Submission& s);  // and no answer will replace it
bool ocoTriggerGiven(Submission& s);
bool ocoPriceGiven(Submission& s);
bool ocoOnlyPriceGiven(Submission& s);  // of a pad whose second leg has one field, the trigger, for both
bool stopPriceGiven(Submission& s);
bool quantityGiven(Submission& s);
bool expiryAllowed(Submission& s);

bool priceOnTick(Submission& s);
bool priceOnTickUnlessAllowed(Submission& s);          // some accounts may trade below the spread table
bool priceOnTickUnlessAllowedOrExpert(Submission& s);  // so may users of the highest level
bool ocoPriceOnTick(Submission& s);

bool wholeLots(Submission& s);
bool multipleOfLot(Submission& s);            // wholeLots() with another message
bool wholeLotsOrAsked(Submission& s);         // corrects the quantity, or asks about an odd or a special lot
bool wholeLotsUnlessRestSold(Submission& s);  // an odd lot may be sold, when the user confirms that

bool riskUnderstood(Submission& s);  // of a product that is bought

bool triggerSymbolKnown(Submission& s);
bool triggerPriceOnTick(Submission& s);  // or the index level is given
bool ocoTriggerOnTick(Submission& s);
bool conditionForTarget(Submission& s);
bool ocoConditionGiven(Submission& s);
bool sendTimeConfirmed(Submission& s);  // also the parts of an iceberg

// Of the grey market
bool greyBrokerGiven(Submission& s);  // without an alert: the list says it all
bool lotsCorrected(Submission& s);    // if the options say so

// Of the global zone
bool optionAllowed(Submission& s);
bool sessionAllowed(Submission& s);

// Of automated orders
bool spreadsGiven(Submission& s);
bool loopCountAllowed(Submission& s);
bool spreadsAllowed(Submission& s);

}  // namespace checks
