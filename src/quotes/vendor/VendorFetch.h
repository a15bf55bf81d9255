// Fetches the vendor's pages in the background. Only the page that was requested last is reported.
#pragma once

#include <QNetworkAccessManager>
#include <QNetworkReply>

#include <functional>
#include <memory>

#include "platform/Messages.h"
#include "quotes/vendor/VendorPage.h"

class VendorFetch : public platform::MessageTarget {
 public:
  // Gets an empty value when the page could not be fetched; the log has the cause.
  using Done = std::function<void(std::optional<VendorPage>)>;
  explicit VendorFetch(Done done) : done_(std::move(done)) {}
  ~VendorFetch() override { giveUp(); }

  void FetchVendorXml(const QUrl& address, const VendorFormat& format);

 protected:
  qintptr onMessage(platform::Message& message) override;

 private:
  void giveUp();
  void fetch(const QUrl& address, const VendorFormat& format);
  void read(const VendorFormat& format);

  Done done_;
  QNetworkAccessManager web_;
  std::unique_ptr<QNetworkReply, QScopedPointerDeleteLater> reply_;
  qintptr turn_ = 0;  // counts the requests
};
