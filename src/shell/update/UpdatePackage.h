// What makes a downloaded program one of ours.
//
// A package is NAME.zip with the program as its first file, and NAME.sig beside it: the signature, made with the
// deployment's update key, over the version and the program's digest. `scripts/pack_update` makes both.
#pragma once

#include <QByteArray>
#include <QString>

// The signed text: the version and the file's SHA-256 as hexadecimal digits, each on a line.
QByteArray signedTextOf(const QString& version, const QString& program);

// False, with the cause in the log, unless the file is this version as the owner of the update key has signed it.
bool isGenuine(const QString& version, const QString& program, const QString& signatureFile);

// Takes the program out of the archive, checks it against the signature, and deletes the archive. Takes long: not for
// the GUI thread. False leaves nothing behind.
bool unpackUpdate(const QString& version, const QString& archive, const QString& program, const QString& signatureFile);
