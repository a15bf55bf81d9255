// Signs the certificates with which the practice market's servers introduce themselves.
#pragma once

#include <QByteArray>
#include <QString>

struct KeyAndCertificate {
  QByteArray key;          // PEM
  QByteArray certificate;  // PEM
};

struct CertificateWish {
  QString hostName;
  int daysValid = 397;
  int startsDaysAgo = 1;
};

class CertificateAuthority {
 public:
  static CertificateAuthority create();
  explicit CertificateAuthority(KeyAndCertificate own) : own_(std::move(own)) {}

  const KeyAndCertificate& own() const { return own_; }
  // With a fresh key. Empty, with the cause in the log, when that fails.
  KeyAndCertificate issue(const CertificateWish& wish) const;
  // Signed by its own key instead of the authority's.
  static KeyAndCertificate issueSelfSigned(const CertificateWish& wish);

 private:
  KeyAndCertificate own_;
};
