// Records on their way from a feed's thread to the windows. All windows share one batch, which no longer changes.
#pragma once

#include <memory>
#include <vector>

#include "net/records/FeedRecord.h"

class FeedBatch {
 public:
  void add(QByteArrayView record) {
    bytes_.append(record);
    ends_.push_back(bytes_.size());
  }

  size_t size() const { return ends_.size(); }
  bool isEmpty() const { return ends_.empty(); }
  FeedRecord operator[](size_t i) const {
    const qsizetype begin = i == 0 ? 0 : ends_[i - 1];
    return FeedRecord(QByteArrayView(bytes_).sliced(begin, ends_[i] - begin));
  }

 private:
  QByteArray bytes_;
  std::vector<qsizetype> ends_;
};

// What a window finds in a message of market data: the records of its source, in the order of the feed.
class FeedRecords {
 public:
  FeedRecords(std::shared_ptr<const FeedBatch> batch, char source) : batch_(std::move(batch)), source_(source) {}

  class Iterator {
   public:
    Iterator(const FeedRecords& records, size_t at) : records_(records), at_(at) { skipOthers(); }
    FeedRecord operator*() const { return (*records_.batch_)[at_]; }
    Iterator& operator++() {
      ++at_;
      skipOthers();
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at_ != other.at_; }

   private:
    void skipOthers() {
      while (at_ < records_.batch_->size() && (*records_.batch_)[at_].source() != records_.source_) ++at_;
    }
    const FeedRecords& records_;
    size_t at_;
  };
  Iterator begin() const { return {*this, 0}; }
  Iterator end() const { return {*this, batch_->size()}; }
  bool isEmpty() const { return !(begin() != end()); }

 private:
  std::shared_ptr<const FeedBatch> batch_;
  char source_;
};
