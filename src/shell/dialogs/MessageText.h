// Puts together what the message dialogs say, from what their callers have.
#pragma once

#include <QDate>
#include <QStringList>

class XmlNode;

// Why the server has refused: a line for each ERROR, or for each code of an order's ANSWERS, in the user's words where
// they are known. Empty where it gives no reason.
QString serverErrorText(const XmlNode& element);
// The same, or a sentence that the server gives no reason. Empty only for an ANSWER, whose code is the refusal.
QString refusalReason(const XmlNode& element);

// The codes by which the ANSWERS to an order say why it was refused.
QStringList reasonCodes(const XmlNode& answers);

// A line for each key of the error table. With a hint, a key without a text is shown itself, and the line says whom to
// ask.
QString errorLines(const QStringList& keys, bool withHint);

// Says that a date is not possible, and which days are. `dateName`: id of the text beside its field.
QString invalidDateText(int dateName, QDate first, QDate last);

// Puts the values in the place of the text's "%s", one after the other.
QString fillIn(const QString& text, const QStringList& values);
