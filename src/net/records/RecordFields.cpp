#include "net/records/RecordFields.h"

#include <QStringConverter>

#include <algorithm>
#include <atomic>

#include "core/Numbers.h"
#include "platform/Clock.h"

void reportShortRecord(FeedRecord record) {
  static std::atomic<std::chrono::milliseconds> silentUntil = std::chrono::milliseconds::min();
  const std::chrono::milliseconds now = platform::steadyNow();
  if (now < silentUntil.load()) return;
  silentUntil = now + std::chrono::seconds(1);
  qWarning("A record of type %s was skipped: its %lld bytes are too few.", record.type().toByteArray().constData(),
           qlonglong(record.length()));
}

void RecordReader::operator()(const char* tag, double& number) { number = leadingDouble(record_.tagged(tag)); }

void RecordReader::name(const char* tag, QString& text) {
  const QByteArray utf16 = QByteArray::fromBase64(record_.tagged(tag).toByteArray());
  text = QStringDecoder(QStringDecoder::Utf16LE).decode(utf16);
}

RecordWriter::RecordWriter(const char* type, char source) : bytes_("00000") {
  bytes_ += type;
  bytes_ += source;
}

char* RecordWriter::room(qsizetype offset, qsizetype size) {
  const qsizetype end = base_ + offset + size;
  if (end > bytes_.size()) bytes_.append(end - bytes_.size(), '\0');
  return bytes_.data() + base_ + offset;
}

void RecordWriter::operator()(qsizetype offset, qsizetype size, const QString& text) {
  (*this)(offset, size, text.toUtf8().leftJustified(size, ' ', true));
}

void RecordWriter::operator()(qsizetype offset, qsizetype size, const QByteArray& bytes) {
  std::copy_n(bytes.begin(), std::min(size, bytes.size()), room(offset, size));
}

void RecordWriter::operator()(const char* tag, double number) {
  (*this)(tag, QString::number(number, 'f', QLocale::FloatingPointShortest));
}

void RecordWriter::name(const char* tag, const QString& text) {
  const QByteArray utf16 = QStringEncoder(QStringEncoder::Utf16LE).encode(text);
  (*this)(tag, QString::fromLatin1(utf16.toBase64()));
}

QByteArray RecordWriter::finish() {
  bytes_ += '-';
  const QByteArray length = QByteArray::number(bytes_.size()).rightJustified(5, '0');
  std::copy(length.begin(), length.end(), bytes_.begin());
  return bytes_;
}
