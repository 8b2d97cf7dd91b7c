#pragma once
// Unused: nothing in the game calls it.
// Prices in real money, written as in the country of the currency.
#include <string>
#include <string_view>

namespace Extension {

// "$4.99", "4,99 €", "¥600". The code is that of ISO 4217, in any letter case; an unknown one gives "4.99".
std::string FormatCurrency(double amount, std::string_view currencyCode);

}  // namespace Extension
