// The lists that are the same for every client, which are requested after each logon.
#pragma once

#include <QStringList>

const QStringList& startupRequests();

// Some lists only add fields to the records of another one, and are lost when they come before it. These are the
// requests for those that add to `list`.
QStringList additionsTo(const QString& list);
