// The client's Hong Kong and global accounts side by side, one of each to be chosen.
#pragma once

#include <QWidget>

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "core/SsoStore.h"
#include "platform/windows/KeyTaker.h"
#include "shell/views/FormTexts.h"

struct AccountChoice {
  QString id, type;
  bool isEmpty() const { return id.isEmpty() || type.isEmpty(); }
  friend bool operator==(const AccountChoice&, const AccountChoice&) = default;
};

struct AccountPair {
  AccountChoice hk, global;  // empty where none is chosen
  bool isEmpty() const { return hk.isEmpty() && global.isEmpty(); }
  friend bool operator==(const AccountPair&, const AccountPair&) = default;
};

class AccountPairPanel : public QWidget, public platform::KeyTaker {
 public:
  explicit AccountPairPanel(FormTexts& texts);

  // The application's accounts, with the pair that the client took last time on this computer.
  void fill();

  // Null when there are Hong Kong accounts and none is chosen: the panel then shows that one is missing.
  std::optional<AccountPair> chosen() const;

  bool takeKey(const QKeyEvent& key) override;

 protected:
  void showEvent(QShowEvent* event) override;

 private:
  using List = CGridListCtrlQuorvin<AccountChoice>;
  static List* makeList(FormTexts& texts, int titleId);

  List* const hk_;
  List* const global_;
};
