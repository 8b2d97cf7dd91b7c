#include "ui/screens/main/battle_page.h"

#include "data/levels/levels.h"
#include "framework/loading/table_pictures.h"
#include "tables/level_tables.h"
#include "ui/framework/text_extend.h"
#include "ui/screens/common/tips.h"
#include "user.pb.h"
#include "util/scene_objects.h"
#include "util/table.h"

REGISTER(BattlePage);

void BattlePage::ShowPage() {
  BaseMainPage::ShowPage();
  const auto& levels = Global<Levels>();
  const auto level = Utils::Table::Load<DRLevel>(levels.Levelid());
  if (!level) return;
  TextExtend::SetText(levelname, level->Name);
  TextExtend::SetText(levelNumber, "MissionId", level->Id);
  TextExtend::SetTextEx(CostEnergyText, std::to_string(level->CostEnergy));
  TextExtend::SetText(RecordLabel, "Mission_Clear");
  Utils::SetObjActive(RecordLabel, level->Id < levels.LevelInfo->level_now());
  if (levelIcon) SetPicture(*levelIcon, *level, "Icon");
}
// Battles are not built yet.
void BattlePage::OnClickBattle() { Utils::UI::OpenUITips("Tips_NotOpen", true); }
