#include "practice/clients/OneTimeKeys.h"

OneTimeKeys::OneTimeKeys() { prepareNext(); }

void OneTimeKeys::prepareNext() { keys_.push_back(std::async(std::launch::async, GenerateRsaKeyPair)); }

RsaKeyPair OneTimeKeys::take() {
  if (next_ == keys_.size()) next_ = 0;
  const RsaKeyPair key = keys_[next_++].get();
  if (next_ == keys_.size() && keys_.size() < MostKeys) prepareNext();
  return key;
}
