#include "shell/dialogs/CsvExport.h"

#include <QElapsedTimer>
#include <QFileDialog>
#include <QThread>
#include <QTimer>

#include "core/CsvFile.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/CMainFrame.h"

namespace {

// Empty when the user has changed their mind.
QString chooseExportFile(const QString& proposedName) {
  QFileDialog dialog(&theApp().mainFrame(), textOf(Text::ExportFileTitle));
  dialog.setAcceptMode(QFileDialog::AcceptSave);
  dialog.setNameFilters({textOf(Text::CsvFiles), textOf(Text::AllFiles)});
  dialog.setDefaultSuffix(QStringLiteral("csv"));
  dialog.selectFile(proposedName);
  return dialog.exec() == QDialog::Accepted ? dialog.selectedFiles().value(0) : QString();
}

// Makes the lines on the GUI thread, where records and texts live, a few at a time, and writes the file on a thread of
// its own. The export belongs to the main window until the user has been told how it went.
class RunningExport : public QObject {
 public:
  RunningExport(int titleId, QString file, CsvTable table)
      : QObject(&theApp().mainFrame()), titleId_(titleId), file_(std::move(file)), table_(std::move(table)) {
    lines_ << table_.heads;
    makeLines();
  }
  ~RunningExport() override {
    if (writer_) writer_->wait();
  }

 private:
  void makeLines() {
    constexpr int sliceMs = 2;  // a key may have to wait for two of them
    QElapsedTimer slice;
    for (slice.start(); made_ < table_.count; ++made_) {
      if (slice.hasExpired(sliceMs)) return QTimer::singleShot(0, this, [this] { makeLines(); });
      lines_ << table_.line(made_);
    }
    writer_.reset(QThread::create([this] { isWritten_ = writeCsvFile(file_, std::exchange(lines_, {})); }));
    connect(writer_.get(), &QThread::finished, this, [this] { tell(); });
    writer_->start();
  }

  void tell() {
    if (isWritten_)
      CInformationDlg::Tell(titleId_, Text::ExportSuccess);
    else
      CAlertDlg::Show(Text::ExportFailure);
    deleteLater();
  }

  const int titleId_;
  const QString file_;
  const CsvTable table_;
  size_t made_ = 0;
  QStringList lines_;
  std::unique_ptr<QThread> writer_;
  bool isWritten_ = false;
};

}  // namespace

void exportCsv(int titleId, const QString& proposedFileName, CsvTable table) {
  if (table.count == 0) {
    CAlertDlg alert;
    alert.SetTitle(titleId);
    alert.SetText(Text::NoDataToExport);
    alert.DoModal();
    return;
  }
  const QString file = chooseExportFile(proposedFileName);
  if (!file.isEmpty()) new RunningExport(titleId, file, std::move(table));
}
