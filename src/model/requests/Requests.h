// The requests of the model, by the names that the rest of the program knows them under.
#pragma once

#include <QList>
#include <QString>

#include "model/requests/SettingChange.h"

// The client and its accounts
QString BuildEAccountListAllRequest(const QString& clientCode);
// An account that is not chosen has neither id nor type.
QString BuildEAccountLogonRequest(const QString& hkAccountId, const QString& hkAccountType,
                                  const QString& globalAccountId, const QString& globalAccountType);
QString BuildEAccountSwitchLogonRequest(const QString& hkAccountId, const QString& hkAccountType,
                                        const QString& globalAccountId, const QString& globalAccountType);
QString BuildAccountTypeListRequest(const QString& hkAccountId, const QString& hkAccountType,
                                    const QString& globalAccountId, const QString& globalAccountType);
QString BuildAccountListSingleRequest(const QString& accountId);
QString BuildAccountContactListRequest(const QString& accountId, const QString& accountType);
QString BuildAccountBankListRequest(const QString& accountId);
QString BuildAccountQuoteListRequest(const QString& accountId);
QString BuildAccountExchangeFeesListRequest(const QString& accountId, const QString& accountType);
QString BuildAccountServiceListRequest(const QString& accountId, const QString& accountType);
QString BuildAccountTriggerPriceListRequest(const QString& accountId, const QString& accountType);
QString BuildRestrictedExchangeListRequest(const QString& userId);
QString BuildServicesListRequest(const QString& accountId);
QString BuildServicesPopupListRequest();
QString BuildClientGreyMktListRequest(const QString& clientId);
QString BuildClientRtqListRequest(const QString& clientId);
QString BuildClientRtqRenewalRequest(const QString& accountId);
QString BuildClientRtqRenewRequest(const QString& accountId);

// Orders and balances. An empty zone, symbol, exchange or currency asks for all.
QString BuildOrdersListByAccountId(const QString& accountId, const QString& accountType, const QString& zone);
QString BuildOrderFillListRequest(const QString& accountId, const QString& accountType, const QString& zone);
QString BuildOrderAlgoListRequest(const QString& accountId, const QString& accountType);
QString BuildOrdersAveragePriceByAccount(const QString& accountId, const QString& zone);
QString BuildAIOrderListRequest(const QString& accountId, const QString& accountType);
QString BuildCashBalanceRequest(const QString& accountId, const QString& accountType, const QString& currency);
QString BuildCashPortfolioRequest(const QString& accountId, const QString& accountType);
QString BuildInstrumentBalanceRequest(const QString& accountId, const QString& accountType, const QString& symbol,
                                      const QString& exchange);
QString BuildInstrumentBalanceByAccountRequest(const QString& accountId);

// Data that is the same for every client
QString BuildSymbolListSingleRequest(const QString& symbol, const QString& exchange);
QString BuildFeesListSingleRequest(const QString& feeId);
QString BuildGreyMktBrokerListSingleRequest(const QString& gmBrk);
QString BuildErrorLibListSingleRequest(const QString& errorCode);
QString BuildGeneralSettingRequest(const QString& settingName);
QString BuildGeneralSettingsListRequest(const QStringList& settingNames);
QString BuildNewVersionRequest(const QString& appClass);
// Which of the brokerage's programs this one is.
QString GetAppClass();

// Pushes, by the kind of data that the server is to report
QString BuildPushRegisterRequest(int registerType, const QString& accountId);
QString BuildPushUnregisterRequest(int registerType, const QString& accountId);

// The user's own settings
QString BuildAccountSettingsSearchRequest(const QString& userId);
// `group`: "POS", "KEYSTROKE" or "OPT"
QString BuildAccountSettingsClearRequest(const QString& userId, const QString& group);
QString BuildAccountSettingsUpdate(const SettingChange& change);
// One element a line for each change.
QString BuildAccountSettingsUpdateRequest(const QList<SettingChange>& changes);
QString BuildLanguagePreferenceUpdateRequest(const QString& accountId, const QString& languageCode);
QString BuildConfirmationUpdateRequest(const QString& accountId, const QString& channels, const QString& types);
QString BuildAccountTypeStatusFlagUpdateRequest(const QString& accountId, const QString& accountType, int position,
                                                const QString& value);

QString BuildHeartbeatRequest();
