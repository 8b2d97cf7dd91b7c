// What a page promises for the next step is what the step brings.
#include "battle/battle_run.h"
#include "battle/enemies/enemy.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/equipment/merge_selection.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/fight_bonuses.h"
#include "data/heroes/hero_values.h"
#include "data/machines/machine_rules.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/war_machines.h"
#include "data/walls/wall_lords.h"
#include "data/walls/walls.h"
#include "framework/skill_ids.h"
#include "heroes/screen_run.h"
#include "inventory.pb.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "ui/framework/osa_list_adapter.h"
#include "ui/screens/equipment/gem_inlay.h"
#include "ui/screens/equipment/merge_screens.h"
#include "ui/screens/equipment/merge_widgets.h"
#include "ui/screens/heroes/weapon_numbers.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/screens/walls/wall_lord_screens.h"
#include "util/contains.h"

namespace {

constexpr int32_t kBessie = 801, kChomper = 802, kCaptain = 2, kLeftChip = 1000002;
constexpr int32_t kPurpleHelmet = 301107, kGoldenHelmet = 301108;  // the golden one also adds a percentage
constexpr int32_t kRing = 410104, kRuby = 247013;

// 14 of "Class 2: Attack +14, places +1".
int32_t NumberIn(const std::string& text) {
  // Reading starts at the first digit after the plus, or at the first digit of all if there is no
  // plus, so the 2 of "Class 2" is passed over. A text without digits gives 0.
  const size_t plus = text.find('+');
  const size_t from = text.find_first_of("0123456789", plus == text.npos ? 0 : plus);
  return from == text.npos ? 0 : std::stoi(text.substr(from));
}

// The Open helpers bring the player into the state that a step needs and then show its page; Shown
// reads the promise from a label there. An ASSERT_ inside a helper leaves only that helper, so its
// caller goes on after a failure.
struct GrowthPromises : ScreenRun {
  static int32_t Shown(std::string_view screen, std::string_view label) {
    // The screen must be open, as the result of FindUI is used unchecked. The first label with the
    // name wins; if there is none, the failure is recorded and 0 lets the test continue.
    for (auto* each : Utils::UI::FindUI(screen)->object().AllBelow<engine::Label>(false))
      if (each->object().name == label) return NumberIn(each->text);
    ADD_FAILURE() << screen << " does not show " << label;
    return 0;
  }
  static int32_t Health() { return Global<Walls>().FullHp(); }
  static EquipPtr Helmet() {
    return Global<Equipment>().GetWearPartEquipData(Const::TableDefine::EquipPart::Helmet);
  }
  static Shared<const proto::inventory::MechaChip> Chip() {
    return Global<MechaChips>().MechaChipList().front();
  }
  // The chip is looked up again at each call, so the one being upgraded has to stay first in the
  // list and must have at least one skill.
  static int32_t ChipValue() { return int32_t(GetFightBonuses().Total(Chip()->skills(0))); }

  void WearHelmet() {
    for (const auto& [uid, piece] : Global<Equipment>().Equips.All())
      if (piece->Table->Id == kPurpleHelmet) {
        // The uid is copied because the two requests may change the collection that the loop is
        // walking; the break afterwards ends the walk for the same reason.
        const std::string helmet = uid;
        ASSERT_TRUE(Await(Global<Equipment>().RpcUseEquip(helmet)));
        ASSERT_TRUE(Await(Global<Equipment>().RpcUpLevelEquip(helmet, true)));
        break;
      }
    ASSERT_GT(Helmet()->Level, 10);
  }
  template <class Parameter>
  void Open(const char* screen, Parameter parameter) {
    // This template hides the Open of ScreenRun inside the fixture, which is why calls without a
    // parameter are written ScreenRun::Open.
    Utils::UI::OpenUI(screen, parameter);
    Settle(2);
  }
  void OpenQuality() {
    Open("UIEquipUpgrade", 1);
    Press("OnClickType", "Equip");
  }
  // Merges the worn piece `uid`.
  void OpenMerge(const char* screen, const std::string& uid) {
    Open(screen, Utils::UIParameter::UISynthesis());
    // The worn piece is tapped first, and only then is the rule read for how many more are needed.
    // With a count of 2, three taps are made in all.
    TapPiece(screen, [&](const SynModel& piece) { return UidOf(piece) == uid; });
    for (int32_t left = MergeSelection::Rule().count; left > 0; --left)
      TapPiece(screen, [](const SynModel& piece) { return !Contains(MergeSelection::Slots(), piece); });
  }
  static std::string UidOf(const SynModel& piece) {
    // An entry that holds neither kind gives an empty uid and so matches no piece sought by a real
    // one.
    if (piece.equip) return piece.equip->uid;
    return piece.accessory ? piece.accessory->uid : "";
  }
  void TapPiece(const char* screen, const std::function<bool(const SynModel&)>& fits) {
    auto& grid = Widget<OSAGridAdapter>(screen);
    for (int i = 0; i < grid.Count(); ++i) {
      auto& cell = grid.CellOf(i)->Get<SynthesisEquip>();
      if (!fits(cell.data->entry)) continue;
      engine::Press(cell.object());
      // Returning at once means that one call taps one piece, and that no cell is touched after
      // the screen has settled.
      return Settle();
    }
    ADD_FAILURE() << "no such piece";
  }
  void OpenRing() {
    const std::string ring = Global<Equipment>().GetAccessory(kRing)->uid;
    // The ring is worn before the merge because the step measures Attack. The three rings granted
    // at the start supply both this one and the material.
    ASSERT_TRUE(Await(Global<Equipment>().RpcUseAccessory({{ring, 1}})));
    OpenMerge("UIAccessorySys", ring);
  }
  void OpenTalent() {
    ScreenRun::Open("UITalent");
    auto& ladder = Widget<OSAGridAdapter>("UITalent");
    // Takes the last cell but one, so the ladder needs at least two.
    PressBelow(*ladder.CellOf(ladder.Count() - 2), "OnClickIconBtn");
  }
  void OpenLord() {
    // The lord is activated, then sent to battle, and only then is his page opened, so that his
    // class level can show in Attack.
    ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordActve(kCaptain)));
    ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordbattle(kCaptain)));
    Open("UIWallLordClassLevel", Utils::UIParameter::UIWallLordClass{kCaptain});
  }
  void OpenChip() {
    const std::string uid = Chip()->uid();
    // Both uids are copied before the first request, so a list that changes order afterwards
    // cannot mix up the two chips. They go into places 0 and 1 of the machine, which then joins
    // the battle.
    const std::string other = Global<MechaChips>().MechaChipList()[1]->uid();
    ASSERT_TRUE(Await(Global<MechaChips>().ReqInstallChip(kBessie, uid, "", 0)));
    ASSERT_TRUE(Await(Global<MechaChips>().ReqInstallChip(kBessie, other, "", 1)));
    ASSERT_TRUE(Await(Global<WarMachines>().ReqBattleMecha({kBessie})));
    Open("UIPetChipWearUp", Utils::UIParameter::MachineChip{kBessie, uid});
    Press("OnClickSelectAllBtn");
  }
};

// The steps run in turn on one player and keep what the earlier ones brought, so each measures its
// own difference and not a fixed total.
TEST_F(GrowthPromises, EachStepBringsWhatItsPageSays) {
  using Utils::UIParameter::Machine;
  using Utils::UIParameter::UIPetDetail;
  const struct {
    const char* name;
    const char* screen;
    // A plain function pointer: the lambdas capture nothing and receive the fixture as their
    // argument.
    void (*open)(GrowthPromises&);
    const char *now, *next;  // labels; without `now` the page names the gain alone
    const char* button;
    // Read before and after the press; it must be a value that the step's button changes.
    int32_t (*value)();
  } kSteps[] = {
      {"slot", "UIEquipUpgrade", [](auto& t) { t.Open("UIEquipUpgrade", 1); }, "curValue", "nextValue",
       "OnClickUpgreadSlot", Attack},
      {"quality", "UIEquipUpgrade", [](auto& t) { t.OpenQuality(); }, "curStageValue", "nextStageValue",
       "OnClickUpgreadStage", Attack},
      {"merge", "UISynthesis", [](auto& t) { t.OpenMerge("UISynthesis", Helmet()->uid); }, "curAtt",
       "nextAtt", "OnClickSynBtn", Attack},
      {"relic", "UIAccessorySys", [](auto& t) { t.OpenRing(); }, "curAtt", "nextAtt", "OnClickSynBtn",
       Attack},
      {"gem", "UIGemInlay",
       [](auto& t) {
         t.Open("UIGemInlay", Utils::UIParameter::UIGemInlay{.tid = kRuby, .isCanEquip = true});
       },
       nullptr, "tipsSkillEffect", "OnClickPuton", Attack},
      {"new machine", "UIPetUnlock", [](auto& t) { t.Open("UIPetUnlock", Machine{kChomper}); }, nullptr,
       "atk", "OnClickGrow", Attack},
      {"machine level", "UIPetDetail",
       [](auto& t) { t.Open("UIPetDetail", UIPetDetail{kBessie, PetDetailPage::LevelUp}); }, "currAtk",
       "nextAtk", "OnClickGrow", Attack},
      {"machine star", "UIPetDetail",
       [](auto& t) { t.Open("UIPetDetail", UIPetDetail{kBessie, PetDetailPage::StarUp}); }, "currAtk",
       "nextAtk", "OnClickGrow", Attack},
      {"talent", "UITalent", [](auto& t) { t.OpenTalent(); }, nullptr, "talentDesc", "OnClickUnlockBtn",
       Attack},
      {"lord", "UIWallLordClassLevel", [](auto& t) { t.OpenLord(); }, nullptr, "UpClassDescAfter",
       "OnClickUpCalss", Attack},
      {"module", "UIPetChipWearUp", [](auto& t) { t.OpenChip(); }, "curr_base_attri", "next_base_attri",
       "OnClickUpgradeBtn", ChipValue},
  };
  // This stock has to last for all steps, as nothing is granted later. A new step that costs
  // something needs its price added here.
  StartWith({{kGold, 10'000'000},
             {213001, 2000},
             {292230, 500},
             {kPurpleHelmet, 1},
             {kGoldenHelmet, 1},
             {kRing, 3},
             {kRuby, 1},
             {241001, 500},
             {220001, 500},
             {220002, 500},
             {Const::FoodId, 1000},
             {kLeftChip, 12},
             {209003, 500}});
  // Comes before the loop because the merge step looks up the worn helmet.
  WearHelmet();
  for (const auto& step : kSteps) {
    SCOPED_TRACE(step.name);
    step.open(*this);
    // Read after the page is open, since opening can itself raise the value: OpenRing puts on a
    // ring and OpenLord sends a lord to battle.
    const int32_t before = step.value();
    // Labels of 120 and 134 promise 14; where `now` is null, "Attack +14" alone gives the same 14.
    const int32_t promised = Shown(step.screen, step.next) - (step.now ? Shown(step.screen, step.now) : 0);
    // Without this, a label that reads 0 would agree with a press that did nothing.
    EXPECT_GT(promised, 0);
    Press(step.button);
    const int32_t gained = step.value() - before;
    EXPECT_EQ(gained, promised);
    Settle(3);
    // Some screens serve two steps in a row, such as UIPetDetail for level and star. Closing them
    // keeps the next step from reading the page of the last one.
    Utils::UI::CloseAll();
    Settle(2);
  }
  // The wall's page shows what the wall has now.
  ScreenRun::Open("UIWall");
  // There is no promise to compare here, so the same label is read before and after the press on
  // the open page, and at the end against the health that Walls reports.
  const int32_t before = Shown("UIWall", "WallHp");
  Press("OnClickGrow");
  EXPECT_GT(Shown("UIWall", "WallHp"), before);
  EXPECT_EQ(Shown("UIWall", "WallHp"), Health());
}

// What the level-up panel writes adds up: a number, its parts, and what the next level brings.
void ExpectSumsOf(const DRRole& role, const BaseWeapon& weapon, int32_t top) {
  const auto numbersAt = [&](int32_t level) {
    return WeaponNumbersOf(role, level, PowerOf(role), weapon.AttrInUIShow);
  };
  // Stops one below top because each level is compared with the one after it: with 15 the last
  // pair is 14 and 15.
  for (int32_t level = 1; level < top; ++level)
    for (size_t i = 0; const WeaponNumber& number : numbersAt(level)) {
      // stod accepts a leading plus and stops at a unit, so "+2.5%" reads as 2.5. A text that does
      // not begin with a number would throw.
      const auto written = [](const std::string& text) { return std::stod(text); };
      // The index keeps step with the loop, which relies on both levels listing the same numbers
      // in the same order.
      const float now = number.Value(), next = numbersAt(level + 1)[i++].Value();
      const double shown = written(number.Format(now));
      // The written figures must add up, not just the exact ones. With one decimal, 1.04 and 1.16
      // read 1.0 and 1.2, so the gain has to read 0.2 although 0.12 alone would round to 0.1.
      EXPECT_NEAR(shown + written(number.FormatGain(now, next)), written(number.Format(next)), 1e-6)
          << role.Id;
      // The same rule for the parts of one level: the written base plus the written bonus gives
      // the written value.
      EXPECT_NEAR(written(number.Format(number.base)) + written(number.FormatGain(number.base, now)), shown,
                  1e-6)
          << role.Id;
    }
}

// What a plain hit takes from an ordinary enemy.
int32_t HitOf(Hero& hero, double damage, BattleRun& run) {
  // A chance this far below zero rules out critical hits, so the result can be compared with the
  // page. The setting stays on the hero after the call.
  hero.SetData(ActorAttribute::CritProb, ActorBase::Origin::Equip, -1000);
  // The damage is cut to a whole number before the hit, 37.8 to 37, which is one reason why the
  // caller allows a tolerance.
  return run.Dummy({0, 6}).TakeDamage(hero, int32_t(damage), hero.FirstWeapon(), PopTextType::None);
}

// Levels, studies, skin, equipment, gems and the handbook's stars together: what a hero's page names is what
// his hits do.
TEST(HeroPage, NamesTheDamageAndTheCooldownOfTheFight) {
  using enum BaseWeaponUIAttrType;
  constexpr int32_t kTop = 15;
  constexpr float kRoundedUp = 3;  // before the stars, after them, and with the element
  constexpr size_t kTeam = 6;
  constexpr int32_t kUmbrellas = 501012;  // their width is named, not that of their explosions
  BattleRun run;
  IntList roles;
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) roles.push_back(role.Id);
  auto& heroes = Global<Heroes>();
  // Done before any battle starts, so that page and fight use the same level. Indexing the map
  // also adds the heroes whom the player does not have yet.
  heroes.RoleInfo.Change([&](auto& roster) {
    for (const int32_t id : roles) (*roster.mutable_list())[std::to_string(id)].set_level(kTop);
  });
  Global<Handbooks>().HandbookInfo.Change([](auto& books) {
    // Entries of all kinds go into the skill list, monsters such as 1001 included; there is no
    // need to sort them out first.
    for (const DRGuideList& entry : Utils::Table::LoadAll<DRGuideList>()) {
      auto& unit = (*books.mutable_skill()->mutable_list())[std::to_string(entry.Id)];
      unit.set_id(std::to_string(entry.Id));
      unit.set_star(3);
      unit.set_active(true);
    }
  });
  constexpr int32_t kThunderTopaz = 247137, kCopperEmerald = 291430, kClawedSapphire = 291327;
  constexpr int32_t kForFire = 247715, kForIce = 247865, kWiderMeteors = 291342;
  for (const int32_t gem :
       {kThunderTopaz, kCopperEmerald, kClawedSapphire, kForFire, kForIce, kWiderMeteors}) {
    // A gem has to be owned before it can be put in.
    run.Grant({{gem, 1}});
    ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, gem, 0, false)));
  }
  // The heroes fight in teams of six. With 14 roles the teams would be 6, 6 and 2; the minimum
  // keeps the last one inside the list.
  for (size_t first = 0; first < roles.size(); first += kTeam) {
    run.Start({.heroes = {roles.begin() + first, roles.begin() + std::min(first + kTeam, roles.size())},
               .waves = false});
    for (const auto& hero : TheBattle().heroes) {
      const BaseWeapon& weapon = *hero->FirstWeapon();
      ExpectSumsOf(*hero->roleTable, weapon, kTop);
      bool named = false;
      for (const auto& number :
           WeaponNumbersOf(*hero->roleTable, kTop, PowerOf(*hero->roleTable), weapon.AttrInUIShow)) {
        // Compared as floats without further tolerance, unlike the damage, because no whole-number
        // hit lies between page and weapon.
        if (number.type == CD) EXPECT_FLOAT_EQ(number.Value(), weapon.cooldown()) << hero->roleTable->Id;
        if (number.type == DamageDistance) {
          // The page names hundredths of the battle's unit, so a reach of 2.5 must read 250, give
          // or take 1.
          const float reach = hero->roleTable->Id == kUmbrellas ? weapon.range() : weapon.ExplodeRange();
          EXPECT_NEAR(number.Value(), 100 * reach, 1) << hero->roleTable->Id;
        }
        if (number.type != Damage && number.type != RangeDamage && number.type != DurationDamage) continue;
        // exchange returns the old value and sets the flag, so only the first damage number is
        // held against the plain hit; later ones go to the other branch.
        if (!std::exchange(named, true)) {  // others are those of side effects
          EXPECT_NEAR(number.Value(), float(HitOf(*hero, weapon.damage(), run)), kRoundedUp)
              << "hero " << hero->roleTable->Id
              << ": AttributeGrowUp of his studies and of his level bonus must be " << int32_t(number.type)
              << ", the number that his page shows";
        } else if (float share = 0;
                   number.type == DurationDamage && weapon.AttrInUIShow.GetValueByType(number.type, share)) {
          // GetValueByType has filled share in the condition, so this compares a lasting effect
          // only if the weapon has an entry for it.
          EXPECT_NEAR(number.Value(), float(HitOf(*hero, weapon.Share(share), run)), kRoundedUp)
              << hero->roleTable->Id;
        }
      }
      // A page without any damage number would otherwise pass, since nothing would have been
      // compared.
      EXPECT_TRUE(named) << "the page of hero " << hero->roleTable->Id << " must name his damage";
    }
    // Ends this team's battle before the next Start; the heroes and weapons referred to above
    // belong to it.
    run.Leave();
  }
}

}  // namespace
