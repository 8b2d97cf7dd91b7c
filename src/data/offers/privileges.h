#pragma once
// What month cards and the like add for the player.
#include "data/core/global.h"
#include "framework/table_enumerations.h"

class Privileges : public Feature {
 public:
  // All that adds to it, 0 when nothing does.
  float GetPrivilege(Const::TableDefine::PrivilegeType type) const {
    return normalPrivilege->Get(int32_t(type)) + specialPrivilege->Get(int32_t(type));
  }
  bool NoAD() const { return GetPrivilege(Const::TableDefine::PrivilegeType::NoAds) > 0; }

  PerLogin<IntFloatMap> normalPrivilege, specialPrivilege;  // by PrivilegeType
};
