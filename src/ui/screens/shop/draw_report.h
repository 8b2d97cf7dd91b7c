#pragma once
// The analytics events of a draw.
#include "ui/screens/shop/buy_draw.h"

// `cost` is the price as it stood before the draw.
void ReportDraw(const DrawOrder& order, const DrawCost& cost, const proto::shop::RspGacha& won);
