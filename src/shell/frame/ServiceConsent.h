// Orders that the server refuses because the account lacks a service: the client is offered the service.
#pragma once

#include "platform/Messages.h"

class CServices;
class QString;
class XmlNode;

// For the answer to an order. The client is asked after the pad has dealt with it.
void CheckOrderServiceReply(const XmlNode& answer);
// WM_APP_SERVICE_REQUIRED, which that posts to the main window.
void OnServiceRequired(platform::Message& message);

// The service that would cure a refusal and that the account has not accepted yet. Null when there is none.
const CServices* FindServiceToConfirm(const QString& rejectCode, const QString& accountId, const QString& accountType);

// Applies for a service, ends it, or notes that its notice was read. Whoever has asked may be closed by the time of the
// answer: a refusal, a silence, and `acceptedText` else are told without them.
void changeServices(const QString& request, int acceptedText = 0);
