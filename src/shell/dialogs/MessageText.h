// What the message dialogs say, from what their callers have.
#pragma once

#include <QStringList>

class XmlNode;

// Of an ERROR or ERRORS element: a line for each, in the user's words where they are known.
QString serverErrorText(const XmlNode& element);

// A line for each key of the error table. With a hint, a key without a text stands there itself and says whom to ask.
QString errorLines(const QStringList& keys, bool withHint);

// Puts the values in the place of the text's "%s", one after the other.
QString fillIn(const QString& text, const QStringList& values);
