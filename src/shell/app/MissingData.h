// The data that windows show and the server has not delivered: it has refused a list, not answered, or sent an answer
// that can't be read. So that an empty list does not pass for a loaded one, the user is told once of each, and the
// status bar shows it until the data have come.
#pragma once

#include <QStringList>

#include <functional>
#include <map>

#include "platform/Messages.h"

class CHalvexClientApp;
class GridView;
struct CApiReplyData;

class MissingData : private platform::MessageTarget {
 public:
  explicit MissingData(CHalvexClientApp& app) : app_(app) {}

  // Called for every reply, whichever object has asked.
  void note(const CApiReplyData& reply);
  void notePush(const CApiReplyData& push);
  void noteUnanswered(const QStringList& requests);
  // Reports what is missing, once no more answers are awaited: then all of it is reported together.
  void tell();
  // Shows what is missing, and requests it again if the user wants.
  void offerToAskAgain();

  // The requested data that have not come yet, a line each. Empty when the user knows none of them by name.
  QString awaited() const;
  // Whether an account's list is still loading or has not come, as a text. Empty when the model has all of it.
  QString whyIncomplete(const char* request, const QString& accountId, const QString& accountType) const;

  // Called after the model has changed without a reply or push.
  void repaintLists() const;

 private:
  qintptr onMessage(platform::Message& message) override;
  void add(const QString& request);
  void askAgain();

  CHalvexClientApp& app_;
  struct Missing {
    int text;
    QString request;
  };
  std::map<QStringList, Missing> missing_;  // by the request's name and account
  bool hasNews_ = false;
  bool isOffering_ = false;
  bool areListsNew_ = false;  // windows must read their lists of choices again
};

// Shows in the list that it is still loading or has not come, until the account's answer to `request` is there. After
// that, an empty list shows `whyNone`, or that there are no records.
void explainWhileEmpty(GridView& list, const char* request, const QString& accountId, const QString& accountType,
                       std::function<QString()> whyNone = {});
