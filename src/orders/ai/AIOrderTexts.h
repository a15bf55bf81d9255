// Describes an AI order in the user's language.
#pragma once

#include "model/InstrumentKey.h"

class AIOrderRecord;

InstrumentKey triggerOf(const AIOrderRecord& order);
InstrumentKey actionOf(const AIOrderRecord& order);

QString aiSideText(const AIOrderRecord& order);
QString aiStatusText(const AIOrderRecord& order);
QString aiCauseText(const AIOrderRecord& order);  // why the order was placed; empty until then
