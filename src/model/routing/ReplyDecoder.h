// The application hands this to the API client, which runs it on the packet thread: the rows of long replies become
// records there, so that the GUI thread only files them.
#pragma once

#include "net/CApiReplyData.h"

// Null for replies whose elements are read where they arrive.
std::shared_ptr<const ReplyRows> decodeReply(const QString& api, const XmlNode& element);
