// What makes a downloaded version one of ours.
//
// A package is NAME.zip with the program as its first file, and perhaps the web engine's plug-in under its own name.
// NAME.sig beside it is the signature, made with the deployment's update key, over these lines: the version, the
// program's SHA-256 in hexadecimal digits, and that of the plug-in if there is one. So a plug-in can neither be slipped
// into a package nor be taken out of it. `scripts/pack_update` makes both files.
#pragma once

#include <QString>

// Larger files are refused while their signature has not been checked. The largest part is the program.
inline constexpr qint64 kLargestPackage = 256 * 1024 * 1024, kLargestPart = 2 * kLargestPackage;
inline constexpr qint64 kLargestText = 1024 * 1024;  // release notes, or a signature

// Where the parts of a package lie on this computer.
struct PackageFiles {
  QString program;
  QString plugin;  // no such file: the package has none
  QString signature;

  // As they are downloaded: the others lie beside the program, and are named after it.
  static PackageFiles beside(const QString& program);
  void remove() const;
};

// False, with the cause in the log, unless the files are this version as the owner of the update key has signed it.
bool isGenuine(const QString& version, const PackageFiles& files);

// Takes program and plug-in out of the archive, checks them against the signature, and deletes the archive. Takes long:
// not for the GUI thread. False leaves nothing behind.
bool unpackUpdate(const QString& version, const QString& archive, const PackageFiles& files);
