#include "orders/pad/PadPart.h"

#include "shell/app/CHalvexClientApp.h"

int PadPart::userLevel() { return theApp().m_nUserLevel; }
bool PadPart::isFastTrader() { return theApp().m_bSilentPadErrors; }
bool PadPart::seesUsQuotesLate() { return theApp().USQuoteDelay; }
