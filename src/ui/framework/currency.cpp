/*
 * Formats an amount by looking up its currency code in a fixed table of signs, decimals and
 * separators. The number is first written plainly without its sign, then gets its decimal mark,
 * its grouping and finally the minus and the currency sign.
 */
#include "ui/framework/currency.h"

#include <cmath>

#include "engine/core/text.h"

namespace {

struct Currency {
  // The currency sign goes into before or after, including any space between it and the number.
  std::string_view code, before, after;
  int decimals = 2;
  std::string_view point = ".", group = ",";
};
constexpr Currency kCurrencies[] = {
    {"USD", "$", ""},
    {"EUR", "", " €", 2, ",", "."},
    {"GBP", "£", ""},
    {"CNY", "¥", ""},
    {"JPY", "¥", "", 0},
    {"KRW", "₩", "", 0},
    {"TWD", "NT$", ""},
    {"HKD", "HK$", ""},
    {"SGD", "S$", ""},
    {"MYR", "RM", ""},
    {"THB", "฿", ""},
    {"IDR", "Rp", "", 0, ",", "."},
    {"VND", "", " ₫", 0, ",", "."},
    {"PHP", "₱", ""},
    {"INR", "₹", ""},
    {"AUD", "A$", ""},
    {"CAD", "C$", ""},
    {"BRL", "R$ ", "", 2, ",", "."},
    {"MXN", "MX$", ""},
    {"RUB", "", " ₽", 2, ",", " "},
    {"TRY", "₺", "", 2, ",", "."},
    {"SAR", "SAR ", ""},
    {"AED", "AED ", ""},
    {"CHF", "CHF ", ""},
    {"PLN", "", " zł", 2, ",", " "},
    {"SEK", "", " kr", 2, ",", " "},
    {"NOK", "", " kr", 2, ",", " "},
    {"DKK", "", " kr.", 2, ",", "."},
    {"CZK", "", " Kč", 2, ",", " "},
    {"HUF", "", " Ft", 2, ",", " "},
    {"ILS", "₪", ""},
    {"ZAR", "R ", ""},
    {"NZD", "NZ$", ""},
};

}  // namespace

std::string Extension::FormatCurrency(double amount, std::string_view code) {
  for (const Currency& c : kCurrencies) {
    if (!engine::EqualNoCase(c.code, code)) continue;
    // The sign is left off because the grouping below counts positions from the first digit.
    std::string digits = engine::ToText(std::abs(amount), c.decimals);
    size_t whole = digits.find('.');
    if (whole == digits.npos)
      whole = digits.size();
    else
      digits.replace(whole, 1, c.point);
    // Works leftwards from the end of the whole part: 1234567.89 has whole = 7, so separators go
    // in at 4 and then 1, giving 1,234,567.89.
    for (size_t i = whole; i > 3;) digits.insert(i -= 3, c.group);
    // An amount that rounds to nothing, such as -0.001, gets no minus.
    const bool zero = digits.find_first_of("123456789") == digits.npos;
    return (amount < 0 && !zero ? "-" : "") + std::string(c.before) + digits + std::string(c.after);
  }
  return engine::ToText(amount, 2);
}
