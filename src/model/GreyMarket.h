// What the user can choose from in the grey market today.
#pragma once

#include <QStringList>

#include <vector>

class CGreyMktBroker;

// The codes of the stocks that are listed on the next trading day.
QStringList greyStocksOfToday();
// The brokers that match orders themselves, and that the user may trade with.
std::vector<const CGreyMktBroker*> greyBrokersOfUser();
