#include "core/Version.h"

#include "core/Numbers.h"
#include "core/VersionNumber.h"

namespace {

// 2.0.0.69 as one number. A field of 10,000 or more carries into the one before it.
qint64 versionKey(QStringView text) {
  qint64 key = 0;
  qint64 weight = 1'000'000'000'000;
  for (const QStringView field : text.tokenize(u'.', Qt::SkipEmptyParts)) {
    // No version gets that far; a damaged one must not overflow the sum.
    key += std::clamp(leadingInt(field), 0, 8'000'000) * weight;
    if (weight == 1) break;
    weight /= 10'000;
  }
  return key;
}

}  // namespace

QString GetAppVersionText() { return QStringLiteral(HALVEX_VERSION); }

QString GetAppBuildText() { return QStringLiteral(HALVEX_BUILD); }

bool IsNewerThanAppVersion(QStringView version, const QString& appVersion) {
  return versionKey(version) > versionKey(appVersion);
}
