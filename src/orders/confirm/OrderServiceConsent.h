// A refused order may only need a service that the client hasn't taken yet.
#pragma once

class CAccountType;
class CServices;

using ServicePrompt = void (*)(const CServices& service, const CAccountType& account);

// Offers the service, and sends the client's consent where it can be given on the spot.
void ConfirmServiceConsent(const CServices& service, const CAccountType& account);
// Only reminds of it, and leads to the window of the services.
void PromptServiceSubscription(const CServices& service, const CAccountType&);
