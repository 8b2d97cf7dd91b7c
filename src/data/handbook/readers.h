#pragma once
// Parse the JSON of login answers, pushes and storage objects into the handbook features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void HandbookInfo(const std::string& json);
void BondDatas(const std::string& json);

}  // namespace Readers
