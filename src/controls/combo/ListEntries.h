// Writes the entries of a list to choose from, also when it is filled again.
#pragma once

#include <QStringList>

class QComboBox;

// The chosen entry stays chosen by its place. Emits no signals, and tells screen readers only of what differs.
void setEntries(QComboBox& list, const QStringList& entries);
