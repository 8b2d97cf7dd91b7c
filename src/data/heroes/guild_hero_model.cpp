/*
 * Fills a BaseModel once, in the constructor, from a guild member's record. Base stats come from
 * the hero's table row and level, and each kind of worn piece is summed under its own origin. The
 * effect ids are kept as well, including those that SetPieces leaves to the battle.
 */
#include "data/heroes/guild_hero_model.h"

#include "data/equipment/piece_models.h"
#include "data/heroes/hero_values.h"
#include "engine/core/text.h"
#include "framework/base.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "guild.pb.h"
#include "protocol/messages.h"
#include "tables/hero_tables.h"

using Const::GetTableFloatConst;
using Const::TableDefine::ConstType;
using Utils::Table::Load;

// Returns the effects of the worn pieces.
template <class Piece, class Records>
IntList GuildHeroModel::AddWornPieces(const Records& records, Origin origin) {
  PieceTotals totals;
  // Each record has its own Guard, so that one that fails doesn't cost the member the other
  // pieces.
  for (const auto& [slot, record] : InOrder(records))
    Guard("piece of a guild member", [&] {
      const Piece piece(record);
      if (piece.IsEquip()) totals.Add(piece);
    });
  // Called once with the sum of all pieces, as SetPieces overwrites the origin instead of adding
  // to it.
  SetPieces(origin, totals);
  return totals.effects;
}

GuildHeroModel::GuildHeroModel(const proto::guild::GuildMemberDetailInfo& memberInfo)
    : RoleTable(Load<DRRole>(engine::ParseOr0(memberInfo.role_id()))) {
  // Everything below reads the row, so without it the model keeps its zeros and empty effect
  // lists.
  if (!RoleTable) return;
  const LevelStats stats = Utils::Game::GetActorLevelData(*RoleTable, memberInfo.role_level());
  SetAtkAndHp(Origin::Base, float(stats.atk), float(stats.hp));
  SetData(ActorAttribute::ApReduce, Origin::Base, GetTableFloatConst(ConstType::HeroDef));
  SetData(ActorAttribute::EntityMoveSpeed, Origin::Base, GetTableFloatConst(ConstType::HeroSpeed));
  UnlockEquEffect = UnlockedAt(RoleTable->StudyId, memberInfo.role_level());

  equipmentEffs = AddWornPieces<EquipModel>(memberInfo.equips(), Origin::Equip);
  accessoryEffs = AddWornPieces<AccessoryModel>(memberInfo.accessory(), Origin::Accssory);
  ChipEffs = AddWornPieces<ChipModel>(memberInfo.chips(), Origin::Chip);

  const auto skin = Load<DRRoleSkin>(memberInfo.role_skin());
  if (!skin || skin->SkinAttribute <= 0) return;
  SkinEffect = {skin->SkinAttribute};
  // The skin's attribute is the id of an equipment effect, so it takes the same path as a piece
  // with that single effect.
  SetPieces(Origin::Skin, {.effects = SkinEffect});
}
