// Replaces the server's technical error texts by texts for users.
#pragma once

#include <map>

#include "model/records/SystemRecords.h"
#include "model/schema/RecordMap.h"
#include "model/storages/ErrorPattern.h"

class ErrorLibrary {
 public:
  ErrorLibrary();
  ~ErrorLibrary();
  void update(const std::shared_ptr<ErrorCodeRecord>& entry);
  void remove(const QString& errorCode);
  void clear();

  // The message itself when no entry fits it.
  QString describe(const QString& message, int language);

 private:
  RecordMap<ErrorCodeRecord, &ErrorCodeRecord::ErrorCode> entries_;
  std::map<QString, ErrorPattern> patterns_;  // by their text, each made once
};
