// The ruins through their screens and battles, against the embedded server.
#include "data/challenges/ruins.h"

#include "app/days_run.h"
#include "app/player_steps.h"
#include "battle/allies/ally_weapon_controler.h"
#include "battle/allies/war_machine.h"
#include "battle/choices/card_draw.h"
#include "battle/drops/pickups.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/fight_save.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "data/challenges/ruins_rules.h"
#include "data/core/server_connection.h"
#include "data/machines/war_machines.h"
#include "data/player/red_dots.h"
#include "data/talents/talents.h"
#include "engine/ui/scroll.h"
#include "framework/skill_ids.h"
#include "game/finger.h"
#include "game/game_screens.h"
#include "localserver/calls/challenges/ruins_floor.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/ruins_mode_tables.h"
#include "ui/screens/challenges/ruins_capsule.h"
#include "ui/screens/challenges/ruins_map_item.h"
#include "ui/screens/challenges/ruins_screens.h"
#include "util/text.h"
#include "util/time_help.h"

namespace {

using namespace proto::user;
using testing::Contains;
using Utils::UI::FindUI;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;

constexpr int32_t kMight = 101, kFireElixir = 120012;

const RuinsInfo& Info() { return *Global<Ruins>().ruinsInfo; }
int32_t Position() { return Info().season().mapinfo().currgridnumb(); }
ruins::BagCount Bag() { return ruins::GetBagCurNums(Info().season().baginfo()); }

struct RuinsPlay : testing::Test {
  DataFolder device;
  std::optional<HudRun> run;

  RuinsPlay() { Restart(); }
  void Restart() {
    run.emplace(device.path);
    Global<RedDotManage>().InitRedDotDict();
  }
  void Open(const char* screen, std::any parameter = {}) {
    OpenUI(screen, std::move(parameter));
    run->Play(0.7);
  }
  void Close(const char* screen) {
    Utils::UI::DeleteUI(screen);
    run->Play(0.3);
  }
  void Change(const std::function<void(RuinsInfo&)>& how) {
    run->Change([&](auto& call) { how(call.player.template Change<RuinsInfo>()); });
    engine::Finish(Global<Ruins>().RpcRuinsInfo(), 0.1);
  }
  bool Toast(const std::string& text) { return run->Shows("UITips", text); }

  // The cells that the map marks as reachable, by position.
  static std::map<int32_t, UIRuinsMapItem*> Marked() {
    std::map<int32_t, UIRuinsMapItem*> marked;
    for (auto* cell : FindUI("UIRuinsMap")->object().AllBelow<UIRuinsMapItem>(false))
      if (cell->canMove->Active()) marked[std::stoi(cell->object().parent()->name.substr(9))] = cell;
    return marked;
  }
  void EnterBattle(int32_t grid) {
    const auto cell = Global<Ruins>().FindByPos(grid);
    *Global<Ruins>().CurRuinsTable = Utils::Table::Load<DRExploreLevel>(cell->id());
    *Global<Ruins>().CurRuinsDataId = cell->fightcelldata().exploredataid();
    run->Open({.level = cell->fightcelldata().levelid(), .waves = false});
  }
  void BeginBattle(int32_t grid) {
    EnterBattle(grid);
    run->PickAll();
    run->Play(1);
  }
  void EndBattle(bool win) {
    win ? TheBattle().PassLevel() : TheBattle().PassFail();
    ASSERT_TRUE(run->Opens(win ? "UILevelVictory" : "UILevelFail", 8));
    run->Play(2);
    run->Picture("ruins_result");
    run->Leave();
    Open("UIRuinsMap");
  }
  // Taps the capsules on offer until one is accepted.
  void PickAny() {
    const auto texts = run->Texts("UIExploreCapsule");
    for (size_t place = 0; run->Texts("UIExploreCapsule") == texts; ++place) TapCapsule(place);
  }
  void TapCapsule(size_t place) {
    engine::Press(
        FindUI("UIExploreCapsule")->object().AllBelow<ExploreCommonCapsule>(false).at(place)->object());
    run->Play(0.7);
  }
  // Does what the pop-up of a cell asks for.
  void Visit(int32_t grid) {
    engine::Press(Marked().at(grid)->object());
    run->Play(0.7);
    const RuinsCellType type = Global<Ruins>().FindByPos(grid)->type();
    run->Picture("ruins_cell_" + RuinsCellType_Name(type));
    if (type == RuinsCellType::Event) run->Tap("OnClickSelect");
    if (type == Supply) run->Tap("OnClickBtn");
    if (type == Shop) run->Tap("OnClickOver");
    while (IsOpen("UIExploreCapsule")) PickAny();
    while (IsOpen("UIExploreCapsuleObtain")) run->Tap("OnClickCapsule");
    Close("UIAward");
    if (type != Fight && type != FightBoss) return;
    ASSERT_TRUE(IsOpen("UILevelInfoPage"));
    run->StartBy([] { engine::Press("OnClickEnterRuins"); }, {.waves = false, .screen = true});
    run->Play(0.2);
    if (IsOpen("UIBuffInfo")) run->Tap("OnClickCloseBtn", 1);  // the rule of the deep floor
    run->PickAll();
    EndBattle(true);
  }
};

TEST_F(RuinsPlay, TheEnemiesAreAsStrongAsThePlayerWhoSetsOut) {
  const auto strength_at = [&](int32_t level_now) {
    SetLevelNow(*run, level_now);
    Await(Global<Ruins>().RpcRuinsInfo());
    return Utils::Table::Load<DRExploreLevel>(Global<Ruins>().FindByPos(ruins::kLastCell)->id())->LevelId;
  };
  EXPECT_EQ(strength_at(1), 0);
  const int32_t regular = strength_at(16), veteran = strength_at(30);
  EXPECT_GT(regular, 0);
  EXPECT_GT(veteran, regular);
  Change([](RuinsInfo& info) { info.mutable_season()->mutable_mapinfo()->set_currgridnumb(2); });
  EXPECT_EQ(strength_at(32), veteran) << "he comes back stronger to where he was beaten";
}

TEST_F(RuinsPlay, AnEventComesAgainOnlyOnceTheFloorHasAllOthers) {
  const size_t kinds = Utils::Table::Group(&DRExploreEvent::Type, RuinsCellType::Event).size();
  run->Change([&](auto& call) {
    for (int i = 0; i < 20; ++i) {
      const auto floor = localserver::BuildRuinsFloor(call, 1, {});
      std::map<int32_t, int> times;
      for (const auto& [grid, cell] : floor.cellmap())
        if (cell.has_eventcelldata()) ++times[cell.eventcelldata().eventtypeid()];
      const bool repeats = std::ranges::any_of(times, [](const auto& event) { return event.second > 1; });
      EXPECT_TRUE(!repeats || times.size() == kinds);
    }
  });
}

TEST_F(RuinsPlay, TheMapStaysAsItWasLeftUntilTheHeroHasMoved) {
  const auto scroll = [] { return FindUI("UIRuinsMap")->object().FindBelow<engine::ScrollArea>(); };
  const auto reopen = [&] {
    Close("UIRuinsMap");
    Open("UIRuinsMap");
    return scroll()->Place().y;
  };
  Open("UIRuinsMap");
  scroll()->SetPlace({0, 1});
  EXPECT_FLOAT_EQ(reopen(), 1);
  Change([](RuinsInfo& info) { info.mutable_season()->set_currstage(2); });  // the answer was lost
  Global<ServerConnection>().Renewed.Raise();
  run->Play(1);
  EXPECT_LT(scroll()->Place().y, 0.1f);
  scroll()->SetPlace({0, 1});
  Close("UIRuinsMap");
  Change([](RuinsInfo& info) { info.mutable_season()->set_currstage(1); });  // another season
  EXPECT_LT(reopen(), 0.1f);
}

TEST_F(RuinsPlay, TwoFingersOpenOneCell) {
  Change([](RuinsInfo& info) {
    auto& cells = *info.mutable_season()->mutable_mapinfo()->mutable_cellmap();
    cells[2] = cells[12];  // supplies
    cells[3] = cells[17];  // a shop
  });
  Open("UIRuinsMap");
  for (const auto& [grid, cell] : Marked()) engine::Press(cell->object());
  run->Play(1);
  EXPECT_NE(IsOpen("UIExploreSupply"), IsOpen("UIExploreShop"));
}

TEST_F(RuinsPlay, AWholeRunIsWalkedWithARestartInTheMiddle) {
  Open("UIRuinsMap");
  run->Picture("ruins_map_start");
  std::set<RuinsCellType> visited;
  for (int32_t storey : {1, 2, 4}) {
    ASSERT_EQ(Info().season().currstage(), storey);
    while (Position() != ruins::kLastCell) {
      IntList marked;
      for (const auto& [grid, cell] : Marked()) marked.push_back(grid);
      ASSERT_EQ(marked, localserver::NextRuinsCells(Info().season().mapinfo()));
      const int32_t grid = marked[size_t(Position()) % marked.size()];
      visited.insert(Global<Ruins>().FindByPos(grid)->type());
      const auto& view = FindUI("UIRuinsMap")->object().FindBelow<engine::ScrollArea>()->object();
      EXPECT_TRUE(view.WorldRect().Has(Marked().at(grid)->object().Position())) << grid;
      Visit(grid);
      ASSERT_EQ(Position(), grid);
    }
    run->Picture("ruins_map_end" + std::to_string(storey));
    if (storey == 1) {
      const std::string before = ToJson(Info().season().clientdata());
      Restart();
      Open("UIRuinsMap");
      EXPECT_EQ(ToJson(Info().season().clientdata()), before);
      Change([](RuinsInfo& info) { info.mutable_season()->mutable_clientdata()->set_hp(1); });
      run->Tap("OnEnterNextNormal");
      const Ruins::Blood wall = Global<Ruins>().RuinsGetBlood();
      EXPECT_EQ(wall.hp, wall.hpMax / 2);
    } else if (storey == 2) {
      run->Tap("OnEnterNextHigh");
      run->Tap("OnClickOk");
    }
  }
  EXPECT_EQ(visited.size(), 5u);
  EXPECT_TRUE(run->Shows("UIExploreWin", std::to_string(Info().season().point_max())));
  EXPECT_TRUE(run->Shows("UIRuinsMap", "Floors cleared 3/3"));
  EXPECT_GT(Info().medal(), 0);
  EXPECT_EQ(Owned(ruins::ScoreId), 0);
  Close("UIExploreWin");

  Tap(*run, "UIRuinsMap", "OnClickTask", "0");
  EXPECT_EQ(Info().season().cmptaskids_size(), 1);
  CloseAward(*run);
  run->Tap("OnClickBag");
  run->Picture("ruins_bag");
  Close("UIExploreBackpack");

  run->Grant({{Const::DiamondID, 100}});
  Change([](RuinsInfo& info) { info.set_explorecoin(12); });
  const int32_t best = Info().season().point_max();
  run->Tap("OnClickReset");
  run->Tap("OnClickOk");
  EXPECT_FALSE(IsOpen("UIAward")) << "his new coins replace the old ones";
  EXPECT_TRUE(ruins::AtRunStart(Info().season()));
  EXPECT_EQ(Info().season().point_max(), best);
  EXPECT_EQ(Bag().capsules + Global<Ruins>().BattlesWon() + Global<Ruins>().RuinsGetBlood().hp, 0);
}

TEST_F(RuinsPlay, CapsulesCardsAndTheWallReachTheNextBattleAndAContinuedOne) {
  constexpr int32_t kWheelCard = 10502;
  namespace Skill = Const::SkillType;
  BattleRun::Edit<DRExploreLevel>(101).BuffLevel = {1, 2};
  Change([](RuinsInfo& info) {
    auto& bag = *info.mutable_season()->mutable_baginfo()->mutable_items();
    bag[kMight] = 3;
    bag[kFireElixir] = bag[Skill::Ruins_120010] = 1;
  });
  BeginBattle(2);
  const auto check = [] {
    const ChooseSkillMgr& bonuses = ChooseSkillMgr::Instance();
    EXPECT_NEAR(bonuses.Bonus(Skill::Ruins_AllHeroAddDmg), 0.12 + 0.1, 1e-5);
    EXPECT_NEAR(bonuses.Bonus(Skill::FireDmgUp), 0.2 + 0.04 * InBattle<RuinsRun>().curFireSkillLevel, 1e-5);
    EXPECT_EQ(InBattle<RuinsRun>().curBattle4_2Skills.size(), 7u);
    EXPECT_EQ(InBattle<EnemyEffects>().RandomEnemyEffects.size(), 2u);
    EXPECT_GT(TheBattle().wall->curFireDmgParam, 0);
  };
  check();
  const int32_t attack = TheBattle().controlHero->Atk();
  TheBattle().wall->Hp = 300;
  InBattle<FightSave>().SaveBattle();

  Restart();
  run->Continue({.waves = false, .screen = true});
  run->Play(1);
  check();
  EXPECT_EQ(TheBattle().controlHero->Atk(), attack);
  EXPECT_EQ((*Global<Ruins>().CurRuinsTable)->Id, 101);
  ChooseSkillMgr::Instance().ChooseSkill(kWheelCard);
  EndBattle(true);
  EXPECT_EQ(Info().season().point_max(), 20);
  EXPECT_NEAR(Global<Ruins>().RuinsGetBlood().hp, 300, 20);

  const std::string won = ToJson(Info().season().clientdata());
  Change([](RuinsInfo& info) { info.mutable_season()->mutable_mapinfo()->set_currgridnumb(1); });
  BeginBattle(3);
  EXPECT_LT(TheBattle().wall->Hp, 400);
  EXPECT_EQ(InBattle<RuinsRun>().curBattle4_2Skills.size(), 14u) << "with the card of the wheel";
  const int64_t gold = Owned(Const::GoldID);
  InBattle<Pickups>().PickGold(30);
  EndBattle(false);
  EXPECT_EQ(Owned(Const::GoldID), gold) << "he can lose as often as he likes";
  EXPECT_EQ(ToJson(Info().season().clientdata()), won);
  EXPECT_EQ(Position(), 1);
}

TEST_F(RuinsPlay, CardsAreDrawnOnceTheWholeTeamIsBack) {
  IntMap everybody;
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) everybody.Set(role.Id, 1);
  run->Grant(everybody);
  Change([](RuinsInfo& info) {
    auto& before = *info.mutable_season()->mutable_clientdata();
    for (const int32_t role : {501001, 501002, 501003, 501004, 501005}) before.add_skillids(HeroCardOf(role));
  });
  EnterBattle(2);
  ASSERT_TRUE(run->Until([] { return HudRun::Choosing(); }, 1));
  run->Play(1);
  EXPECT_EQ(TheBattle().heroes.size(), kMaxHeroesInBattle);
  for (const auto& card : HudRun::PickPage().selectList)
    EXPECT_FALSE(card->IsNewhero()) << "there is no room";
}

TEST_F(RuinsPlay, AFightThatNeverBeganIsVoidOnceThePlayerHasMovedOn) {
  constexpr int32_t kFight = 2, kShop = 3, kSameFight = 5;
  run->Change([&](auto& call) {
    auto& info = call.player.template Change<RuinsInfo>();
    auto& cells = *info.mutable_season()->mutable_mapinfo()->mutable_cellmap();
    cells[kShop].set_type(RuinsCellType::Shop);
    cells[kSameFight] = cells[kFight];
  });
  const int32_t level = Global<Ruins>().FindByPos(kFight)->fightcelldata().levelid();
  ASSERT_TRUE(Await(Global<Levels>().RpcLevelStart(level)));
  Restart();  // the game was closed while the fight was loading
  ASSERT_TRUE(Await(Global<Ruins>().RpcRuinsShopBuy(0, kShop)));
  BeginBattle(kSameFight);
  EndBattle(true);
  EXPECT_EQ(Position(), kSameFight);
}

TEST_F(RuinsPlay, CapsulesRaiseTheDamageThatIsDealt) {
  const auto dealt = [this](const IntList& capsules) {
    Restart();
    Change([&](RuinsInfo& info) {
      auto& bag = *info.mutable_season()->mutable_baginfo()->mutable_items();
      bag.clear();
      for (int32_t id : capsules) ++bag[id];
    });
    BeginBattle(2);
    for (const auto& hero : TheBattle().heroes) hero->_atk = 100'000;  // so that rounding does not count
    const Enemy& dummy = run->Dummy({0, 5}, INT64_MAX / 2);
    run->Play(8);
    return double(dummy.MaxHp() - dummy.Hp);
  };
  const double plain = dealt({});
  const double gain = dealt({kMight}) - plain;
  EXPECT_GT(gain, 0.02 * plain);
  // The tonic is applied before the heroes arrive.
  EXPECT_NEAR(dealt({kMight, kMight, Const::SkillType::Ruins_120008}) - plain, 4.5 * gain, 0.1 * gain);
}

TEST_F(RuinsPlay, CapsulesHelpTheMachinesButNotAWallThatATalentPads) {
  constexpr int32_t kMortar = 401, kIron = 110, kSoftPadding = 62006, kBessie = 801, kBlow = 100;
  Change([&](RuinsInfo& info) {
    auto& bag = *info.mutable_season()->mutable_baginfo()->mutable_items();
    bag[kMortar] = bag[kIron] = 1;
  });
  BattleRun::Edit<DRKeyEvolved>(1).SkillValue = {kSoftPadding};
  Global<Talents>().EvolveInfo.Change([](auto& progress) { progress.set_commons(1); });
  ASSERT_TRUE(Await(Global<WarMachines>().ReqBattleMecha({kBessie})));
  BeginBattle(2);
  Enemy& dummy = run->Dummy({0, 6});
  EXPECT_EQ(TheBattle().wall->TakeDamage(dummy, kBlow, nullptr, PopTextType::None), kBlow - 1);
  WarMachine& bessie = *TheBattle().war_machine.at(0);
  EXPECT_EQ(dummy.TakeDamage(bessie, kBlow, bessie.weaponControl->FirstWeapon(), PopTextType::None),
            kBlow + 8);
}

TEST_F(RuinsPlay, ARoarOverTheWallsLossesLeavesTheMeteorsTheirShare) {
  Change([](RuinsInfo& info) {
    (*info.mutable_season()->mutable_baginfo()->mutable_items())[Const::SkillType::Ruins_120011] = 1;
  });
  BeginBattle(2);
  Wall& wall = *TheBattle().wall;
  wall.Hp = wall._maxHp = 1000;
  Enemy& enemy = run->Dummy({0, 6});
  for (int hit = 0; hit < 2; ++hit) {
    wall.TakeDamage(enemy, 60, nullptr, PopTextType::None);
    run->Play(0.2);
  }
  EXPECT_TRUE(TheBattle().controlHero->buff.GetTargetBuff(InBattle<RuinsRun>().RoaringFlameBuffId));
  EXPECT_TRUE(wall.IsAccordTargetLossHpRate(0.1f));
}

TEST_F(RuinsPlay, EveryKindOfChoiceDoesWhatItsToastSays) {
  struct Range {
    int32_t least, most;
  };
  struct Case {
    int32_t choice;
    Range hp, coins;
    int32_t capsules;
    int32_t wall = 500;  // before, of 1000
  };
  // From 100 coins.
  const Case cases[] = {
      {51, {250, 250}, {0, 0}, 0},   {52, {100, 100}, {0, 0}, 0},   {11, {-50, -50}, {0, 0}, 2},
      {12, {-100, -100}, {0, 0}, 2}, {61, {0, 0}, {0, 0}, 1},       {13, {0, 0}, {20, 20}, 0},
      {31, {0, 0}, {-40, -20}, 2},   {32, {0, 0}, {-60, -30}, 3},   {23, {0, 0}, {15, 30}, 0},
      {42, {-150, -75}, {0, 0}, 3},  {33, {75, 150}, {0, 0}, 0},    {21, {0, 0}, {-30, -30}, 2},
      {22, {0, 0}, {-40, -40}, 2},   {51, {50, 50}, {0, 0}, 0, 950}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.choice);
    BattleRun::Edit<DRExploreEvent>(1).Sub_Events = {c.choice};
    BattleRun::Edit<DRExploreEvent>(1).Weight = 1'000'000'000;
    run->Change([&](auto& call) {
      auto& info = call.player.template Change<RuinsInfo>();
      auto& season = *info.mutable_season();
      info.set_explorecoin(100);
      season.clear_baginfo();
      season.mutable_clientdata()->set_hp(c.wall);
      season.mutable_clientdata()->set_hpmax(1000);
      *season.mutable_mapinfo() = localserver::BuildRuinsFloor(call, 1, season.baginfo());
      season.mutable_mapinfo()->set_currgridnumb(2);
    });
    engine::Finish(Global<Ruins>().RpcRuinsInfo(), 0.1);
    Open("UIExploreEvent", DataUIExploreEvent{4});
    run->Tap("OnClickSelect");
    Global<ServerConnection>().Renewed.Raise();  // the game may reconnect while the player thinks
    run->Play(0.1);
    for (int round = 0; IsOpen("UIExploreCapsule"); ++round) {
      run->Picture("ruins_pick");
      EXPECT_TRUE(run->Shows("UIExploreCapsule",
                             "Choose a capsule (" + Utils::String::Fraction(round, c.capsules) + ")"));
      PickAny();
    }
    const int32_t hp = Global<Ruins>().RuinsGetBlood().hp - c.wall;
    const int32_t coins = Info().explorecoin() - 100;
    EXPECT_TRUE(hp >= c.hp.least && hp <= c.hp.most) << hp;
    EXPECT_TRUE(coins >= c.coins.least && coins <= c.coins.most) << coins;
    EXPECT_EQ(Bag().capsules + Bag().medicaments, c.capsules);
    EXPECT_THAT(run->Texts("UITips"),
                Contains(testing::HasSubstr(std::to_string(hp + coins ? hp + coins : c.capsules))));
    EXPECT_EQ(IsOpen("UIExploreCapsuleObtain"), c.capsules > 0);
    if (c.capsules > 0) run->Picture("ruins_obtain");
    Close("UIExploreCapsuleObtain");
    run->Play(3);
  }
}

TEST_F(RuinsPlay, APickThatWouldDoNothingIsRefused) {
  constexpr int32_t kIceElixir = 120018;
  Change(
      [](RuinsInfo& info) { (*info.mutable_season()->mutable_baginfo()->mutable_items())[kFireElixir] = 1; });
  IntList picks;
  const auto done = [&](const IntList& chosen) { picks = chosen; };
  Open("UIExploreCapsule",
       DataUIExploreCapsule{.CapsuleList = {{kFireElixir, kIceElixir}, {kIceElixir, kMight}},
                            .selFinalCallback = {run->ears, done}});
  for (const size_t place : {0, 1, 0, 1}) {
    TapCapsule(place);
    if (place == 0) EXPECT_TRUE(Toast("You carry this one already; a second would do nothing."));
  }
  EXPECT_EQ(picks, (IntList{kIceElixir, kMight}));
}

TEST(Ruins, EveryEventHasAWayForWhoeverOwnsNothingOrHasAFullBag) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  for (const DRExploreEvent& event : Utils::Table::LoadAll<DRExploreEvent>())
    EXPECT_TRUE(std::ranges::any_of(event.Sub_Events, [](int32_t id) {
      const auto choice = Utils::Table::Load<DRExploreSubEvent>(id);
      return ruins::CanAfford(*choice, 0) && ruins::KindOf(*choice).capsules == ruins::ChoiceKind::NoCapsules;
    })) << event.Id;
}

// A cell's capsules do not say to which of its choices they belong.
TEST(Ruins, AnEventGivesCapsulesForOneChoiceAndLetsPickThemForOne) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  for (const DRExploreEvent& event : Utils::Table::LoadAll<DRExploreEvent>())
    for (const auto kind : {ruins::ChoiceKind::Given, ruins::ChoiceKind::Chosen})
      EXPECT_LE(std::ranges::count_if(event.Sub_Events,
                                      [&](int32_t choice) {
                                        const auto row = Utils::Table::Load<DRExploreSubEvent>(choice);
                                        return ruins::KindOf(*row).capsules == kind;
                                      }),
                1)
          << event.Id;
}

TEST_F(RuinsPlay, APurchaseCommitsToTheShopAndTheBagHasItsLimit) {
  Change([](RuinsInfo& info) {
    info.set_explorecoin(500);
    info.mutable_season()->mutable_mapinfo()->set_currgridnumb(15);
    for (int32_t id : {120008, 120009, 120010})
      (*info.mutable_season()->mutable_baginfo()->mutable_items())[id] = 1;
  });
  Open("UIRuinsMap");
  EXPECT_EQ(Marked().size(), 2u);
  Open("UIExploreShop", DataUIExploreShop{17});
  run->Tap("OnClickRefreshShop");
  EXPECT_EQ(Info().explorecoin(), 480);
  EXPECT_TRUE(run->Shows("UIExploreShop", "40"));
  const auto offer = FindUI("UIExploreShop")->object().AllBelow<ExploreCommonCapsule>(false);
  engine::PressBelow(*offer.back()->object().parent(), "OnClickBuy");
  run->Play(0.5);
  EXPECT_TRUE(Toast("You can carry only 3 potions."));
  run->Tap("OnClickBuy");
  EXPECT_EQ(Bag().capsules, 1);
  EXPECT_EQ(Marked().size(), 1u);
  run->Picture("ruins_shop");
  EXPECT_EQ(RefusalOf({"rpc_ruins_shop_buy", R"({"gridNumb":18})"}), "BadInput");
}

TEST_F(RuinsPlay, ALateAnswerDoesNotCountAShopsRefreshTwice) {
  Change([](RuinsInfo& info) {
    info.set_explorecoin(500);
    info.mutable_season()->mutable_mapinfo()->set_currgridnumb(15);
  });
  run->link->lose_answers = INT32_MAX;
  const Task<bool> refreshing = Global<Ruins>().RpcRuinsShopRefresh(17);
  run->Play(0.5);
  run->link->Mend();
  Await(Global<Ruins>().RpcRuinsInfo(false));  // as a reconnect does
  EXPECT_FALSE(refreshing.Done());
  run->Play(2);
  EXPECT_TRUE(refreshing.Done());
  EXPECT_EQ(Info().explorecoin(), 480);
}

TEST_F(RuinsPlay, AChoiceWhoseAnswerWasLostIsNotOfferedAgain) {
  const auto renew = [&] {
    Global<ServerConnection>().Renewed.Raise();
    run->Play(0.3);
  };
  const std::tuple<const char*, int32_t, std::any> cells[] = {
      {"UIExploreSupply", 12, DataUIExploreSupply{12, {1011, 1012, 1013}}},
      {"UIExploreShop", 17, DataUIExploreShop{17}}};
  Open("UIRuinsMap");
  for (const auto& [screen, grid, parameter] : cells) {
    Open(screen, parameter);
    renew();
    EXPECT_TRUE(IsOpen(screen));
    Change([grid](RuinsInfo& info) { info.mutable_season()->mutable_mapinfo()->set_currgridnumb(grid); });
    renew();
    EXPECT_FALSE(IsOpen(screen)) << screen;
  }
}

TEST_F(RuinsPlay, ClaimingTheOnlyLevelOfThePassDimsClaimAll) {
  run->Grant({{ruins::ScoreId, 40}});
  Open("UIRuinsMap");
  Open("UIExplorePass");
  const Object& screen = FindUI("UIExplorePass")->object();
  const auto& claimAll = screen.Child("Middle/Window/Buttons/claimAll")->Get<engine::Image>();
  EXPECT_FALSE(claimAll.grey);
  run->Tap("OnClickNormal");
  EXPECT_TRUE(claimAll.grey);
}

TEST_F(RuinsPlay, ThePassAndTheExchangePayUntilTheirDotsGoOut) {
  run->Grant({{ruins::ScoreId, 1199}});
  Open("UIRuinsMap");
  EXPECT_TRUE(CheckRedDot(RedDotType::RuinsMapPass));
  run->Tap("OnClickPassport");
  EXPECT_TRUE(run->Shows("UIExplorePass", "1199/1200"));  // one level short of "Max"
  run->Tap("OnClickNormal");
  EXPECT_EQ(Owned(Const::GoldID), 800);
  CloseAward(*run);
  run->Picture("ruins_pass");
  for (const char* press : {"OnClickOneKeyAll", "OnClickUnlocVip", "OnClickOneKeyAll"}) {
    run->Tap(press);
    Close("UIAward");
    EXPECT_EQ(CheckRedDot(RedDotType::RuinsMapPass), press == std::string("OnClickUnlocVip"));
  }
  EXPECT_EQ(Info().medal(), 150);
  Close("UIExplorePass");

  EXPECT_TRUE(CheckRedDot(RedDotType::RuinsMapExchange));
  run->Tap("OnClickShop");
  for (int times = 0; times < 3; ++times) {
    run->Tap("OnBuyClick");
    Close("UIAward");
    run->Tap("OnBuyClick");  // too soon after the award
    EXPECT_FALSE(IsOpen("UIAward"));
  }
  EXPECT_TRUE(Toast("Sold out."));
  EXPECT_TRUE(IsGrey("OnBuyClick"));
  EXPECT_EQ(Info().medal(), 130);
  run->Picture("ruins_exchange");
  EXPECT_TRUE(run->Shows("UIExploreExchange", "Today 2/2"));
  run->app.PassBy(Utils::TimeHelp::day);
  run->Play(5);
  EXPECT_TRUE(run->Shows("UIExploreExchange", "Today 0/2")) << "it was left open";
}

using RuinsGame = GameScreens;

TEST_F(RuinsGame, AFightIsEnteredFromTheMapPaysAndLeadsBackToIt) {
  game.MakeRich(kAllOpen);
  ReachMainScreen();
  game.complaints.clear();
  OpenUI("UIRuinsMap");
  game.Play(1);
  const int32_t coins = Info().explorecoin();
  const auto [grid, cell] = *RuinsPlay::Marked().begin();
  engine::Press(cell->object());
  game.Play(1);
  Tap("OnClickEnterRuins");
  ASSERT_TRUE(game.Until([&] { return game.InBattle(); }, 10));
  Fight(3);
  TheBattle().PassLevel();
  Fight(10);  // until the result shows
  game.Play(3);
  Tap("OnClickOK");

  ASSERT_TRUE(game.Until([] { return IsOpen("UIRuinsMap"); }, 10));
  game.Play(2);
  EXPECT_EQ(Position(), grid);
  EXPECT_EQ(Info().explorecoin(), coins + 20);
  EXPECT_THAT(PlayerRun::Texts("UIRuinsMap"), Contains(Utils::Text::GetLanguageText("RuinsMapTask", 20)));
  EXPECT_FALSE(IsOpen("UIAward")) << "the result has shown the reward";
  EXPECT_EQ(game.Disagreement(), "");
}

using RuinsSeasons = PlayerDays;

TEST_F(RuinsSeasons, ADayAndASeasonRenewWhatTheyShould) {
  constexpr int64_t kDay = Utils::TimeHelp::day, kSeasonEnd = kMidnight + 3 * kDay;
  constexpr int32_t kDaily = 1, kSeasonal = 7;
  const auto bought = [](int32_t goods) { return Info().exchangeinfo().items().at(goods).exchangecount(); };

  run->Grant({{ruins::MedalId, 100}, {ruins::ScoreId, 50}});
  for (int32_t goods : {kDaily, kSeasonal}) engine::Finish(Global<Ruins>().RpcRuinsExchange(goods), 0.1);

  VisitAt(kSeasonEnd - 10);
  EXPECT_EQ(bought(kDaily), 0);
  EXPECT_EQ(bought(kSeasonal), 1);
  OpenUI("UIRuinsMap");
  run->Play(2);
  EXPECT_TRUE(IsOpen("UIRuinsMap"));
  engine::Press(RuinsPlay::Marked().begin()->second->object());
  run->Play(1);
  EXPECT_TRUE(IsOpen("UILevelInfoPage"));
  run->Play(10);
  EXPECT_FALSE(IsOpen("UIRuinsMap") || IsOpen("UILevelInfoPage"));
  EXPECT_EQ(RefusalOf({"rpc_ruins_task_reward", R"({"id":1})"}), "NotOpen");
  VisitAt(kSeasonEnd + Utils::TimeHelp::hour);
  OpenUI("UIChallenge");
  run->Play(2);
  EXPECT_THAT(PlayerRun::Texts("UIChallenge"), Contains("New in 22h 59m")) << "until the ruins open again";

  VisitAt(kSeasonEnd + kDay);
  EXPECT_TRUE(Global<Ruins>().IsOpen());
  EXPECT_EQ(bought(kSeasonal) + Info().season().point_max() + Info().passport().pointtotal(), 0);
  EXPECT_EQ(Info().medal(), 30);
  EXPECT_TRUE(CheckRedDot(RedDotType::RuinsMapExchange));
}

TEST_F(RuinsPlay, RefusalsChangeNothing) {
  const RuinsInfo before = Info();
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"rpc_level_start", "6314", "BadInput"},
      {"rpc_ruins_next_floor", R"({"storeyId":2})", "PreNotFinish"},
      {"rpc_ruins_supply_select", R"({"id":1011,"gridNumb":12})", "BadInput"},
      {"rpc_ruins_sub_event_select", R"({"id":13,"gridNumb":2})", "BadInput"},
      {"rpc_ruins_shop_refresh", R"({"gridNumb":99})", "BadInput"},
      {"rpc_ruins_reset", "", "BadInput"},
      {"rpc_ruins_task_reward", R"({"id":1})", "PreNotFinish"},
      {"rpc_ruins_exchange", R"({"id":1})", "CostNotEnough"},
      {"rpc_ruins_passport_reward", R"({"level":1,"type":1})", "NoRewardFind"},
      {"rpc_ruins_add", R"({"101":"1"})", "NotAllowed"}};
  for (const auto& [call, payload, error] : cases) EXPECT_EQ(RefusalOf({call, payload}), error) << call;
  engine::Finish(Global<Ruins>().RpcRuinsInfo(), 0.1);
  EXPECT_EQ(Info().explorecoin(), before.explorecoin());
  EXPECT_EQ(Info().exchangeinfo().items().at(1).exchangecount(), 0);
}

}  // namespace
