#pragma once
// Parse the JSON of login answers, pushes and storage objects into the shop features. The tables in app/hub/
// call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void ShopAnswer(const std::string& json);
void VacuityShopInfoAnswer(const std::string& json);
void CrystalShopInfoAnswer(const std::string& json);
void ShopInfo(const std::string& json);

}  // namespace Readers
