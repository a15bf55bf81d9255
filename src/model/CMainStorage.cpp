#include "model/CMainStorage.h"

namespace {

CMainStorage* theStorage = nullptr;

}  // namespace

CMainStorage::CMainStorage() { theStorage = this; }

CMainStorage::~CMainStorage() {
  if (theStorage == this) theStorage = nullptr;
}

CMainStorage& CMainStorage::current() {
  Q_ASSERT(theStorage);
  return *theStorage;
}
