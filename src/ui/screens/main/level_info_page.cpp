#include "ui/screens/main/level_info_page.h"

#include "battle/result/battle_estimates.h"
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "platform/analytics.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/ruins_mode_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/heroes/hero_cell.h"
#include "ui/screens/levels/enemy_cells.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"

using ControllerUILevelInfoPage = CopyController<DataUILevelInfoPage, DataUILevelInfoPage>;

class UILevelInfoPage : public UIDisplay<DataUILevelInfoPage> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickEnterRuins();

  Ref<Label> title;
  Prefab monsterTemplage, EnemyDescTemp, heroItem;
  Ref<Object> monsterRoot, EnemyDescTempParent, heroItemRoot;
  Ref<RewardRow> rewardrRoot;
  Ref<Object> RuinsHides, RuinsShow;
  DESCRIBE(title, monsterTemplage, EnemyDescTemp, heroItem, monsterRoot, EnemyDescTempParent, heroItemRoot,
           rewardrRoot, RuinsHides, RuinsShow)
  ACTIONS(OnClickEnterRuins)

 private:
  void ShowEnemies(const DRLevel& level);
  void ShowHeroes(const DRLevel& level);
  void SelectRole(int32_t id);
};
SCREEN(UILevelInfoPage);

namespace {

using Utils::Table::Load;

}  // namespace

void UILevelInfoPage::OnRefreshView(const std::any&) {
  const int32_t position = DisplayData->ruins_cellPosId;  // 0: none
  const auto cell = position == 0 ? nullptr : Global<Ruins>().FindByPos(position);
  if (position != 0 && (!cell || !cell->has_fightcelldata())) return CloseSelf();  // of another season
  auto& ruinsRow = *Global<Ruins>().CurRuinsTable;
  if (cell) ruinsRow = Load<DRExploreLevel>(cell->id());
  const auto level = Load<DRLevel>(cell ? cell->fightcelldata().levelid() : Global<Levels>().Levelid());

  SetText(title, level->Name);
  ShowEnemies(*level);
  SetObjActive(RuinsShow, cell && DisplayData->ruinsIsShowEnterButton);
  SetObjActive(RuinsHides, !cell);
  if (!cell) ShowHeroes(*level);
  rewardrRoot->Show(cell ? IntMap{{ruins::ScoreId, ruinsRow->BonusPoints}} : level->RewardReview);
}

void UILevelInfoPage::ShowEnemies(const DRLevel& level) {
  FillFrom<UILevelInfoPageMonsterItem>(*monsterRoot, monsterTemplage,
                                       Utils::Game::GetLevelPreviewEnemys(level),
                                       [](auto& item, auto* enemy) { item.Setup(Load<DREnemy>(enemy->Id)); });
  FillFrom<Label>(*EnemyDescTempParent, EnemyDescTemp, Utils::Game::GetLevelEnemyDescData(level),
                  [](Label& line, auto& raise) { SetText(line, raise.first, raise.second); });
}

void UILevelInfoPage::ShowHeroes(const DRLevel& level) {
  FillFrom<AllRolePrefabItem>(*heroItemRoot, heroItem, level.RecommendHero, [this](auto& cell, int32_t id) {
    cell.UpdateViewsForNormal(
        {.table = Load<DRRole>(id), .SelectRole = {this, [this, id](int32_t) { SelectRole(id); }}});
  });
}

void UILevelInfoPage::SelectRole(int32_t id) {
  const bool has_page = Global<Functions>().FuncUnLock(Functions::Function::Role);
  if (!has_page || !Global<Heroes>().IsUnlockRole(id))
    return Utils::UI::Visit("UICheckRole", Utils::UIParameter::UICheckRole{.roleTable = Load<DRRole>(id)});
  Global<MainScreen>().ShowHero(id);
  CloseSelf();
}

void UILevelInfoPage::OnClickEnterRuins() {
  const auto cell = Global<Ruins>().FindByPos(DisplayData->ruins_cellPosId);
  const int32_t level = cell->fightcelldata().levelid();
  *Global<Ruins>().CurRuinsTable = Load<DRExploreLevel>(cell->id());
  *Global<Ruins>().CurRuinsDataId = cell->fightcelldata().exploredataid();
  ChannelLogic::SendShuShuEvent("ruins_battle",
                                {{"lv", std::to_string(level)}, {"ex_lv", std::to_string(cell->id())}});
  Spawn(Utils::Game::RequestEnterFight(level));
}
