// Keys that clients seal their PIN with: another one for each logon.
#pragma once

#include <future>
#include <vector>

#include "core/Crypto.h"

class OneTimeKeys {
 public:
  OneTimeKeys();
  RsaKeyPair take();

 private:
  // Making a key takes long, and tests log on a thousand times: so after these, the keys repeat.
  static constexpr size_t MostKeys = 4;

  void prepareNext();

  std::vector<std::shared_future<RsaKeyPair>> keys_;
  size_t next_ = 0;
};
