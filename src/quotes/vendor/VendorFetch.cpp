#include "quotes/vendor/VendorFetch.h"

#include <QThreadPool>

#include "net/Proxy.h"
#include "web/WebAddress.h"

namespace {

constexpr int kPageRead = 1;  // wParam: the turn; payload: the VendorPage, if there is one
constexpr int kVendorPatienceMs = 15000;
constexpr qint64 kLargestVendorPage = 4 * 1024 * 1024;  // the lists have some kilobytes

}  // namespace

void VendorFetch::giveUp() {
  if (!reply_) return;
  reply_->disconnect(&web_);
  reply_->abort();
  reply_.reset();
}

void VendorFetch::FetchVendorXml(const QUrl& address, const VendorFormat& format) {
  giveUp();
  ++turn_;
  if (!isWebAddress(address)) {
    qWarning() << "The vendor's lists have no web address:" << address;
    platform::post(targetId(), kPageRead, turn_);
    return;
  }
  findProxy(address, &web_, [=, this, turn = turn_](const QNetworkProxy& proxy) {
    if (turn != turn_) return;
    web_.setProxy(proxy);
    fetch(address, format);
  });
}

void VendorFetch::fetch(const QUrl& address, const VendorFormat& format) {
  QNetworkRequest request(address);
  request.setHeader(QNetworkRequest::UserAgentHeader, QByteArray("TopTenXML"));
  request.setAttribute(QNetworkRequest::CacheLoadControlAttribute, QNetworkRequest::AlwaysNetwork);
  request.setTransferTimeout(kVendorPatienceMs);
  reply_.reset(web_.get(request));
  QObject::connect(reply_.get(), &QNetworkReply::finished, &web_, [this, format] { read(format); });
  QObject::connect(reply_.get(), &QNetworkReply::readyRead, &web_, [this] {
    if (reply_->bytesAvailable() > kLargestVendorPage) reply_->abort();
  });
}

void VendorFetch::read(const VendorFormat& format) {
  if (reply_->error() != QNetworkReply::NoError) {
    qWarning() << "A list of the vendor could not be fetched:" << reply_->error();
    platform::post(targetId(), kPageRead, turn_);
    return;
  }
  QThreadPool::globalInstance()->start([bytes = reply_->readAll(), format, asker = targetId(), turn = turn_] {
    std::optional<VendorPage> page = readVendorPage(bytes, format);
    if (!page) qWarning() << "The vendor's answer is no list of" << format.root;
    platform::post(asker, kPageRead, turn, 0, page ? std::make_unique<VendorPage>(std::move(*page)) : nullptr);
  });
}

qintptr VendorFetch::onMessage(platform::Message& message) {
  VendorPage* page = message.payload.get<VendorPage>();
  if (message.wParam == turn_) done_(page ? std::optional(std::move(*page)) : std::nullopt);
  return 0;
}
