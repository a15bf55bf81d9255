// Everything about orders: pads, books and the dialogs that change an order.
#pragma once

class CHalvexClientApp;

void registerOrders(CHalvexClientApp& app);
