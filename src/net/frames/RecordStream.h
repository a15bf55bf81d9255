// Cuts a stream of bytes, which arrives in any pieces, into the records it is made of.
//
// `Framing` knows what a record looks like: its `next` gets the bytes not yet consumed, and returns what to do with
// them.
#pragma once

#include <QByteArray>
#include <QByteArrayView>

#include <utility>

struct Cut {
  enum What {
    Wait,    // not enough bytes yet to tell
    Record,  // a complete record of `length` bytes
    Skip,    // `length` bytes that belong to no record
    Broken,  // nothing behind this place can be trusted: the link has to be dropped
  };
  What what = Wait;
  qsizetype length = 0;
  const char* why = nullptr;  // for Skip and Broken, as a phrase for the log
};

template <class Framing>
class RecordStream {
 public:
  explicit RecordStream(Framing framing = {}) : framing_(std::move(framing)) {}

  Framing& framing() { return framing_; }

  // Calls `take` with every record that is complete now, in order; the view lives as long as the call. False when the
  // stream is broken: `broken` tells why, and no more is read.
  template <class Take>
  bool add(QByteArrayView bytes, Take&& take) {
    if (broken_) return false;
    if (rest_.isEmpty()) {
      const qsizetype used = cut(bytes, take);
      rest_.append(bytes.sliced(used));
    } else {
      rest_.append(bytes);
      rest_.remove(0, cut(rest_, take));
    }
    return !broken_;
  }

  const char* broken() const { return broken_; }
  // Bytes thrown away since the last call, and why the last of them were.
  qint64 takeSkipped() { return std::exchange(skipped_, 0); }
  const char* skippedWhy() const { return skippedWhy_; }
  qsizetype pending() const { return rest_.size(); }

  // For a new connection; the framing stays as it is.
  void clear() {
    rest_.clear();
    broken_ = skippedWhy_ = nullptr;
    skipped_ = 0;
  }

 private:
  template <class Take>
  qsizetype cut(QByteArrayView bytes, Take& take) {
    qsizetype used = 0;
    while (used < bytes.size()) {
      const Cut next = framing_.next(bytes.sliced(used));
      if (next.what == Cut::Wait) break;
      if (next.what == Cut::Broken) {
        broken_ = next.why;
        break;
      }
      if (next.what == Cut::Record) {
        take(bytes.sliced(used, next.length));
      } else {
        skipped_ += next.length;
        skippedWhy_ = next.why;
      }
      used += next.length;
    }
    return used;
  }

  Framing framing_;
  QByteArray rest_;
  const char* broken_ = nullptr;
  const char* skippedWhy_ = nullptr;
  qint64 skipped_ = 0;
};
