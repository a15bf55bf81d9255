#include "practice/setup/CertificateAuthority.h"

#include <openssl/ec.h>
#include <openssl/err.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <QtGlobal>

#include "core/OpenSslPointers.h"

using namespace Qt::StringLiterals;

namespace {

using Certificate509 = std::unique_ptr<X509, OpenSslRelease<X509_free>>;
using Extension = std::unique_ptr<X509_EXTENSION, OpenSslRelease<X509_EXTENSION_free>>;

OpenSslMemory reader(const QByteArray& pem) { return OpenSslMemory(BIO_new_mem_buf(pem.constData(), int(pem.size()))); }

KeyAndCertificate failed(const char* step) {
  char cause[256] = "";
  ERR_error_string_n(ERR_get_error(), cause, sizeof cause);
  qWarning("No certificate: %s failed (%s).", step, cause);
  return {};
}

void addExtension(X509* certificate, X509* issuer, int kind, const QByteArray& value) {
  X509V3_CTX context;
  X509V3_set_ctx_nodb(&context);
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  const Extension extension(X509V3_EXT_conf_nid(nullptr, &context, kind, value.constData()));
  if (extension) X509_add_ext(certificate, extension.get(), -1);
}

// `signer` null: signed by its own key.
KeyAndCertificate make(const CertificateWish& wish, bool isAuthority, const KeyAndCertificate* signer) {
  const OpenSslKey key(EVP_EC_gen("P-256"));
  const Certificate509 certificate(X509_new());
  if (!key || !certificate) return failed("making a key");

  OpenSslKey signerKey;
  Certificate509 signerCertificate;
  if (signer) {
    signerKey.reset(PEM_read_bio_PrivateKey(reader(signer->key).get(), nullptr, nullptr, nullptr));
    signerCertificate.reset(PEM_read_bio_X509(reader(signer->certificate).get(), nullptr, nullptr, nullptr));
    if (!signerKey || !signerCertificate) return failed("reading the authority's key");
  }

  X509_set_version(certificate.get(), X509_VERSION_3);
  unsigned char serial[8];
  RAND_bytes(serial, sizeof serial);
  serial[0] &= 0x7F;
  const std::unique_ptr<BIGNUM, OpenSslRelease<BN_free>> number(BN_bin2bn(serial, sizeof serial, nullptr));
  BN_to_ASN1_INTEGER(number.get(), X509_get_serialNumber(certificate.get()));
  constexpr long Day = 24 * 60 * 60;
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -wish.startsDaysAgo * Day);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), (wish.daysValid - wish.startsDaysAgo) * Day);
  X509_set_pubkey(certificate.get(), key.get());

  const QByteArray name = wish.hostName.toUtf8();
  X509_NAME* subject = X509_get_subject_name(certificate.get());
  X509_NAME_add_entry_by_txt(subject, "CN", MBSTRING_UTF8, reinterpret_cast<const unsigned char*>(name.constData()),
                             int(name.size()), -1, 0);
  X509* issuer = signerCertificate ? signerCertificate.get() : certificate.get();
  X509_set_issuer_name(certificate.get(), X509_get_subject_name(issuer));

  addExtension(certificate.get(), issuer, NID_basic_constraints,
               isAuthority ? "critical,CA:TRUE" : "critical,CA:FALSE");
  addExtension(certificate.get(), issuer, NID_subject_key_identifier, "hash");
  if (isAuthority) {
    addExtension(certificate.get(), issuer, NID_key_usage, "critical,keyCertSign,cRLSign");
  } else {
    addExtension(certificate.get(), issuer, NID_ext_key_usage, "serverAuth");
    addExtension(certificate.get(), issuer, NID_subject_alt_name, "DNS:" + name);
  }

  if (!X509_sign(certificate.get(), signerKey ? signerKey.get() : key.get(), EVP_sha256())) return failed("signing");
  return {openSslText([&](BIO* out) {
            return PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
          }),
          openSslText([&](BIO* out) { return PEM_write_bio_X509(out, certificate.get()); })};
}

}  // namespace

CertificateAuthority CertificateAuthority::create() {
  constexpr int TenYears = 3650;
  return CertificateAuthority(make({.hostName = u"Practice market"_s, .daysValid = TenYears}, true, nullptr));
}

KeyAndCertificate CertificateAuthority::issue(const CertificateWish& wish) const { return make(wish, false, &own_); }

KeyAndCertificate CertificateAuthority::issueSelfSigned(const CertificateWish& wish) {
  return make(wish, false, nullptr);
}
