#include "ui/screens/levels/enemy_cells.h"

#include "framework/table_enumerations.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/common/common_info.h"

REGISTER(EnemyBadges);
REGISTER(UILevelInfoPageMonsterItem);

namespace {

using Const::TableDefine::ActorType;

Row<DRGuideList> HandbookEntry(const DREnemy& enemy) {
  return Utils::Table::Load<DRGuideList>(enemy.GuideListId);
}

}  // namespace

void SetEnemyIcon(Image& icon, const DREnemy& enemy) {
  if (const auto entry = HandbookEntry(enemy)) SetPicture(icon, *entry, "EnemyIcon");
}

void SetEnemyDesc(const Ref<Label>& label, const DREnemy& enemy) {
  const auto entry = HandbookEntry(enemy);
  if (entry && !entry->Desc.empty()) SetText(label, entry->Desc.front());
}

void OpenEnemyInfo(Row<DREnemy> enemy, Ref<Object> beside) {
  Utils::UI::OpenUI("UICommonInfo", Utils::UIParameter::UICommonInfo{.item = beside, .enemy = enemy});
}

void EnemyBadges::Show(const DREnemy& enemy) {
  const auto category = ActorType(enemy.EnemyCategory);
  SetObjActive(NormalEnemy, category == ActorType::EnemyNormal);
  SetObjActive(EliteEnemy, category == ActorType::EnemyElite || category == ActorType::EnemyEliteEx);
  SetObjActive(BossEnemy, category == ActorType::EnemyBoss);
}

void UILevelInfoPageMonsterItem::Setup(Row<DREnemy> enemy) {
  enemy_ = enemy;
  badges->Show(*enemy);
  SetObjActive(BossBg, ActorType(enemy->EnemyCategory) != ActorType::EnemyNormal);
  SetText(monsterName, enemy->name);
  SetEnemyDesc(monsterDesc, *enemy);
  SetEnemyIcon(*monsterIcon, *enemy);
  monsterIcon->object().SetLocalScale(enemy->Size);
}

void UILevelInfoPageMonsterItem::OnClick() {
  const auto entry = HandbookEntry(*enemy_);
  if (entry && entry->Type == int32_t(Const::TableDefine::HandbookType::Monster))
    OpenEnemyInfo(enemy_, object());
}
