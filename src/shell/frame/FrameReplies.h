// Answers to what the main window has asked for itself.
#pragma once

struct CApiReplyData;

void onFrameReply(const CApiReplyData& reply);
