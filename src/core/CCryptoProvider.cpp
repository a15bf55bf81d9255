#include "core/CCryptoProvider.h"

#include <openssl/err.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

#include <QCryptographicHash>

#include <array>
#include <numeric>

namespace {

using KeyContext = std::unique_ptr<EVP_PKEY_CTX, OpenSslRelease<EVP_PKEY_CTX_free>>;
using DigestContext = std::unique_ptr<EVP_MD_CTX, OpenSslRelease<EVP_MD_CTX_free>>;

constexpr int kRsaBits = 2048;

// Keeps OpenSSL from cleaning up within `exit`. QThread::wait() returns a moment before the thread has ended: it may
// still free what OpenSSL keeps for it, and to free that twice is a crash. OpenSSL has to be told before its first use.
[[maybe_unused]] const int kNoCleanUp = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

// The bytes between the marker lines, whatever the length and the end of the lines.
QByteArray derFromPem(QByteArrayView pem) {
  const QByteArray text = pem.toByteArray();
  const qsizetype begin = text.indexOf("-----BEGIN ");
  const qsizetype first = begin < 0 ? -1 : text.indexOf("-----", begin + 11);
  const qsizetype end = first < 0 ? -1 : text.indexOf("-----END ", first);
  if (end < 0) return {};
  return QByteArray::fromBase64(text.mid(first + 5, end - first - 5));
}

OpenSslKey rsaOnly(EVP_PKEY* key) {
  OpenSslKey owned(key);
  return owned && EVP_PKEY_is_a(owned.get(), "RSA") ? std::move(owned) : nullptr;
}

OpenSslKey readPublicKey(QByteArrayView pem) {
  const QByteArray der = derFromPem(pem);
  const uchar* at = openSslBytes(der);
  return rsaOnly(d2i_PUBKEY(nullptr, &at, long(der.size())));
}

OpenSslKey readPrivateKey(QByteArrayView pem) {
  const QByteArray der = derFromPem(pem);
  const uchar* at = openSslBytes(der);
  return rsaOnly(d2i_AutoPrivateKey(nullptr, &at, long(der.size())));
}

using KeyStep = int (*)(EVP_PKEY_CTX*);
using KeyWork = int (*)(EVP_PKEY_CTX*, uchar*, size_t*, const uchar*, size_t);

QByteArray runRsa(const OpenSslKey& key, KeyStep init, KeyWork work, QByteArrayView data) {
  if (!key) return {};
  const KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
  if (!context || init(context.get()) <= 0 || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0)
    return {};
  // Has newer libraries report bad padding as a fault: else they return random text, which would be sent as an answer.
  // Older ones don't know the option, and report the fault anyway.
  EVP_PKEY_CTX_ctrl_str(context.get(), "rsa_pkcs1_implicit_rejection", "0");
  QByteArray out(EVP_PKEY_get_size(key.get()), '\0');
  size_t length = size_t(out.size());
  if (work(context.get(), openSslBytes(out), &length, openSslBytes(data), size_t(data.size())) <= 0) return {};
  out.truncate(qsizetype(length));
  return out;
}

}  // namespace

OpenSslErrorScope::OpenSslErrorScope() { ERR_set_mark(); }
OpenSslErrorScope::~OpenSslErrorScope() { ERR_pop_to_mark(); }

bool CCryptoProvider::GenerateRsaKey() {
  const OpenSslErrorScope errors;
  rsaKey_.reset(EVP_RSA_gen(kRsaBits));
  return rsaKey_ != nullptr;
}

QByteArray CCryptoProvider::ExportPublicKeyPem() const {
  return openSslText([&](BIO* bio) { return rsaKey_ ? PEM_write_bio_PUBKEY(bio, rsaKey_.get()) : 0; });
}

QByteArray CCryptoProvider::ExportPrivateKeyPem() const {
  return openSslText([&](BIO* bio) {
    return rsaKey_ ? PEM_write_bio_PrivateKey_traditional(bio, rsaKey_.get(), nullptr, nullptr, 0, nullptr, nullptr)
                   : 0;
  });
}

QByteArray CCryptoProvider::RsaEncrypt(QByteArrayView publicPem, QByteArrayView data) {
  const OpenSslErrorScope errors;
  return runRsa(readPublicKey(publicPem), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, data);
}

QByteArray CCryptoProvider::RsaDecrypt(QByteArrayView privatePem, QByteArrayView cipherText) {
  const OpenSslErrorScope errors;
  return runRsa(readPrivateKey(privatePem), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, cipherText);
}

bool CCryptoProvider::RsaVerify(QByteArrayView publicPem, QByteArrayView data, QByteArrayView signature) {
  const OpenSslErrorScope errors;
  const OpenSslKey key = readPublicKey(publicPem);
  const DigestContext context(EVP_MD_CTX_new());
  return key && context && EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), openSslBytes(signature), size_t(signature.size()), openSslBytes(data),
                          size_t(data.size())) == 1;
}

// The first half of the phrase's UTF-16LE bytes, hashed. Stored texts depend on exactly this.
void CCryptoProvider::DeriveRc4Key(QByteArrayView passPhrase) {
  QByteArray wide;
  for (const char c : passPhrase) wide.append(c).append('\0');
  wide.truncate(passPhrase.size());
  rc4Key_ = wide.isEmpty() ? QByteArray() : QCryptographicHash::hash(wide, QCryptographicHash::Md5);
}

// The crypto library has this cipher only in a provider that many systems leave out.
QByteArray CCryptoProvider::Rc4Encrypt(QByteArrayView data) const {
  if (rc4Key_.isEmpty()) return {};
  std::array<uchar, 256> state;
  std::iota(state.begin(), state.end(), uchar(0));
  for (int i = 0, j = 0; i < 256; ++i) {
    j = (j + state[i] + uchar(rc4Key_[i % rc4Key_.size()])) % 256;
    std::swap(state[i], state[j]);
  }
  QByteArray out = data.toByteArray();
  int i = 0, j = 0;
  for (char& c : out) {
    i = (i + 1) % 256;
    j = (j + state[i]) % 256;
    std::swap(state[i], state[j]);
    c = char(uchar(c) ^ state[(state[i] + state[j]) % 256]);
  }
  return out;
}
