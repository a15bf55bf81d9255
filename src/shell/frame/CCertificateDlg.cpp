#include "shell/frame/CCertificateDlg.h"

#include <QBoxLayout>
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>
#include <QSslCertificate>

#include "core/Format.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormLayout.h"

namespace {

QString nameOf(const QStringList& names) { return names.join(QStringLiteral(", ")); }

// Pairs of digits are easier to compare: "A1:B2:…", in two lines.
QString fingerprint(const QSslCertificate& certificate) {
  QString text = QString::fromLatin1(certificate.digest(QCryptographicHash::Sha256).toHex(':').toUpper());
  return text.insert(text.size() / 2 + 1, u'\n');
}

}  // namespace

CCertificateDlg::CCertificateDlg(const QSslCertificate& certificate) {
  const CHalvexClientApp& app = theApp();
  setWindowTitle(app.GetText(200310));

  auto* facts = new QFormLayout;
  facts->setHorizontalSpacing(16);
  facts->setVerticalSpacing(8);
  const auto add = [&](int textId, const QString& value) {
    auto* text = new QLabel(value);
    text->setTextFormat(Qt::PlainText);
    text->setTextInteractionFlags(Qt::TextSelectableByMouse);
    facts->addRow(app.GetText(textId), text);
  };
  add(200311, nameOf(certificate.subjectInfo(QSslCertificate::CommonName)));
  add(200312, nameOf(certificate.issuerInfo(QSslCertificate::CommonName)));
  add(200313, FormatDateTime(certificate.effectiveDate().toSecsSinceEpoch()));
  add(200314, FormatDateTime(certificate.expiryDate().toSecsSinceEpoch()));
  add(200315, fingerprint(certificate));

  QPushButton* close = dialogButton(app.GetText(300005));
  close->setDefault(true);
  connect(close, &QPushButton::clicked, this, &QDialog::accept);

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(16, 16, 16, 16);
  column->setSpacing(20);
  column->setSizeConstraint(QLayout::SetFixedSize);
  column->addLayout(facts);
  column->addWidget(close, 0, Qt::AlignRight);
}
