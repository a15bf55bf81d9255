// AI orders: orders that wait on the server until the best queues of an instrument meet their conditions.
#pragma once

class CHalvexClientApp;

void registerAIOrders(CHalvexClientApp& app);
