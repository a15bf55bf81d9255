// The requests that make and change AI orders.
#pragma once

#include <QString>

class AIOrderRecord;

// The half of an AI order that a change is about.
enum class AIOrderPart { Trigger = 0, Action = 1 };

namespace AIOrderStatus {
inline constexpr char Waiting[] = "0", Running[] = "1", Stopped[] = "2", Completed[] = "3", Cancelled[] = "4";
inline constexpr char TakingGain[] = "5";  // the AI order has bought, and sells what was filled
}  // namespace AIOrderStatus

QString BuildAIOrdersInsert(const AIOrderRecord& order);
QString BuildAIOrdersUpdate(const AIOrderRecord& order, AIOrderPart type);
QString BuildAIOrdersUpdateStatus(const AIOrderRecord& order, AIOrderPart type, const QString& status,
                                  const QString& actionedBy = {});
