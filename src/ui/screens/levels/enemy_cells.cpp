/*
 * Fills the widgets that present an enemy from its table row. A cell's Setup keeps the row, passes
 * it on to the badges and scales the picture by the row's size. A later click reads the kept row,
 * so Setup has to run before the cell can be clicked.
 */
#include "ui/screens/levels/enemy_cells.h"

#include "framework/enumerations/battle.h"
#include "framework/enumerations/items.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/common/common_info.h"

REGISTER(EnemyBadges);
REGISTER(UILevelInfoPageMonsterItem);

using Const::TableDefine::ActorType;

void SetEnemyIcon(Image& icon, const DREnemy& enemy) { SetPicture(icon, enemy, "Icon"); }

void OpenEnemyInfo(Row<DREnemy> enemy, Ref<Object> beside) {
  Utils::UI::OpenUI("UICommonInfo", Utils::UIParameter::UICommonInfo{.item = beside, .enemy = enemy});
}

void EnemyBadges::Show(const DREnemy& enemy) {
  const auto category = ActorType(enemy.EnemyCategory);
  SetObjActive(NormalEnemy, category == ActorType::EnemyNormal);
  // Two categories share the elite badge; a category that matches none of the four tested here
  // leaves the three badges hidden.
  SetObjActive(EliteEnemy, category == ActorType::EnemyElite || category == ActorType::EnemyEliteEx);
  SetObjActive(BossEnemy, category == ActorType::EnemyBoss);
}

void UILevelInfoPageMonsterItem::Setup(Row<DREnemy> enemy) {
  enemy_ = enemy;
  badges->Show(*enemy);
  SetObjActive(BossBg, ActorType(enemy->EnemyCategory) != ActorType::EnemyNormal);
  SetText(monsterName, enemy->name);
  SetText(monsterDesc, enemy->desc);
  SetEnemyIcon(*monsterIcon, *enemy);
  monsterIcon->object().SetLocalScale(enemy->Size);
}

void UILevelInfoPageMonsterItem::OnClick() {
  const auto entry = Utils::Table::Load<DRGuideList>(enemy_->GuideListId);
  // A click does nothing for an enemy without a handbook entry, or with an entry of another type.
  if (entry && entry->Type == int32_t(Const::TableDefine::HandbookType::Monster))
    OpenEnemyInfo(enemy_, object());
}
