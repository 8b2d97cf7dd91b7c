#include "data/heroes/readers.h"

#include "data/core/into.h"
#include "data/heroes/heroes.h"
#include "inventory.pb.h"

void Readers::RoleInfo(const std::string& json) { Into<&Heroes::RoleInfo>(json); }
