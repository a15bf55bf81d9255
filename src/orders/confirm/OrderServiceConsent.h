// Offers a service to the user whose order was refused for the lack of it. The offer has the `topic` of the refusal,
// and closes with it.
#pragma once

class CAccountType;
class CServices;
class QString;

using ServicePrompt = void (*)(const CServices& service, const CAccountType& account, const QString& topic);

// Offers the service. Where the user can apply for it at once, sends their consent; else opens the window of the
// services.
void ConfirmServiceConsent(const CServices& service, const CAccountType& account, const QString& topic);
// Only reminds the user of the service, and opens the window of the services.
void PromptServiceSubscription(const CServices& service, const CAccountType&, const QString& topic);
