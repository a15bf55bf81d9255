// Orders that the server refuses because the account lacks a service: the client is offered the service.
#pragma once

#include "platform/Messages.h"

class CServices;
class QString;
class XmlNode;

// Called with the answer to an order. The user is asked by a message, after the pad has handled the answer.
void CheckOrderServiceReply(const XmlNode& answer);
// Handles that message, WM_APP_SERVICE_REQUIRED, in the main window.
void OnServiceRequired(platform::Message& message);

// The service that the order was refused for, if the account has not accepted it yet. Null when there is none.
const CServices* FindServiceToConfirm(const QString& rejectCode, const QString& accountId, const QString& accountType);

// What the user is asked when the service is offered, in their language.
const QString& offerText(const CServices& service);

// Applies for a service, ends it, or notes that its notice was read. The window that calls this may close before the
// answer: the main window reports a refusal or a silence, and otherwise `acceptedText`.
void changeServices(const QString& request, int acceptedText = 0);
