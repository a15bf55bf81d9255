// The messages that the session's dialogs show, each as one call. Texts by their ids, or as they stand.
#pragma once

#include <QString>

class XmlNode;

void showAlert(int headingId, int textId);
void showAlert(int headingId, const QString& sentence);
// Shows what an ERROR or ERRORS answer says. For any other answer, shows the text `otherwiseId`.
void showServerError(int headingId, const XmlNode& answer, int otherwiseId);
// With a tick in place of the warning sign.
void showSuccess(int textId);
bool askUser(int titleId, const QString& question);
