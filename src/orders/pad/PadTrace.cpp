#include "orders/pad/PadTrace.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CBaseLayout.h"

PadTrace::PadTrace(const CBaseLayout& pad, const char* operation, QString values, const QString& onEntry)
    : pad_(pad), operation_(operation), values_(std::move(values)) {
  note(pad_, QByteArray("Enter ").append(operation_).constData(), values_ + onEntry);
}

PadTrace::~PadTrace() {
  if (operation_) note(pad_, QByteArray("Leave ").append(operation_).constData(), values_);
}

void PadTrace::note(const CBaseLayout& pad, const char* what, const QString& values) {
  if (theApp().m_bLogging)
    qInfo("%s m_Instance=%d%s%s", what, pad.instance, values.isEmpty() ? "" : ", ", qUtf8Printable(values));
}

QString PadTrace::symbol(const QString& code) { return QStringLiteral("Symobl=") + code; }

QString PadTrace::number(const char* label, double value) { return QString::asprintf(", %s=%f", label, value); }
