#pragma once

enum OrderSide { BuySide = 0, SellSide = 1 };
