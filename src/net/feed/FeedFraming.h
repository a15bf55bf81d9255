// How the feed and the distributor part their records: by a length in front of each.
#pragma once

#include "net/frames/RecordStream.h"

struct FeedFraming {
  enum Kind {
    Plain,      // five digits, which count themselves
    EndMarked,  // the same, and the last byte is '-'
    Encrypted,  // four bytes, little-endian, then as many bytes of ciphertext
  };
  Kind kind = Plain;

  Cut next(QByteArrayView bytes) const;
};
