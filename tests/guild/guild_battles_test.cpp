#include "battle/battle_run.h"
#include "battle/modes/guild_fight.h"
#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "tables/guild_tables.h"
#include "ui/screens/guild/scene_guild.h"

namespace {

void Join(BattleRun& run) {
  engine::Finish(Global<Guild>().RpcGuildApplyJoin("100101"), 0.1);
  engine::Finish(Global<Guild>().RpcGuildInfo(), 0.1);
  run.Play(1);
}

TEST(GuildScenes, TheHallFillsWithMembersAndStatues) {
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
