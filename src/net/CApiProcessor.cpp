#include "net/CApiProcessor.h"

namespace {
RequestGate* theGate = nullptr;
}

void CApiProcessor::setGate(RequestGate* gate) { theGate = gate; }
RequestGate* CApiProcessor::gate() { return theGate; }

bool CApiProcessor::SendRequestWithContext(const QString& request, qintptr callerTag) {
  if (!theGate || !theGate->isConnected()) return false;
  theGate->postRequest(request, this, callerTag, false);
  return true;
}
