// The way from an underlying share to one option contract, through four lists that the server fills one at a time.
//
// A list is asked for when the user leaves the one above it, and a change in one empties all below. Only the answer to
// a list's latest question counts, and only the contract whose code follows from what is chosen.
#pragma once

#include <QString>

#include <array>
#include <functional>
#include <vector>

#include "orders/ticket/AwaitedAnswer.h"
#include "orders/ticket/OptionRequests.h"

class CSymbol;
struct CApiReplyData;

class ContractChoice {
 public:
  enum Level { Underlying, Maturity, PutOrCall, Strike, LevelCount };

  struct Item {
    QString text;
    QString value;  // as requests carry it; empty in the first item of the three lower lists
    QString name;   // of an underlying
  };

  struct Owner {
    std::function<bool(const QString& request)> send;
    std::function<void(Level)> listChanged;  // after it was emptied, or filled by the server
    std::function<void()> contractChanged;   // also after news of the underlying
  };
  explicit ContractChoice(Owner owner) : owner_(std::move(owner)) {}

  // What the user does
  void setExchange(const QString& exchange);  // another one clears it
  void search(const QString& typed);
  void choose(Level level, int index);
  void leave(Level level);
  void clear();

  void onReply(const CApiReplyData& reply);
  void onLinkLost();
  void onOverdue();  // a late answer still counts
  // After a new logon: a contract that the storage has dropped is asked for again.
  void reload();

  const std::vector<Item>& items(Level level) const { return lists_[level].items; }
  int chosen(Level level) const { return lists_[level].chosen; }  // -1: nothing
  QString value(Level level) const;                               // of the underlying: what is typed
  const QString& underlyingName() const { return underlyingName_; }
  bool isUnderlyingUnknown() const { return isUnknown_; }
  bool awaitsList() const;
  bool lacksList() const;  // one was refused, or has not come; leaving the list above it asks again
  const QString& code() const { return code_; }  // of the contract that is shown or awaited
  const CSymbol* contract() const { return contract_; }
  bool isLookingUp() const { return awaits(awaitedContract_); }

 private:
  struct List {
    std::vector<Item> items;
    int chosen = -1;
    QString awaited;  // the request that has no answer yet
    bool isMissing = false;
  };

  void RequestMaturities();
  void RequestPutOrCall() { requestBelow(Maturity); }
  void RequestStrikePrices() { requestBelow(PutOrCall); }
  void OnStrikeKillFocus();
  void requestBelow(Level level);
  OptionTerms terms() const;
  void askFor(Level level, const OptionTerms& terms);
  void ask(QString& awaited, const QString& request);
  bool awaits(const QString& request) const { return !request.isEmpty() && latest_.isOut(); }
  void fill(Level level, const CApiReplyData& reply);
  void miss(Level level);
  void onContractAnswer(const CApiReplyData& reply);
  bool ShowContract();
  void emptyBelow(Level level);
  void dropContract();

  const Owner owner_;
  std::array<List, LevelCount> lists_;
  QString exchange_, typed_;
  QString underlying_;  // that the lower lists belong to
  QString underlyingName_;
  AwaitedAnswer latest_;
  bool isUnknown_ = false;
  bool hasLeftUnderlying_ = false;  // since it was typed
  QString code_, awaitedContract_;
  const CSymbol* contract_ = nullptr;
};
