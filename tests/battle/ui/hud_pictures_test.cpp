// SHOTS=/tmp/shots ./check '*HudPictures*' saves the battle's screens on a tablet, a phone and a tall phone,
// in English and Chinese or in the LANGUAGES that it names. Without SHOTS it still opens all of them, and
// fails on an error or a missing text.
#include "battle/drops/turntables.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/popup_parameters.h"
#include "battle/ui/hud_run.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "engine/render/screen.h"
#include "engine/services/localization.h"
#include "framework/constants.h"
#include "framework/loading/dictionaries.h"
#include "languages.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/weapon_tables.h"

namespace {

using Const::TableDefine::MarqueeType;
using engine::Language;

struct Shape {
  const char* name;
  int width, height;
};
constexpr Shape kShapes[] = {{"3x4", 900, 1200}, {"9x20", 750, 1667}, {"9x16", 750, 1334}};

struct HudPictures : testing::TestWithParam<Language> {
  HudRun run;

  HudPictures() {
    App::State<engine::Localization>().SetCurrent(GetParam());
    LoadDictionaries();
  }

  void Look(const std::string& name) {
    for (const Label* label : App::State<engine::Scene>().All<Label>())
      EXPECT_THAT(label->text, testing::Not(testing::HasSubstr("<NoKey>"))) << name;
    for (const auto& [shape, width, height] : kShapes) {
      App::State<engine::Screen>().Resize(width, height);
      run.Play(0.05);
      run.Picture(name + "_" + engine::NameOf(GetParam()) + "_" + shape);
    }
  }

  static void Place(int32_t id, Vec2 at) {
    const auto type = ActorType(Utils::Table::Load<DREnemy>(id)->EnemyCategory);
    TheBattle().enemiesSpawn->SpawnEnemy(
        {.type = type, .ID = id, .queueModel = QueueMode::Vertical, .QueuePosition = at});
  }

  void Crowd() {
    for (int i = 0; i < 60; ++i) Place(kGrunt + i % 5, {float(i * 7 % 13) / 2 - 3, 6 + float(i % 11) * 0.6f});
    run.Play(3);
  }
};
INSTANTIATE_TEST_SUITE_P(, HudPictures, testing::ValuesIn(TestedLanguages()));

TEST_P(HudPictures, OfABattleThatIsWon) {
  run.Start({.level = 3, .heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false, .screen = true});
  run.Play(1);
  Look("preview");
  run.Tap("OnClickClose");
  InBattle<BattleCheats>().GM_God = true;
  Crowd();
  TheBattle().OnAlertsEvent.Raise(Const::TableDefine::EventAlerts::Boss);
  InBattle<BattleTips>().ShowCustomTips("EquipEff_Attack_1");
  Place(2001, {0, 9});
  run.Play(1.5);
  Look("hud");

  run.Take(10610);
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({10905, 10608, 12900});
  HudRun::Allow(Const::TableDefine::PrivilegeType::GetAllSkill, 2);
  run.LevelUp();
  Look("cards");
  run.Tap("OnClickSelect");
  run.Tap("OnClickCard");
  Look("taken_cards");
  run.Tap("OnClickBackGround");

  constexpr int32_t kWhetstone = 8301, kHourglass = 8302;
  for (const int32_t passive : {kWhetstone, kHourglass})
    TheBattle().controlHero->weaponControl->SetEquipWeapon(passive, 4);
  run.Play(0.5);
  run.Tap("OnClickPausePage");
  Look("pause");
  run.Tap("OnClickDmgRank");
  Look("meter");
  run.Tap("CloseSelf");
  run.Tap("OnClickEnemy");
  Look("pause_enemies");
  run.Tap("OnClickContinue");

  TheBattle().PassLevel();
  ASSERT_TRUE(run.Opens("UILevelVictory"));
  run.Play(2.5);
  Look("victory");
}

TEST_P(HudPictures, OfABattleThatIsLost) {
  run.Start(
      {.level = 3, .heroes = {kFireBird, kIceDragon}, .terms = {111, 113}, .waves = false, .screen = true});
  run.Play(1.5);
  Look("rules");
  run.Tap("OnClickClose");
  Crowd();
  InBattle<BattleTips>().AddSuperWeaponTips(Utils::Table::Load<DRWeapon>(12900));
  InBattle<BattleTips>().AddSupportWeaponTips(Utils::Table::Load<DRWeapon>(12900), true, 12900, {});
  TheBattle().OnWeaponLevUpEvent.Raise(Utils::Table::Load<DRWeapon>(8301), 2, true);
  run.Play(1.2);
  Look("new_hero");
  run.Play(3);
  Look("support");
  run.Tap("OnClickGetWeapon");

  Utils::UI::OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{MarqueeType::Gold});
  run.Play(0.5);
  run.Tap("OnClickRates");
  Look("turntable_rates");
  run.Tap("Hide");
  Look("turntable");
  run.Tap("OnClickGoBtn", 10);
  Look("turntable_result");
  run.Tap("OnClickClose");
  Utils::UI::OpenUI("UIIntensifierDraw",
                    Utils::UIParameter::UIIntensifierDraw{IntList(7, Const::MarqueeGold)});
  run.Play(1);
  run.Tap("OnClickStop");
  Look("intensifier");
  run.Tap("OnClickGet", 1.2);

  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  Look("revive");
  run.Tap("OnClickClose");
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(2.5);
  Look("defeat");
}

}  // namespace
