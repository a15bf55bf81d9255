// The messages that the session's dialogs show, each as one call. Texts by their ids, or as they stand.
#pragma once

#include <QString>

class XmlNode;

void showAlert(int headingId, int textId);
void showAlert(int headingId, const QString& sentence);
// What an ERROR or ERRORS answer says. An answer of another kind says nothing: `otherwiseId` is shown.
void showServerError(int headingId, const XmlNode& answer, int otherwiseId);
// With a tick in place of the warning sign.
void showSuccess(int textId);
bool askUser(int titleId, const QString& question);
