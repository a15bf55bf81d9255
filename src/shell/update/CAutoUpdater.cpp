#include "shell/update/CAutoUpdater.h"

#include <QFile>

#include "core/Version.h"
#include "shell/update/DownloadToFile.h"
#include "shell/update/ReleaseNotes.h"
#include "shell/update/UpdatePackage.h"
#include "shell/update/UpdateSwap.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

QUrl below(const QUrl& folder, const QString& name) {
  QUrl address = folder;
  address.setPath(folder.path() + (folder.path().endsWith(u'/') ? u""_s : u"/"_s) + name);
  return address;
}

bool isPageThere(const QString& file) {
  QFile page(file);
  return page.open(QFile::ReadOnly) && isReleaseNotesPage(page.read(65536));
}

}  // namespace

CAutoUpdater::CAutoUpdater() { worker_.setMaxThreadCount(1); }

CAutoUpdater::~CAutoUpdater() = default;

void CAutoUpdater::CheckForUpdate(const QString& info, bool anyVersion, Reader reader,
                                  std::function<void(const Search&)> answer) {
  pause_.startOnce(1000ms, [=, this] {
    const QString version = UpdateInfoRecord::versionIn(info);
    if (version.isEmpty() || !(anyVersion || IsNewerThanAppVersion(version))) return answer({});
    DownloadReleaseNotes(info, reader, [=](const auto& found) { answer({found, found.has_value()}); });
  });
}

void CAutoUpdater::DownloadReleaseNotes(const QString& info, Reader reader, Answer answer) {
  auto version = UpdateInfoRecord::parse(info);
  if (!version) return answer(std::nullopt);
  const QString name = releaseNotesName(version->version, reader.level, reader.language);
  version->releaseNotes = update::folder() + u'/' + name;
  fetchText(below(version->baseUrl, name), version->releaseNotes,
            [=](bool complete) { answer(complete && isPageThere(version->releaseNotes) ? version : std::nullopt); });
}

void CAutoUpdater::DownloadInstaller(const UpdateInfoRecord& version, Answer answer) {
  const QString name = version.packageName();
  const QString file = update::folder() + u"/%1_%2"_s.arg(name, version.version);
  const QString archive = file + u".zip"_s, program = file + u".exe"_s;
  const auto fetchPackage = [=, this](bool isSigned) {
    if (!isSigned) return answer(std::nullopt);
    fetch(below(version.baseUrl, name + u".zip"_s), archive, kLargestPackage, [=, this](bool complete) {
      if (!complete) return answer(std::nullopt);
      unpack(version, archive, program, answer);
    });
    download_->onProgress = onProgress;
  };
  const QString signature = PackageFiles::beside(program).signature;
  fetchText(below(version.baseUrl, name + u".sig"_s), signature, fetchPackage);
}

void CAutoUpdater::fetch(const QUrl& address, const QString& file, qint64 atMost, std::function<void(bool)> done) {
  download_ = std::make_unique<DownloadToFile>(web_, address, file, atMost, std::move(done));
}

// Gives up after 30 seconds: the notices that follow a logon wait for the text.
void CAutoUpdater::fetchText(const QUrl& address, const QString& file, std::function<void(bool)> done) {
  fetch(address, file, kLargestText, std::move(done));
  download_->giveUpAfter(30s);
}

void CAutoUpdater::unpack(const UpdateInfoRecord& version, const QString& archive, const QString& program,
                          Answer answer) {
  worker_.start([=, this] {
    auto unpacked = std::make_optional(version);
    unpacked->installerPath = program;
    if (!unpackUpdate(version.version, archive, PackageFiles::beside(program))) unpacked.reset();
    QMetaObject::invokeMethod(
        this, [=] { answer(unpacked); }, Qt::QueuedConnection);
  });
}
