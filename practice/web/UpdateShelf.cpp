#include "practice/web/UpdateShelf.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QFile>
#include <QTemporaryDir>

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <zip.h>

#include <memory>

#include "core/Crypto.h"
#include "platform/SafeFile.h"
#include "practice/PracticeMarket.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kPackage[] = "Setup";

QByteArray contentOf(const QString& file) {
  QFile source(file);
  return source.open(QFile::ReadOnly) ? source.readAll() : QByteArray();
}

void write(const QString& file, const QByteArray& content) {
  const QString problem = platform::replaceFile(file, content);
  if (!problem.isEmpty()) qWarning("%s can't be written: %s", qPrintable(file), qPrintable(problem));
}

// The key is made with the first update, since most markets never publish one.
QByteArray updateKey(const MarketFolder& folder) {
  QByteArray own = contentOf(folder.file("update.key"));
  if (!own.isEmpty()) return own;
  const RsaKeyPair fresh = GenerateRsaKeyPair();
  own = Base64Decode(fresh.privateKey);
  write(folder.file("update.key"), own);
  write(folder.file("update.pem"), Base64Decode(fresh.publicKey));
  return own;
}

QByteArray sign(const QByteArray& privatePem, const QByteArray& text) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> pem(BIO_new_mem_buf(privatePem.constData(), int(privatePem.size())),
                                                      BIO_free);
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_bio_PrivateKey(pem.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  const auto* data = reinterpret_cast<const unsigned char*>(text.constData());
  size_t size = 0;
  if (!key || EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, key.get()) != 1 ||
      EVP_DigestSign(context.get(), nullptr, &size, data, size_t(text.size())) != 1)
    return {};
  QByteArray signature(qsizetype(size), '\0');
  EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size, data, size_t(text.size()));
  return signature.first(qsizetype(size));
}

QByteArray textToSign(const PracticeUpdate& update) {
  const auto digestLine = [](const QByteArray& file) -> QByteArray {
    return QCryptographicHash::hash(file, QCryptographicHash::Sha256).toHex() + '\n';
  };
  const QByteArray text = update.version.toUtf8() + '\n' + digestLine(update.program);
  return update.plugin.isEmpty() ? text : text + digestLine(update.plugin);
}

QByteArray packed(const QByteArray& program, const QByteArray& plugin) {
  const QTemporaryDir folder;
  const QString file = folder.filePath(u"package.zip"_s);
  zipFile archive = zipOpen64(QFile::encodeName(file).constData(), APPEND_STATUS_CREATE);
  const auto add = [archive](const char* name, const QByteArray& content) {
    zipOpenNewFileInZip64(archive, name, nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED, Z_DEFAULT_COMPRESSION,
                          0);
    zipWriteInFileInZip(archive, content.constData(), unsigned(content.size()));
    zipCloseFileInZip(archive);
  };
  add("Setup.exe", program);
  if (!plugin.isEmpty()) add(kPluginOfPackage, plugin);
  zipClose(archive, nullptr);
  return contentOf(file);
}

}  // namespace

void publishUpdate(PracticeMarket& market, const PracticeUpdate& update) {
  const QString folder = u"/update/"_s;
  for (const char* level : {"NM", "SK", "PR"})
    for (const char* language : {"EN", "TW", "CN"})
      market.web.put(folder + u"HV_Version_%1_%2_%3.html"_s.arg(QLatin1StringView(level), QLatin1StringView(language),
                                                                update.version),
                     "<html><body>" + update.notes.toUtf8() + "</body></html>");
  market.web.put(folder + kPackage + u".zip"_s, packed(update.program, update.plugin), "application/zip");
  market.web.put(folder + kPackage + u".sig"_s, sign(updateKey(market.folder), textToSign(update)),
                 "application/octet-stream");
  market.newVersionInfo =
      u"%1;%2;%3;%4.exe;1"_s.arg(update.version, update.isMandatory ? u"1"_s : u"0"_s,
                                 market.withAddresses(u"{web}/update"_s), QLatin1StringView(kPackage));
  market.trading.pushToAll(TradingServer::push("PUSH_NEW_VER").text());
}

void tamperWithUpdate(PracticeMarket& market, const QByteArray& program, const QByteArray& plugin) {
  market.web.put(u"/update/"_s + kPackage + u".zip"_s, packed(program, plugin), "application/zip");
}
