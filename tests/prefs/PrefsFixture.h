// An expert with an account in each zone, and a server that takes every setting.
#pragma once

#include <QAbstractButton>
#include <QTest>

#include "prefs/Prefs.h"
#include "resources/Text.h"
#include "support/AlertWatch.h"
#include "support/Hands.h"
#include "support/ShellFixture.h"

class PrefsFixture : public ShellFixture {
 protected:
  PrefsFixture() {
    registerPrefs(app);
    app.m_nUserLevel = 2;
    app.m_mainStorage.accounts.RequestAll(app.m_strUserID);
    gate.forgetAnswers();
    file("EXCHANGE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/>"
         "<ROW Exchange='USEX' Zone='ZoneB' IsActive='Y' AllowTrade='Y'/></ANSWERS>");
    file("EXCHANGEACCOUNTTYPE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' AccountType='M'/><ROW Exchange='USEX' AccountType='MG'/></ANSWERS>");
    file("ACCOUNTTYPE_LIST_TUPLE",
         "<ANSWERS><ROW AccountID='H1' AccountType='M' AccountTypeStatus='1' StatusFlag='NNNNNNNNNNNNNNNNNN'/>"
         "<ROW AccountID='H1' AccountType='MG' AccountTypeStatus='1' StatusFlag='NNNNNNNNNNNNNNNNNY'/></ANSWERS>");
    app.mainFrame().SetZoneAccess(true, true, true);
    gate.requests.clear();
  }

  void store(const char* name, const QString& value) {
    app.m_mainStorage.accounts.SetSetting(QLatin1String(name), value);
    app.m_mainStorage.options.LoadFromSettings();
  }

  // Since the last time: each setting as "NAME=value", other requests as they are.
  QStringList takeSent() {
    QStringList sent;
    for (const QString& request : std::exchange(gate.requests, {})) {
      for (const QString& line : request.split("\r\n", Qt::SkipEmptyParts)) {
        const XmlNode element = XmlNode::parse(line.toUtf8());
        sent << (element.is("ACCOUNTSETTINGS_UPDATE")
                     ? element.attr("SettingName") + u'=' + element.attr("SettingValue")
                     : line);
      }
    }
    return sent;
  }

  template <class Widget = QAbstractButton>
  static Widget& named(const QWidget& form, const QString& name) {
    auto* found = form.findChild<Widget*>(name);
    if (!found) qFatal("The form has no \"%s\"", qPrintable(name));
    return *found;
  }
  QAbstractButton& captioned(const QWidget& form, int textId) const {
    for (QAbstractButton* button : form.findChildren<QAbstractButton*>())
      if (button->text().remove("(Not For Staff") == buttonText(app.GetText(textId))) return *button;
    qFatal("The form has no \"%s\"", qPrintable(app.GetText(textId)));
  }
  // With the mouse, on the box of one that is ticked.
  static void click(QAbstractButton& button) {
    ASSERT_TRUE(button.isVisible()) << button.text().toStdString();
    QTest::mouseClick(&button, Qt::LeftButton, {}, {6, button.height() / 2});
  }
  QStringList said(int textId) const { return {QString(app.GetText(textId)).remove(u'\r')}; }

  AlertWatch alerts;
};
