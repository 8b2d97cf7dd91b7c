#include "ui/screens/challenges/ruins_map_item.h"

#include "data/challenges/ruins.h"
#include "data/levels/level_preview.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/challenges/ruins_screens.h"
#include "ui/screens/levels/enemy_cells.h"
#include "ui/screens/main/level_info_page.h"
#include "user.pb.h"
#include "util/debugger.h"

REGISTER(UIRuinsMapItem);

using Type = proto::user::RuinsCellType;
using Utils::UI::Visit;

void UIRuinsMapItem::SetView(int32_t PosId) {
  cellPosId = PosId;
  cell_ = Global<Ruins>().FindByPos(PosId);
  if (!cell_) LogError("GenMap 后端没有地块 id:" + std::to_string(PosId));
  SetObjActive(canMove, false);
}

void UIRuinsMapItem::SetState(GridState state) {
  SetObjActive(mask, state >= GridState::CurSelectNext);
  const Type type = cell_ ? cell_->type() : Type::BirthPoint;
  const bool seenFromAfar = type == Type::Supply || type == Type::FightBoss;
  const bool shown = cell_ && state != GridState::Pass && (state != GridState::Lock || seenFromAfar);
  for (size_t kind = 0; kind < ItemEvents.size(); ++kind)
    SetObjActive(ItemEvents[kind], shown && kind == size_t(type));
  if (shown && (type == Type::Fight || type == Type::FightBoss)) CreateEnemyIcon();
}

void UIRuinsMapItem::CreateEnemyIcon() {
  const auto level = Utils::Table::Load<DRLevel>(cell_->fightcelldata().levelid());
  const auto enemies = Utils::Game::GetLevelPreviewEnemys(*level);
  if (enemies.empty()) return;
  SetEnemyIcon(*monsterIcon, *enemies.front());
  SetEnemyIcon(*bossIcon, *enemies.front());
}

void UIRuinsMapItem::OnClickCell() {
  if (!cell_) return;
  const bool enterable = canMove->Active();
  if (!enterable && cell_->type() != Type::FightBoss)
    return Utils::Debugger::Log(isCanClickForShop ? "n move" : "n shop");
  switch (cell_->type()) {
    case Type::Event:
      Visit("UIExploreEvent", DataUIExploreEvent{cellPosId});
      break;
    case Type::Supply: {
      const auto& choices = cell_->supplycelldata().evtids();
      Visit("UIExploreSupply", DataUIExploreSupply{cellPosId, IntList(choices.begin(), choices.end())});
      break;
    }
    case Type::Shop:
      Visit("UIExploreShop", DataUIExploreShop{cellPosId});
      break;
    case Type::Fight:
    case Type::FightBoss:
      Visit("UILevelInfoPage", DataUILevelInfoPage{cellPosId, enterable});
      break;
    default:
      break;
  }
}
