// An AI order in the user's words.
#pragma once

#include "model/InstrumentKey.h"

class AIOrderRecord;

InstrumentKey triggerOf(const AIOrderRecord& order);
InstrumentKey actionOf(const AIOrderRecord& order);

QString aiSideText(const AIOrderRecord& order);
QString aiStatusText(const AIOrderRecord& order);
QString aiCauseText(const AIOrderRecord& order);  // what has fired it; empty until then
