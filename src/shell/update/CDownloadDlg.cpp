#include "shell/update/CDownloadDlg.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/update/CDownloaderBrowser.h"
#include "shell/update/UpdateTexts.h"
#include "shell/views/FormLayout.h"

CDownloadDlg::CDownloadDlg(const UpdateInfoRecord& version) {
  // Declining a mandatory version ends the program. So there is a button that says so, and none that closes the window.
  setWindowFlags(Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint);
  setWindowTitle(updateTitle());

  auto* what =
      new QLabel(updateText(version.isMandatory ? Text::NewVersionRequired : Text::NewVersionAvailable, version));
  what->setWordWrap(true);
  auto* notes = new CDownloaderBrowser;
  notes->Navigate(version.releaseNotes);

  QPushButton* upgrade = dialogButton(textOf(Text::UpgradeButton));
  QPushButton* decline = dialogButton(textOf(version.isMandatory ? Text::NotUpgradeButton : Text::IgnoreButton));
  connect(upgrade, &QPushButton::clicked, this, &QDialog::accept);
  connect(decline, &QPushButton::clicked, this, &QDialog::reject);
  upgrade->setDefault(true);

  auto* all = new QVBoxLayout(this);
  all->setContentsMargins(16, 16, 16, 16);
  all->setSpacing(12);
  all->addWidget(what);
  all->addWidget(notes, 1);
  all->addLayout(dialogButtons({upgrade, decline}));
  resize(608, 480);
  upgrade->setFocus();
}
