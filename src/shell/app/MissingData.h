// What the windows show and the server has not given: it has refused a list, left it without an answer, or answered so
// that nobody can read it. An empty list must not pass for a loaded one: the user is told once of each, and the status
// bar says so until it has come.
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

  // Of every reply, whoever has asked.
  void note(const CApiReplyData& reply);
  void notePush(const CApiReplyData& push);
  void noteUnanswered(const QStringList& requests);
  // Not while answers are awaited: what is missing then is told together.
  void tell();
  // Says what is missing, and asks the server again if the user wants.
  void offerToAskAgain();

  // What the server has been asked for and not given yet, a line each; empty when the user knows none of it.
  QString awaited() const;
  // Of an account's list: that it is still on its way, or has not come. Empty: what the model has is all there is.
  QString whyIncomplete(const char* request, const QString& accountId, const QString& accountType) const;

  // After the model has changed without a word of the server.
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
  std::map<QStringList, Missing> missing_;  // by the request's name and its account
  bool hasNews_ = false;
  bool isOffering_ = false;
  bool areListsNew_ = false;  // once they have come
};

// The list says so itself, until the answer to this request about the account has come: in place of its rows, or below
// those that have come by themselves. After that, an empty one says that there is nothing, or `whyNone`.
void explainWhileEmpty(GridView& list, const char* request, const QString& accountId, const QString& accountType,
                       std::function<QString()> whyNone = {});
