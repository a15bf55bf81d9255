#include "shell/update/CReleaseHistoryView.h"

#include <QPushButton>
#include <QVBoxLayout>

#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/update/CDownloaderBrowser.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormLayout.h"

CReleaseHistoryView::CReleaseHistoryView() : page_(new CDownloaderBrowser) {
  QPushButton* close = dialogButton({});
  connect(close, &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
  auto* all = new QVBoxLayout(this);
  all->setContentsMargins(8, 8, 8, 8);
  all->setSpacing(8);
  all->addWidget(page_, 1);
  all->addLayout(dialogButtons({close}));
  page_->setMinimumSize(420, 300);
  texts.title(this, Text::ReleaseHistoryTitle);
  captionIcon = look::Icon::Waiting;
  texts.caption(close, Text::CloseButton);
}

void CReleaseHistoryView::OnInitialUpdate() {
  AttachProcessor(false);
  const QString info = theModel().system.GetNewVersionInfo();
  updater_.DownloadReleaseNotes(info, {theApp().m_nUserLevel, theApp().GetLanguage()}, [this](auto version) {
    hasNoHistory_ = !version || !page_->Navigate(version->releaseNotes);
    OnLanguageChanged();
  });
}

void CReleaseHistoryView::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  if (hasNoHistory_) page_->setPlainText(textOf(Text::NoReleaseHistory));
}
