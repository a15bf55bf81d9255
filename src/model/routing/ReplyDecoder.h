// Turns the rows of long replies into records. The API client calls this on the packet thread, so that the GUI thread
// only has to file them.
#pragma once

#include "net/CApiReplyData.h"

// Null for replies whose elements are read where they arrive.
std::shared_ptr<const ReplyRows> decodeReply(const QString& api, const XmlNode& element);
