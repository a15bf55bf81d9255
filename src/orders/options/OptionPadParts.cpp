#include "orders/options/OptionPadParts.h"

#include "orders/global/GlobalParts.h"
#include "orders/options/ContractPicker.h"
#include "orders/pad/PadControls.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderFlags.h"
#include "orders/ticket/OptionRules.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

void addOptionPadParts(COrderTicketView& pad, int longestName) {
  pad.add<ContractPicker>(longestName);
  pad.add<PriceField>();
  pad.add<QuantityField>();
  pad.add<GlobalTypeList>(optionOrderTypes);
  pad.add<StopPriceField>();
  pad.add<HeldBox>();
  pad.add<ClearButton>();
  // The box stands where the other pads have it. It is closed, since an option can't be ordered so.
  QCheckBox* allOrNone = pad.texts.caption(pad::makeCheckBox(&pad), Text::AllOrNone);
  pad.fields().add(PadField::AllOrNothing, allOrNone).setUsable(false);
  pad.keys().classes.withModifier = {platform::keys::Space, '5'};
}
