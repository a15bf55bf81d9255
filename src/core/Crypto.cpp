#include "core/Crypto.h"

#include <openssl/err.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

#include <QCryptographicHash>

#include <array>
#include <numeric>

#include "core/Deployment.h"
#include "core/OpenSslPointers.h"

namespace {

using KeyContext = std::unique_ptr<EVP_PKEY_CTX, OpenSslRelease<EVP_PKEY_CTX_free>>;
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, OpenSslRelease<EVP_CIPHER_CTX_free>>;
using DigestContext = std::unique_ptr<EVP_MD_CTX, OpenSslRelease<EVP_MD_CTX_free>>;

constexpr int kRsaBits = 2048;

const uchar* bytes(QByteArrayView view) { return reinterpret_cast<const uchar*>(view.data()); }
uchar* bytes(QByteArray& array) { return reinterpret_cast<uchar*>(array.data()); }

// The library keeps its errors in a list for each thread; a failure of ours must not be taken for a later one of TLS.
struct ErrorsStay {
  ErrorsStay() { ERR_set_mark(); }
  ~ErrorsStay() { ERR_pop_to_mark(); }
};

// What stands between the marker lines. Line ends and line lengths are left to whoever wrote the key.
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
  const uchar* at = bytes(der);
  return rsaOnly(d2i_PUBKEY(nullptr, &at, long(der.size())));
}

OpenSslKey readPrivateKey(QByteArrayView pem) {
  const QByteArray der = derFromPem(pem);
  const uchar* at = bytes(der);
  return rsaOnly(d2i_AutoPrivateKey(nullptr, &at, long(der.size())));
}

using KeyStep = int (*)(EVP_PKEY_CTX*);
using KeyWork = int (*)(EVP_PKEY_CTX*, uchar*, size_t*, const uchar*, size_t);

QByteArray runRsa(const OpenSslKey& key, KeyStep init, KeyWork work, QByteArrayView data) {
  if (!key) return {};
  const KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
  if (!context || init(context.get()) <= 0 || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0)
    return {};
  // Newer libraries answer bad padding with random text, which would then be sent as an answer. Older ones don't know
  // the word and report the fault anyway.
  EVP_PKEY_CTX_ctrl_str(context.get(), "rsa_pkcs1_implicit_rejection", "0");
  QByteArray out(EVP_PKEY_get_size(key.get()), '\0');
  size_t length = size_t(out.size());
  if (work(context.get(), bytes(out), &length, bytes(data), size_t(data.size())) <= 0) return {};
  out.truncate(qsizetype(length));
  return out;
}

QByteArray runAes(bool encrypt, QByteArrayView data, QByteArrayView key, QByteArrayView iv) {
  if (key.size() != 16 || iv.size() != 16) return {};
  const ErrorsStay errors;
  const CipherContext context(EVP_CIPHER_CTX_new());
  if (!context || !EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, bytes(key), bytes(iv), encrypt))
    return {};
  QByteArray out(data.size() + 16, Qt::Uninitialized);
  int length = 0, rest = 0;
  if (!EVP_CipherUpdate(context.get(), bytes(out), &length, bytes(data), int(data.size()))) return {};
  if (!EVP_CipherFinal_ex(context.get(), bytes(out) + length, &rest)) return {};
  out.truncate(length + rest);
  return out;
}

// The same both ways. The crypto library has it only in a provider that many systems leave out.
QByteArray runRc4(QByteArrayView data, QByteArrayView key) {
  std::array<uchar, 256> state;
  std::iota(state.begin(), state.end(), uchar(0));
  for (int i = 0, j = 0; i < 256; ++i) {
    j = (j + state[i] + uchar(key[i % key.size()])) % 256;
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

// The first half of the phrase's UTF-16LE bytes, hashed. Stored texts depend on exactly this.
QByteArray keyFromPassPhrase(QByteArrayView passPhrase) {
  QByteArray wide;
  for (const char c : passPhrase) wide.append(c).append('\0');
  wide.truncate(passPhrase.size());
  return QCryptographicHash::hash(wide, QCryptographicHash::Md5);
}

}  // namespace

QByteArray ComputeSha256(QByteArrayView data) {
  return QCryptographicHash::hash(QByteArray::fromRawData(data.data(), data.size()), QCryptographicHash::Sha256);
}

QByteArray CMD5Encoder::ComputeDigest() const {
  return text_.isEmpty() ? QByteArray() : QCryptographicHash::hash(text_, QCryptographicHash::Md5);
}
QString CMD5Encoder::GetHexDigest() const { return QString::fromLatin1(ComputeDigest().toHex()); }

QByteArray Base64Encode(QByteArrayView data) { return QByteArray::fromRawData(data.data(), data.size()).toBase64(); }

QByteArray Base64Decode(QByteArrayView text) {
  const auto isBase64 = [](char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '+' || c == '/';
  };
  const auto length = std::find_if_not(text.begin(), text.end(), isBase64) - text.begin();
  return QByteArray::fromBase64(QByteArray::fromRawData(text.data(), length));
}
QByteArray Base64Decode(QStringView text) { return Base64Decode(QByteArrayView(text.toLatin1())); }

RsaKeyPair GenerateRsaKeyPair() {
  const ErrorsStay errors;
  const OpenSslKey key(EVP_RSA_gen(kRsaBits));
  if (!key) return {};
  const auto privatePem = openSslText([&](BIO* bio) {
    return PEM_write_bio_PrivateKey_traditional(bio, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  });
  const auto publicPem = openSslText([&](BIO* bio) { return PEM_write_bio_PUBKEY(bio, key.get()); });
  return {Base64Encode(privatePem), Base64Encode(publicPem)};
}

QByteArray RsaEncryptBase64(QByteArrayView publicPem, QByteArrayView text) {
  const ErrorsStay errors;
  return Base64Encode(runRsa(readPublicKey(publicPem), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, text));
}

QByteArray RsaDecryptBase64(QByteArrayView privatePem, QByteArrayView base64) {
  const ErrorsStay errors;
  return runRsa(readPrivateKey(privatePem), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, Base64Decode(base64));
}

bool IsSignedBy(QByteArrayView publicPem, QByteArrayView data, QByteArrayView signature) {
  const ErrorsStay errors;
  const OpenSslKey key = readPublicKey(publicPem);
  const DigestContext context(EVP_MD_CTX_new());
  return key && context && EVP_DigestVerifyInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) == 1 &&
         EVP_DigestVerify(context.get(), bytes(signature), size_t(signature.size()), bytes(data),
                          size_t(data.size())) == 1;
}

QByteArray EncryptAes128(QByteArrayView data, QByteArrayView key, QByteArrayView iv) {
  return runAes(true, data, key, iv);
}
QByteArray DecryptAes128(QByteArrayView data, QByteArrayView key, QByteArrayView iv) {
  return runAes(false, data, key, iv);
}

QByteArray EncryptWithPassPhrase(QByteArrayView text, QByteArrayView passPhrase) {
  if (passPhrase.isEmpty()) return {};
  return Base64Encode(runRc4(text, keyFromPassPhrase(passPhrase)));
}

QByteArray DecryptWithPassPhrase(QByteArrayView base64, QByteArrayView passPhrase) {
  if (passPhrase.isEmpty()) return {};
  return runRc4(Base64Decode(base64), keyFromPassPhrase(passPhrase));
}

QString EncryptLocalText(const QString& text) {
  return QString::fromLatin1(EncryptWithPassPhrase(text.toUtf8(), Deployment::current().localPassPhrase.toUtf8()));
}

QString DecryptLocalText(const QString& base64) {
  return QString::fromUtf8(DecryptWithPassPhrase(base64.toLatin1(), Deployment::current().localPassPhrase.toUtf8()));
}
