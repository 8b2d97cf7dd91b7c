#include "battle/battle_run.h"
#include "battle/modes/guild_fight.h"
#include "battle/units/hero.h"
#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_square.h"
#include "data/main/return_page.h"
#include "engine/ui/button.h"
#include "tables/guild_tables.h"
#include "ui/screens/guild/scene_guild.h"

namespace {

void Join(BattleRun& run) {
  engine::Finish(Global<Guild>().RpcGuildApplyJoin("100101"), 0.1);
  engine::Finish(Global<Guild>().RpcGuildInfo(), 0.1);
  run.Play(1);
}

TEST(GuildScenes, TheHallFillsAMemberGetsAFlowerAndTheBackKeyLeaves) {
  BattleRun run;
  Join(run);
  Spawn(ClientEntry::FrameworkLoader()->LoadSceneComplete(std::string(Const::Path::ArtScene::SceneGuild),
                                                          std::string(Const::Path::LogicScene::SceneGuild)));
  run.Play(3);
  Utils::UI::OpenUI("UIGuildScene");
  run.Play(12);
  ASSERT_TRUE(SceneGuild::Instance());
  EXPECT_EQ(SceneGuild::Instance()->object().AllBelow<GuildLogicRoot>(false).size(), 12u);
  run.Picture("hall");

  SceneGuild& hall = *SceneGuild::Instance();
  for (auto* member : hall.object().AllBelow<GuildLogicRoot>(false))
    if (member->aimove) hall.controlHero->SetPosition(member->object().Position());
  hall.BoxObj->SetActive(false);  // its award would cover the button
  run.Play(0.3);
  engine::Press("OnClickSendingFlowers");
  run.Play(1);
  EXPECT_EQ(Global<GuildSquare>().TotalFlowerNum(), 1);
  Utils::UI::DeleteUI("UIAward");
  run.Play(3);
  App::State<engine::BackKeys>().Press();
  EXPECT_EQ(Utils::Game::ReturnPage(), BattleReturnPage::Guild);
}

TEST(GuildScenes, TheBossTakesDamageUntilTheCountdownEnds) {
  BattleRun run;
  Join(run);
  auto& raid = Global<GuildRaid>();
  ASSERT_TRUE(engine::Finish(raid.RpcGuildBossStart(), 0.1));
  *raid.CurEnterGuildLevel_new = raid.Boss();
  run.StartUnasked(raid.Boss()->LevelID);
  run.Until([] { return TheBattle().GameOver; }, 125);
  EXPECT_TRUE(TheBattle().GameOver);
  EXPECT_GT(InBattle<GuildFight>().TotalGuildBossDmg, 0);
}

}  // namespace
