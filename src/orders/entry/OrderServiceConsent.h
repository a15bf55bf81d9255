// A refused order may only need a service that the client hasn't taken yet.
#pragma once

class CAccountType;
class CServices;

// Offers the service, and sends the client's consent where it can be given on the spot.
void ConfirmServiceConsent(const CServices& service, const CAccountType& account);
