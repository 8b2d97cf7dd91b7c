#pragma once
// Another player's hero, rebuilt from the details that the guild's member list gives: level, worn equipment,
// accessories, chips and skin.
#include "data/heroes/base_model.h"
#include "engine/core/ordered_map.h"
#include "tables/saturate.h"
#include "util/table.h"

struct DRRole;
namespace proto::guild {
class GuildMemberDetailInfo;
}

class GuildHeroModel : public BaseModel {
 public:
  // All attributes stay 0 when the hero has no table row.
  explicit GuildHeroModel(const proto::guild::GuildMemberDetailInfo& memberInfo);

  Row<DRRole> RoleTable;
  IntList UnlockEquEffect, equipmentEffs, accessoryEffs, ChipEffs, SkinEffect;  // as in HeroModel

  int32_t Atk() const { return Saturate(RatedAtk()); }
  int32_t Hp() const { return Saturate(RatedHp()); }

 private:
  template <class Piece, class Records>
  IntList AddWornPieces(const Records& records, Origin origin);
};
