// A refused order may only need a service that the client hasn't taken yet.
#pragma once

class CAccountType;
class CServices;
class QString;

// `order` is named above the question, unless the user sees it in its pad.
using ServicePrompt = void (*)(const CServices& service, const CAccountType& account, const QString& order);

// Offers the service, and sends the client's consent where it can be given on the spot.
void ConfirmServiceConsent(const CServices& service, const CAccountType& account, const QString& order);
// Only reminds of it, and leads to the window of the services.
void PromptServiceSubscription(const CServices& service, const CAccountType&, const QString& order);
