// What a fight says has room on every display.
#include "battle/ui/hud_run.h"
#include "data/heroes/heroes.h"
#include "data/social/rolling_notices.h"
#include "engine/render/screen.h"
#include "engine/services/localization.h"
#include "engine/ui/layout.h"
#include "framework/enumerations/battle.h"
#include "framework/loading/dictionaries.h"
#include "game/finger.h"
#include "inventory.pb.h"
#include "languages.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/battle/result/reward_cells.h"
#include "util/scene_search.h"

namespace {

constexpr Vec2 kDisplays[] = {{750, 1334}, {750, 1667}, {1000, 1334}};

struct HudWords : testing::Test {
  HudRun run;

  static const Object& Part(const char* name) {
    return *Utils::FindChild(UIBattle::Instance()->object(), name);
  }
};

// A player who owns every hero at a high level sees all the cards that one leads to.
TEST_F(HudWords, EveryCardHasRoomForItsTextsAndForTheCardsItLeadsTo) {
  constexpr int kHighLevel = 60;
  Global<Heroes>().RoleInfo.Change([](proto::inventory::RoleList& roster) {
    for (const DRRole& row : Utils::Table::LoadAll<DRRole>()) {
      auto& role = (*roster.mutable_list())[std::to_string(row.Id)];
      role.set_role_id(std::to_string(row.Id));
      role.set_level(kHighLevel);
      role.set_active(true);
    }
  });
  run.Open();
  run.LevelUp();
  auto& cards = UIBattle::Instance()->LvUpPage->selectList;
  const float buttons = UIBattle::Instance()->LvUpPage->ADRefreshBtn->WorldRect().Max().y;
  for (const engine::Language language : TestedLanguages()) {
    App::State<engine::Localization>().SetCurrent(language);
    LoadDictionaries();
    size_t place = 0;
    for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>()) {
      if (card.roleid == 0) continue;
      cards[place]->SetData(card.Id, {});
      if (++place < cards.size()) continue;
      place = 0;
      run.Frame();
      EXPECT_THAT(Blemishes(), testing::IsEmpty()) << "up to card " << card.Id;
      for (const auto& shown : cards)
        for (const auto& line : shown->SkillTempPatent->children())
          EXPECT_GT(line->WorldRect().Min().y, buttons) << shown->NameLabel->text;
    }
  }
}

// A new kind of enemy often arrives with the large wave that is announced.
TEST_F(HudWords, NoNoticeOfTheFieldCoversAnother) {
  constexpr int32_t kGoldMine = 2101;
  run.StartUnasked(kGoldMine, {.waves = false, .screen = true});
  run.PickAll();
  TheBattle().OnNewEnemy.Raise(Utils::Table::Load<DREnemy>(kFlyer));
  TheBattle().OnAlertsEvent.Raise(Const::TableDefine::EventAlerts::LargeWaves);
  TheBattle().OnWeaponLevUpEvent.Raise(Utils::Table::Load<DRWeapon>(10600), 2, true);
  run.Play(1);
  for (const Vec2 display : kDisplays) {
    App::State<engine::Screen>().Resize(int(display.x), int(display.y));
    run.Play(0.05);
    float above = display.y;
    for (const char* name : {"NewEnemy", "GoldMine", "LargeWaveObject", "WeaponUp"}) {
      const Object& notice = Part(name);
      EXPECT_TRUE(notice.ActiveInTree()) << name;
      EXPECT_LT(notice.WorldRect().Max().y, above) << name << " on " << display.ToText();
      above = notice.WorldRect().Min().y;
    }
  }
}

// At the top it would hide the wave and the boss's name.
TEST_F(HudWords, AnOperatorsNoticeRollsBelowTheWall) {
  run.Open();
  Global<RollingNotices>().UpdateRollingNotice(
      R"({"lanaugeNotice":{"English":{"rollCount":1,"content":"Repairs at midnight"}}})");
  ASSERT_TRUE(run.Opens("UIRollingAnnouncement"));
  run.Play(0.5);
  const Object& notice =
      *Utils::FindChild(Utils::UI::FindUI("UIRollingAnnouncement")->object(), "rollingNotice");
  EXPECT_FLOAT_EQ(notice.WorldRect().Min().y, -App::State<engine::Screen>().Canvas().y / 2);
}

TEST_F(HudWords, AResultStaysWholeWhenAPhoneIsFolded) {
  constexpr Vec2 kTall{750, 1667}, kWide{1000, 1334};
  const auto show = [&](Vec2 display) {
    App::State<engine::Screen>().Resize(int(display.x), int(display.y));
    run.Play(0.1);
  };
  show(kTall);
  run.Open({.level = 3, .heroes = {kFireBird, kIceDragon, kThunderStrike, 501004, 501005}, .waves = false});
  TheBattle().PassLevel();
  ASSERT_TRUE(run.Opens("UILevelVictory"));
  run.Play(3);
  show(kWide);
  const Object& column = *Utils::FindChild(Utils::UI::FindUI("UILevelVictory")->object(), "Column");
  EXPECT_LE(column.WorldRect().size.y, kWide.y);
}

TEST_F(HudWords, ManyRewardsAreNoHigherThanTwoRows) {
  run.Open({.waves = false});
  TheBattle().PassLevel();
  ASSERT_TRUE(run.Opens("UILevelVictory"));
  run.Play(3);
  RewardCells& cells = *Utils::UI::FindUI("UILevelVictory")->object().FindBelow<RewardCells>();
  const auto height = [&](int32_t count) {
    IntMap rewards;
    for (const DRItem& item : Utils::Table::LoadAll<DRItem>().first(size_t(count))) rewards.Set(item.Id, 1);
    cells.ShowRewards(rewards);
    engine::LayOutNow(cells.object());
    EXPECT_EQ(std::ssize(cells.root->children()), count);
    return cells.root->Size().y;
  };
  const float two_rows = height(12);
  for (const int32_t count : {13, 17, 24}) EXPECT_LE(height(count), two_rows) << count;
}

}  // namespace
