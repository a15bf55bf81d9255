#include "model/routing/ReplyDecoder.h"

#include "model/storages/CMainStorage.h"

namespace {

// Lists that only windows keep, or that a storage files as a whole and not row by row
const QHash<QString, RowReader>& wholeLists() {
  static const QHash<QString, RowReader> readers = {
      {"ACCOUNTSERVICE_LISTBYACCOUNTID", readRows<CAccountService>},
      {"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", readRows<CAccountTriggerPrice>},
      {"ADVERTISEMENTDETAIL_LISTBYEFFECTIVE", readRows<CAdvertisement>},
      {"ADVERTISEMENTDETAIL_LISTBYUNVIEWED", readRows<CAdvertisement>},
      {"AIORDERS_LISTBYACCOUNTID", readRows<AIOrderRecord>},
      {"CASHVOUCHER_LISTBYACCOUNTID", readRows<CCashVoucher>},
      {"CTRF_ACCOUNT_LIST", readRows<CNorlaAccount>},
      {"ESERVICE_ACTIVITIES", readRows<CLogonHistory>},
      {"EXCHANGE_CALENDARSTATUS_LIST", readRows<CExchangeCalendarStatus>},
      {"E_ACCOUNT_LIST", readRows<CEAccount>},
      {"E_ACCOUNT_LIST_ALL", readRows<CEAccount>},
      {"HOTPICKS_LISTBYVIEWED", readRows<CHotPick>},
      {"NOTICEDETAIL_LISTBYEFFECTIVE", readRows<CNotice>},
      {"NOTICEDETAIL_LISTBYUNVIEWED", readRows<CNotice>},
      {"ORDERSGT_FILL_LISTBYORDERS", readRows<COrdersGTFill>},
      {"ORDERSGT_MODIFY_LISTBYORDERS", readRows<COrdersGTModify>},
      {"ORDERS_AUTO_ALGO_MODIFY_HIST_LISTBY_ORDERNO", readRows<COrdersAutoAlgoModifyHist>},
      {"ORDERS_HISTORY_EXPORT", readRows<COrdersHistory>},
      {"ORDERS_HITPRICE_LISTBYORDERS", readRows<COrdersHit>},
      {"ORDERS_MODIFY_LISTBYORDERS", readRows<COrdersModify>},
      {"PL_LIST", readRows<CPLSummary>},
      {"PL_LISTDETAIL", readRows<CPLDetail>},
      {"RISKQUESTIONNAIRE_LISTACTIVE", readRows<CRiskQuestionnaire>},
      {"SERVICES_LISTBYACCOUNTID", readRows<CServices>},
      {"SPREADTABLE_LISTALL", readRows<CSpread>},
      {"TRANSACTIONHISTORY_LIST", readRows<CTxnHistory>},
  };
  return readers;
}

}  // namespace

std::shared_ptr<const ReplyRows> decodeReply(const QString& api, const XmlNode& element) {
  for (const RowReader read : {COrderStorage::filings().reader(api), CBalanceStorage::filings().reader(api),
                               CSymbolStorage::filings().reader(api), CAccountStorage::filings().reader(api),
                               CSystemStorage::filings().reader(api), wholeLists().value(api)})
    if (read) return read(element);
  return nullptr;
}
