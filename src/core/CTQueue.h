// A worker thread that takes items one at a time, in the order in which they were pushed.
//
//   CTQueue<QByteArray> chunks("feed records", [this](QByteArray& chunk) { onChunk(chunk); });
//   chunks.push(bytes);                     // from any thread, returns at once
//
// An exception costs the item that threw it, and a line in the log. Declare the queue last in its owner: it then ends
// before what its work uses.
#pragma once

#include <QThread>

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>

template <class Item>
class CTQueue {
 public:
  CTQueue(const char* name, std::function<void(Item&)> work) : work_(std::move(work)) {
    thread_.reset(QThread::create([this] { run(); }));
    thread_->setObjectName(QLatin1String(name));
    thread_->start();
  }
  ~CTQueue() { stop(); }
  CTQueue(const CTQueue&) = delete;
  CTQueue& operator=(const CTQueue&) = delete;

  // False when the queue has been ended: the item is then freed here.
  bool push(Item item) {
    std::lock_guard guard(lock_);
    if (state_ != Running) return false;
    items_.push_back(std::move(item));
    changed_.notify_one();
    return true;
  }

  // Ends the thread after the current item, and frees the items that wait. The worker itself must not call it.
  void stop() { end(Stopped); }
  // Ends the thread after the last item.
  void finish() { end(Finishing); }

 private:
  enum State { Running, Finishing, Stopped };

  void end(State state) {
    {
      std::lock_guard guard(lock_);
      state_ = std::max(state_, state);
      changed_.notify_one();
    }
    thread_->wait();
  }

  void run() {
    std::unique_lock guard(lock_);
    while (true) {
      changed_.wait(guard, [this] { return !items_.empty() || state_ != Running; });
      if (state_ == Stopped || items_.empty()) return;
      Item item = std::move(items_.front());
      items_.pop_front();
      guard.unlock();
      try {
        work_(item);
      } catch (const std::exception& error) {
        qWarning("An item of the queue \"%s\" failed: %s", qUtf8Printable(thread_->objectName()), error.what());
      } catch (...) {
        qWarning("An item of the queue \"%s\" failed.", qUtf8Printable(thread_->objectName()));
      }
      guard.lock();
    }
  }

  const std::function<void(Item&)> work_;
  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<Item> items_;
  State state_ = Running;
  std::unique_ptr<QThread> thread_;
};
