#include "shell/dialogs/CAboutDlg.h"

#include <QBoxLayout>
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>

#include "controls/text/LinkedText.h"
#include "core/Deployment.h"
#include "core/Version.h"
#include "look/Look.h"
#include "resources/Text.h"
#include "resources/icons/Pictures.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/WebPages.h"
#include "shell/views/FormLayout.h"

namespace {

QLabel* makeText(const QString& text) {
  auto* label = new QLabel(text);
  label->setTextFormat(Qt::PlainText);
  label->setTextInteractionFlags(Qt::TextSelectableByMouse);
  return label;
}

QLabel* makeTitle(int textId, int height) {
  auto* label = makeText(textOf(textId));
  label->setFont(look::font(height, QFont::Bold, look::Language(theApp().GetLanguage())));
  return label;
}

QLabel* makeLink(const QString& name, const QString& text) {
  auto* link =
      new LinkedText(QStringLiteral("<a href=\"#\" style=\"text-decoration:none\">%1</a>").arg(text.toHtmlEscaped()));
  link->setObjectName(name);
  return link;
}

}  // namespace

CAboutDlg::CAboutDlg() {
  CHalvexClientApp& app = theApp();
  setWindowTitle(textOf(Text::AboutTitle) + u' ' + textOf(Text::ProductName));
  QPalette paper = palette();
  paper.setColor(QPalette::Window, look::kPaper);
  setPalette(paper);

  auto* logo = new QLabel;
  logo->setPixmap(Picture::mark.pixmap(devicePixelRatio()));

  auto* facts = new QFormLayout;
  facts->setHorizontalSpacing(16);
  facts->setVerticalSpacing(8);
  const auto addFact = [&](int textId, QWidget* value) { facts->addRow(textOf(textId) + u':', value); };
  if (const QUrl site = Deployment::current().page(QStringLiteral("website")); !site.isEmpty()) {
    QLabel* link = makeLink("website", site.toDisplayString());
    connect(link, &QLabel::linkActivated, this, [site] { openPage(site); });
    addFact(Text::WebSite, link);
  }
  if (const QString hotline = Deployment::current().hotline; !hotline.isEmpty())
    addFact(Text::CustomerHotline, makeText(hotline));
  addFact(Text::Version, makeText(QStringLiteral("%1 (%2)").arg(GetAppVersionText(), GetAppBuildText())));
  addFact(Text::ProducedBy, makeText(textOf(Text::QuorvinTitle)));

  auto* licence = makeText(textOf(Text::FreeSoftwareNotice));
  licence->setWordWrap(true);

  QLabel* update = makeLink("update", textOf(Text::CheckForNewVersion));
  connect(update, &QLabel::linkActivated, this, [this, &app] {
    app.StartAutoUpdater(true);
    accept();
  });
  QPushButton* close = dialogButton(textOf(Text::CloseButton));
  close->setDefault(true);
  connect(close, &QPushButton::clicked, this, &QDialog::accept);
  QHBoxLayout* bottom = dialogButtons({close});
  bottom->insertWidget(0, update);

  auto* texts = new QVBoxLayout;
  texts->setContentsMargins(16, 0, 16, 16);
  texts->setSpacing(12);
  texts->addWidget(makeTitle(Text::CompanyName, 16));
  texts->addWidget(makeTitle(Text::ProductName, 30));
  texts->addLayout(facts);
  texts->addWidget(licence);
  texts->addSpacing(8);
  texts->addLayout(bottom);

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins({});
  column->setSizeConstraint(QLayout::SetFixedSize);
  column->addWidget(logo);  // no margin around it: the picture has its own
  column->addLayout(texts);
}
