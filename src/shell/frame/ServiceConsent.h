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

// Applies for a service, ends it, or notes that its notice was read. The main window hears the answer, since whoever
// has asked may be closed by then: it tells of a refusal, and `acceptedText` else.
void changeServices(const QString& request, int acceptedText = 0);
