#include "model/ModelHost.h"

#include "model/records/AccountRecords.h"

namespace {

class SilentHost : public ModelHost {
 public:
  int GetLanguage() const override { return 0; }
  const QString& GetText(int) const override { return noText_; }
  QString GetUserID() const override { return {}; }
  int GetUserLevel() const override { return 0; }
  Zone GetZone() const override { return Zone::HongKong; }
  std::vector<const CEAccount*> GetEAccounts() const override { return {}; }

 private:
  const QString noText_ = QStringLiteral("Unknown");
};

ModelHost* theHost = nullptr;

}  // namespace

ModelHost::~ModelHost() {
  if (theHost == this) theHost = nullptr;
}

void ModelHost::setCurrent(ModelHost* host) { theHost = host; }

ModelHost& ModelHost::current() {
  static SilentHost silent;
  return theHost ? *theHost : silent;
}

const QString& textOf(int id) { return ModelHost::current().GetText(id); }

bool ModelHost::isChosen(const QString& accountId, const QString& accountType) const {
  return std::ranges::any_of(GetEAccounts(), [&](const CEAccount* account) {
    return account->AccountID == accountId && account->AccountType == accountType;
  });
}
