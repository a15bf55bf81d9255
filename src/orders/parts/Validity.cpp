#include "orders/parts/Validity.h"

#include "orders/pad/COrderTicketView.h"

Validity::Validity(COrderTicketView& pad) : PadPart(pad), fields_(pad.texts, &pad, [&pad] { return pad.exchange(); }) {
  pad.fields().add(PadField::TimeInForce, fields_.choice).label = fields_.label;
  pad.fields().add(PadField::Expiry, fields_.date).label = fields_.dateLabel;
}
