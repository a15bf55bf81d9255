// Which refused orders the client has noted. The server keeps that as a setting, for the next start of the program.
#pragma once

#include <vector>

class CMainStorage;
class COrders;
class QString;

bool isNotedOrder(const CMainStorage& model, const QString& orderNo);
void rememberNoted(CMainStorage& model, const std::vector<COrders*>& orders);  // those of them that are
