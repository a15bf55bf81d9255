#include "shell/dialogs/MessageText.h"

#include "core/XmlNode.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

QString oneError(const XmlNode& error) {
  CHalvexClientApp& app = theApp();
  const QString description = error.attr("ErrDesc");
  const QString known = theModel().system.FormatErrorText(description, app.GetLanguage());
  if (known != description) return known;
  const QString& text = app.GetErrorText(error.attr("ErrNo"));
  return text.isEmpty() ? description : text;
}

}  // namespace

QStringList reasonCodes(const XmlNode& answers) {
  QStringList codes;
  for (const XmlNode& row : answers.children())
    if (const QString code = row.attr("Code"); !code.isEmpty()) codes << code;
  return codes;
}

QString serverErrorText(const XmlNode& element) {
  if (element.is("ERROR")) return oneError(element);
  if (element.is("ANSWERS")) return errorLines(reasonCodes(element), true);
  QStringList lines;
  if (element.is("ERRORS"))
    for (const XmlNode& row : element.children())
      if (row.is("ROW")) lines << oneError(row);
  return lines.join(u'\n');
}

QString refusalReason(const XmlNode& element) {
  const QString reason = serverErrorText(element);
  return reason.trimmed().isEmpty() && !element.is("ANSWER") ? textOf(Text::RefusedWithoutReason) : reason;
}

QString errorLines(const QStringList& keys, bool withHint) {
  QStringList lines;
  for (const QString& key : keys) {
    const QString& text = theApp().GetErrorText(key);
    lines << (text.isEmpty() && withHint ? key + " - " + theApp().GetErrorText("CALLCS") : text);
  }
  return lines.join(u'\n');
}

QString invalidDateText(int dateName, QDate first, QDate last) {
  const auto day = [](QDate date) { return date.toString(u"yyyy/MM/dd"); };
  return QStringLiteral("%1\n%2: %3 - %4").arg(textOf(Text::InvalidDateRange), textOf(dateName), day(first), day(last));
}

QString fillIn(const QString& text, const QStringList& values) {
  const QStringList parts = text.split(QStringLiteral("%s"));
  QString filled = parts.first();
  for (qsizetype i = 1; i < parts.size(); ++i) filled += values.value(i - 1) + parts[i];
  return filled;
}
