#include "shell/frame/CCertificateDlg.h"

#include <QBoxLayout>
#include <QDateTime>
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>
#include <QSslCertificate>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/views/FormLayout.h"

namespace {

QString nameOf(const QStringList& names) { return names.join(QStringLiteral(", ")); }

// Pairs of digits are easier to compare: "A1:B2:…", in two lines.
QString fingerprint(const QSslCertificate& certificate) {
  QString text = QString::fromLatin1(certificate.digest(QCryptographicHash::Sha256).toHex(':').toUpper());
  return text.insert(text.size() / 2 + 1, u'\n');
}

QString timeHere(const QDateTime& time) { return time.toLocalTime().toString(u"yyyy/MM/dd HH:mm:ss"); }

}  // namespace

CCertificateDlg::CCertificateDlg(const QSslCertificate& certificate) {
  setWindowTitle(textOf(Text::CertificateInformation));

  auto* facts = new QFormLayout;
  facts->setHorizontalSpacing(16);
  facts->setVerticalSpacing(8);
  const auto add = [&](int textId, const QString& value) {
    auto* text = new QLabel(value);
    text->setTextFormat(Qt::PlainText);
    text->setTextInteractionFlags(Qt::TextSelectableByMouse);
    facts->addRow(textOf(textId), text);
  };
  add(Text::IssuedTo, nameOf(certificate.subjectInfo(QSslCertificate::CommonName)));
  add(Text::IssuedBy, nameOf(certificate.issuerInfo(QSslCertificate::CommonName)));
  add(Text::ValidFrom, timeHere(certificate.effectiveDate()));
  add(Text::ValidTo, timeHere(certificate.expiryDate()));
  add(Text::Sha256Fingerprint, fingerprint(certificate));

  QPushButton* close = dialogButton(textOf(Text::CloseButton));
  close->setDefault(true);
  connect(close, &QPushButton::clicked, this, &QDialog::accept);

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(16, 16, 16, 16);
  column->setSpacing(20);
  column->setSizeConstraint(QLayout::SetFixedSize);
  column->addLayout(facts);
  column->addWidget(close, 0, Qt::AlignRight);
}
