// The lists that hold for everybody, which are asked for after every logon.
#pragma once

#include <QStringList>

const QStringList& startupRequests();

// Some of them add to the records of another one, and find nothing to add to when they come before it. These are the
// requests for those that add to this list.
QStringList additionsTo(const QString& list);
