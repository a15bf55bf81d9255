// The windows that listen to one source of the market-data feed, and how many subscriptions each of its codes has.
#pragma once

#include <QHash>

#include <optional>
#include <vector>

#include "net/feed/FeedRecords.h"
#include "platform/Messages.h"

class CMDFSourceSubscribers {
 public:
  explicit CMDFSourceSubscribers(char source) : source_(source) {}

  // The category is 'E', 'O' or 'B'. Whichever it is, the window gets every record of the source: once for each of
  // its categories. A closed window is removed by itself.
  void AddWindow(char category, platform::TargetId window);
  void RemoveWindow(char category, platform::TargetId window);

  void AddCodeRef(const QString& code) { ++codes_[code].users; }
  // Returns how many subscriptions the code has left.
  int ReleaseCodeRef(const QString& code);
  void ClearCodes();

  // A code for which the server has sent a record, and the category of that record. Registered again in this category,
  // the code shows whether a silent server still answers.
  struct Known {
    QString code;
    char category = 0;
    friend bool operator==(const Known&, const Known&) = default;
  };
  // A subscribed code if there is one, else the code that was unsubscribed last.
  std::optional<Known> FindKnown() const;
  bool wants(const QString& code) const { return codes_.contains(code); }

  // Hands the windows what the batch holds of this source.
  void Dispatch(const std::shared_ptr<const FeedBatch>& batch);
  // WM_APP_FEED_DATA, with `what` as its wParam.
  void PostToWindows(int what, const FeedRecords* records = nullptr);

 private:
  void noteKnown(const QString& code, char category);

  struct Window {
    char category;
    platform::TargetId target;
    friend bool operator==(const Window&, const Window&) = default;
  };

  const char source_;
  std::vector<Window> windows_;
  struct Code {
    int users = 0;
    char knownAs = 0;  // the category of the last record that the server has sent for it
  };
  QHash<QString, Code> codes_;
  std::optional<Known> lastKnown_;  // the code that was unsubscribed last
};
