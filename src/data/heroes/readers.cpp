/*
 * Hands the JSON of login answers and pushes on to Heroes, which parses it.
 */
#include "data/heroes/readers.h"

#include "data/heroes/heroes.h"

void Readers::RoleInfo(const std::string& json) { Global<Heroes>().TakeLoginAnswer(json); }
void Readers::RoleUpdate(const std::string& json) { Global<Heroes>().UpdateRoleInfo(json); }
