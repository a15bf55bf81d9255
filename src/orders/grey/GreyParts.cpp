#include "orders/grey/GreyParts.h"

#include "model/GreyMarket.h"
#include "net/CApiReplyData.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "shell/app/CHalvexClientApp.h"

GreyBrokerList::GreyBrokerList(COrderTicketView& pad) : PadPart(pad), list_(new QComboBox(&pad)) {
  list_->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
  list_->setMinimumWidth(pad::kNumberWidth);
  pad.fields().add(PadField::GreyBroker, Text::GreyMkt, list_).clear = [this] {
    chosen_.clear();
    list_->setCurrentIndex(0);
  };
  pad.fields().addLock(PadField::GreyBroker, 0);
}

// When the chosen broker has gone, none is chosen: the order must not go to another one.
void GreyBrokerList::FillBrokerCombo() {
  if (list_->currentIndex() >= 0) chosen_ = list_->currentData().toString();
  list_->clear();
  for (const CGreyMktBroker* broker : greyBrokersOfUser())
    list_->addItem(broker->GetName(theApp().GetLanguage()), broker->GMBrk);
  if (!chosen_.isEmpty()) list_->setCurrentIndex(list_->findData(chosen_));
}

bool MaxButtonAtPrice::askMostToBuy(const OrderDraft& order, qintptr tag) {
  return order.price > 0 && MaxButton::askMostToBuy(order, tag);
}

bool QuietUntilOpen::takeOrderAnswer(const CApiReplyData& reply) {
  return isFastTrader() && preClosedReason(reply.element);
}
