// AI orders: orders that wait on the server until the best queues of an instrument look as wanted.
#pragma once

class CHalvexClientApp;

void registerAIOrders(CHalvexClientApp& app);
