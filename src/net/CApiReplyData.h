// One element of a reply, or one push, on its way from the packet thread to the storages and windows.
#pragma once

#include <QDateTime>
#include <QString>

#include <chrono>
#include <functional>
#include <memory>

#include "core/XmlNode.h"

// The rows of a reply as plain values. The `ReplyDecoder` reads them, on the packet thread.
struct ReplyRows {
  virtual ~ReplyRows() = default;
};

class CApiProcessor;

struct CApiReplyData {
  QString Reference;
  QString API;      // the request's name, or the push's
  XmlNode element;  // ANSWER, ANSWERS with its ROWs, ERRORS …
  std::shared_ptr<const ReplyRows> rows;
  bool isPush = false;
  QDateTime receivedAt;

  // Copied from the request that this answers; empty for a push, and for a reply with an unknown Reference.
  // To deliver, on the GUI thread:  if (auto to = reply.requester.lock()) (*to)->OnApiReply(reply);
  std::weak_ptr<CApiProcessor*> requester;
  std::shared_ptr<const QString> requestText;
  qintptr callerTag = 0;
  std::chrono::milliseconds askedAt{};  // by the user: see platform/UsersTurn.h
  std::chrono::milliseconds sentAt{};
};

// Runs on the packet thread: must not touch anything but its arguments. Null when the reply has no rows to read.
using ReplyDecoder = std::function<std::shared_ptr<const ReplyRows>(const QString& api, const XmlNode& element)>;
