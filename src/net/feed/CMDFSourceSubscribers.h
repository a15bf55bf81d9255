// Who listens to one source of the market-data feed, and how often each of its codes is wanted.
#pragma once

#include <QHash>

#include <vector>

#include "net/feed/FeedRecords.h"
#include "platform/Messages.h"

class CMDFSourceSubscribers {
 public:
  explicit CMDFSourceSubscribers(char source) : source_(source) {}

  // The category is 'E', 'O' or 'B'. Whichever it is, the window gets every record of the source: once for each of
  // its categories. A window that has ended leaves by itself.
  void AddWindow(char category, platform::TargetId window);
  void RemoveWindow(char category, platform::TargetId window);

  // With the request that its quotes were asked for with, if they were.
  void AddCodeRef(const QString& code, const QString& quoteRequest);
  // How many still want it.
  int ReleaseCodeRef(const QString& code);
  void ClearCodes() { codes_.clear(); }
  // That of any code, if possible of one that the server knows; empty when no quotes are wanted.
  QString AnyQuoteRequest() const;

  // Hands the windows what the batch holds of this source.
  void Dispatch(const std::shared_ptr<const FeedBatch>& batch);
  // WM_APP_FEED_DATA, with `what` as its wParam.
  void PostToWindows(int what, const FeedRecords* records = nullptr);

 private:
  void noteKnown(const QString& code);

  struct Window {
    char category;
    platform::TargetId target;
    friend bool operator==(const Window&, const Window&) = default;
  };

  const char source_;
  std::vector<Window> windows_;
  struct Code {
    int users = 0;
    QString quoteRequest;
    bool isKnown = false;  // the server has told of it
  };
  QHash<QString, Code> codes_;
};
