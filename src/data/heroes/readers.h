#pragma once
// Parse the JSON of login answers, pushes and storage objects into the heroes features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void RoleInfo(const std::string& json);
void RoleUpdate(const std::string& json);

}  // namespace Readers
