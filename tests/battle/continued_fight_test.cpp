// A fight that was closed goes on as it was. The test writes down every member of everybody on the field just
// before the game is closed and just after the fight goes on, at random moments of every mode.
// MOMENTS=50 ./check '*ContinuedFight*' takes as many of each mode; SEED chooses others.
#include <random>

#include "app/data_folder.h"
#include "battle/choices/level_up_queue.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_devour.h"
#include "battle/enemy_skills/enemy_jump_weapon.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/fight_members.h"
#include "battle/level_events/base_level_event.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/fight_save.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/units/summon_item.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/blade/flying_sword_weapon.h"
#include "battle/weapons/fire/fire_dragon_weapon.h"
#include "battle/weapons/machinery/machine_snake_weapon.h"
#include "battle/weapons/machinery/mecha_weapon.h"
#include "battle/weapons/summons/summon_base_weapon.h"
#include "data/challenges/ruins.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/machines/war_machines.h"
#include "data/main/return_page.h"
#include "data/talents/talents.h"
#include "data/walls/walls.h"
#include "framework/constants.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/levels.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/ruins_mode_tables.h"
#include "tables/wall_tables.h"
#include "tables/wave_tables.h"
#include "user.pb.h"

namespace {

// What may differ, by "Class", "Class.member" or the beginning of a path without its indices, and why.
struct Passing {
  std::string_view what, why;
};
constexpr Passing kPassing[] = {
    // ---- Time. Game time is counted from the start of the app.
    {"ActorBase.LastFlashTime", "game time"},
    {"ActorBase.lastMoveTime", "game time"},
    {"ActorBase.DamageTime", "game time"},
    {"ActorBase.hitbackEnd_", "game time"},
    {"ActorBase.hurtTime", "game time"},
    {"EnemyLife.atkTime", "game time"},
    {"EnemyLife.atkPetTime", "game time"},
    {"EnemyLife.hurtAnimStart", "game time"},
    {"EnemyLife.lastMoveSkillTime", "game time"},
    {"Hero.HurtEffectTime", "game time"},
    {"LevelRules.venom_.NextTime", "game time"},
    {"LevelRules.meteorite_.NextTime", "game time"},
    {"BaseWeapon.clock_", "counted from its start; the cooldown lasts"},
    {"BaseWeapon.next_atk_anim_time", "on that clock"},
    {"ActorBase.ManualModifyCollider", "up to two seconds"},
    {"EnemyLife.ManualModifyColliderTime", "up to two seconds"},
    {"ActorBase.tenth_", "less than a second"},
    {"ActorBase.half_", "less than a second"},
    {"ActorBase.whole_", "less than a second"},
    {"Battle.slow_", "less than two seconds"},
    {"GuildFight.second_", "less than a second"},
    {"EnemiesSpawn.timer_", "less than a second"},
    {"EnemiesSpawn.tower_interval_", "less than a second"},
    {"Hero.regeneration_", "up to five seconds"},
    {"Wall.IsRuinsFirstBuff", "up to five seconds, until the other one's turn"},
    {"Wall.curFireDmgParam", "up to five seconds, until the other one's turn"},
    {"Wall.ruinsInterval_", "up to five seconds, until the other one's turn"},
    {"EnemiesSpawn.waveClock", "the wave starts over"},
    {"EnemiesSpawn.fightTime", "the wave starts over"},
    {"EnemiesSpawn.TotleNormalEnemyCount", "the wave starts over"},
    {"EnemiesSpawn.normalGroup_", "the wave starts over, but what comes again brings nothing"},
    {"EnemiesSpawn.alerted_", "the wave starts over"},
    {"EnemiesSpawn.crowd_", "the wave starts over"},
    {"EnemiesSpawn.InBassWave", "the wave starts over; the next one's boss is announced again"},
    {"BossFence.FencePos", "the wave starts over; the next one's boss is announced again"},
    {"EnemiesSpawn.boss_seen_", "set anew when the saved boss arrives"},
    {"EnemiesSpawn.boss_music_", "ends with him, and not with the next wave"},
    {"SceneBase.music_", "a boss's ends with him, and not with the next wave"},
    {"Enemy.triggers_.triggers_.kind", "who came during the tower's fury is enraged again with all others"},
    {"Enemy.triggers_.triggers_.weapon", "who came during the tower's fury is enraged again with all others"},
    {"EnemiesSpawn.EnemyCount", "who was still a portal does not come"},
    {"EnemiesSpawn.calcWave_", "a floor that has just been reached is set up"},
    {"EnemiesSpawn.NextWaveTime", "a floor that has just been reached is set up"},
    {"EnemiesSpawn.places_", "of one batch"},
    {"EnemiesSpawn.normal_queue_", "who was in it has come"},
    {"EnemiesSpawn.boss_queue_", "who was in it has come"},
    {"LevelBuffs.random_enemy_", "up to a minute"},
    {"EquipmengEff.datas.NextTime", "game time; the cooldown lasts"},
    {"EquipmengEff.datas.cooldown", "only for the save"},
    {"EquipmengEff.datas.id", "only for the save"},
    {"EquipmengEff.progress_", "only for the save"},
    {"EquipmengEff.datas.InUse", "its buffs are given again after a second"},
    {"EquipmengEff.datas.buffs", "they are given again after a second"},

    // ---- What an enemy or a hero is just doing begins again
    {"ActorBase.Horizontal", "its last step"},
    {"ActorBase.Vertical", "its last step"},
    {"ActorBase._curFaceDir", "its last step"},
    {"ActorBase.OrientationRight", "its last step"},
    {"EnemyLife.driftsRight", "its last step"},
    {"EnemyLife.atkUpTime", "up to half a minute"},
    {"EnemyLife.CommandPos", "chosen anew"},
    {"EnemyLife.moveDir", "who was taunted marches on the wall again"},
    {"EnemyLife.UseFixedPos", "who was taunted marches on the wall again"},
    {"ActorBase.Hold", "a skill that it was casting"},
    {"EnemyBaseWeapon.holds_", "a skill that it was casting"},
    {"ActorBase.SkillUsing", "a skill that it was casting"},
    {"ActorBase.speedHold", "a skill that it was casting"},
    {"EnemyShieldWeapon.IsHaveShield", "worked out"},
    {"EnemyImpactWeapon", "a skill that it was casting"},
    {"EnemyHealingAuraWeapon.pulse_", "a skill that it was casting"},
    {"EnemyAreaInstantWeapon.lockedPoint", "a skill that it was casting"},
    {"EnemySummonWeapon.waitCreator", "those whom it owes come at once"},
    {"ActorBase.is_hitback", "a push"},
    {"ActorBase.GodTime", "a potion of some seconds"},
    {"ActorBase.tempChangeSpd", "a potion of some seconds"},
    {"Hero.TempCritProb", "a potion of some seconds"},
    {"Hero.adrenalineEnd_", "a potion of some seconds"},
    {"Hero.adrenalineFlickers_", "a potion of some seconds"},
    {"ActorBase.god", "a boss makes his entrance again, which protects him for a second"},
    {"EnemyLife.IsEnmeyPlayAttackAni", "an attack"},
    {"EnemyLife.isToWallNear", "found out by itself"},
    {"EnemyLife.secondsWrittenOff", "the shots that were on their way have gone"},
    {"IAtkable.ExpectHp", "the shots that were on their way have gone"},
    {"IAtkable.ActorPosCache", "who was in the air stands below, and who had left his place is back"},
    {"EnemyLife.Height", "who was in the air stands below"},
    {"EnemyJumpWeapon", "who was in the air stands below"},
    {"CastingWeapon", "a hero whose cooldown is over casts anew"},
    {"HeroWeaponBase.firing_", "a hero whose cooldown is over casts anew"},
    {"BaseWeapon.next_launch_time", "a hero whose cooldown is over casts anew"},
    {"BaseWeapon.reset_cooldown_time", "a hero whose cooldown is over casts anew"},
    {"BaseWeapon.launches_", "only counts within a cast"},
    {"BaseWeapon.DeadCanUse", "set anew at each launch"},
    {"AureoleWeapon.main_laser_dir", "of the last shot"},
    {"EnemyAreaInstantWeapon.PerAtkPosition", "of the last shot"},
    {"MagicLaserWeapon.curr_main_target_pos", "of the last shot"},
    {"FireBallWeapon.rotate_space", "called up in a cast"},
    {"FireBallWeapon.rotate_timer", "called up in a cast"},
    {"FireVolleyWeapon<FireBall>.fireBalls", "called up in a cast"},
    {"FireVolleyWeapon<FireDragonBullet>.fireBalls", "called up in a cast"},
    {"LightningChainWeapon.lightningballs", "called up in a cast"},
    {"SummonBaseWeapon.arriving_", "called up in a cast"},
    {"LandmineWeapon.IsFireEffect", "an enemy near the wall sets the fire off at once"},
    {"SummonItem.CameBack", "it has"},
    {"SummonItem.IsAttractEnemy", "who was taunted marches on the wall again"},
    {"DronesWeapon.UpToDown", "of the last cast"},
    {"GeminiWeapon.AngelBabys", "each stays for some seconds"},
    {"FlyingSwordWeapon.rotate_timer", "the ring's position"},
    {"FlyingSwordWeapon.SpecialBullets.slots_.growth", "the ring's position"},
    {"FlyingSwordWeapon.ring_", "only for the save"},
    {"WitchUmbrellaWeapon.need_spawn_count", "called up in a cast"},
    {"WitchUmbrellaWeapon.witchUmbrellaBullets", "called up in a cast"},
    {"CastingWeapon.figure_home_", "he is back in his place"},
    {"CastingWeapon.figure_tween_", "he is back in his place"},

    // ---- Buffs pass within seconds, and those of a mode's effects are given again
    {"ActorBase.buff", "passes within seconds; a snake gives its masks again"},
    {"EnemyLife.HpPercentage", "of the maximum with buffs"},
    {"EnemyLossHpRateWeapon.watchFrom_", "the end of its buff"},

    // ---- Worked out from the rest when it is asked for
    {"BaseWeapon._damage", "worked out"},
    {"Party.GetWeaponMap", "worked out"},
    {"ActorBase.AttributeData", "compared by attribute, because their order depends on chance"},
    {"EnemyBaseWeapon.IsSkillRangeEnter", "worked out"},
    {"Enemy.triggers_.EmergeInterval", "what has fired lasts"},
    {"Enemy.triggers_.lastHead_", "its last step"},
    {"Summons.taken_", "who is being called has no spot yet; those of a chain did not count"},
    {"Wall.shownState_", "follows the hit points after a second"},
    {"Wall.wallPos_", "follows the hit points after a second"},
    {"RandomWeaponPool", "built when it is asked for"},
    {"LevelUpQueue.waiting_", "compared as the choices that are owed"},
    {"Turntables.open_", "its screen opens again after a moment"},
    {"RuinsRun.curBattle4_2Skills", "gifts beside the page of cards count from now on, as in the next fight"},
    {"RuinsRun.curSkillTotalLevel", "the same"},
    {"RuinsRun.curEnergySkillLevel", "the same"},
    {"RuinsRun.curIceSkillLevel", "the same"},
    {"RuinsRun.curPhysicalSkillLevel", "the same"},
    {"RuinsRun.curFireSkillLevel", "the same"},
    {"RuinsRun.curLightingSkillLevel", "the same"},
    {"RuinsRun.curWindSkillLevel", "the same"},

    // ---- Only shown, counted or reported
    {"engine::Component", "its life in the scene"},
    {"engine::Entity", "a number"},
    {"IAtkable.ActorId", "a number"},
    {"Battle.id_seq_", "a number"},
    {"EnemiesSpawn.last_ticket_", "a number"},
    {"ActorEntity.ownerLayerMask", "known once it has been parked"},
    {"Enemy.renderHandle", "its picture"},
    {"Enemy.cloneImage", "its picture"},
    {"Enemy.EnemySound", "a sound"},
    {"EnemyLife.IsCanPlayMoveSound", "a sound"},
    {"ActorBase.changeHurtMat", "a flash"},
    {"Wall.flashLeft_", "a flash"},
    {"Wall.shakesLeft_", "a flash"},
    {"Wall.shakeStep_", "a flash"},
    {"Hero.voiceEnd_", "a bubble"},
    {"BattleReport.LevelHpStateDict", "for analytics"},
    {"BattleReport.record_", "up to ten seconds"},
    {"BattleTips", "a hero who has joined is presented once"},
    {"Battle.BossHpRate", "written by the boss's bar"},
    {"Hero.tower_hero_level", "shown; cards that were taken before he joined count now"},
    {"ChooseSkillMgr.last_hand_choose_skill_id", "forgotten when the game is closed"},
    {"Battle.ContinueFight", "it is continued"},
    {"Battle.HeroAmount", "the test fields heroes whom the player does not own"},
    {"Battle.view_size_", "measured after a second"},
    {"Battle.features_", "created when they are asked for"},
    {"EnemyLife.spawninfo", "now the order that has brought it back"},
    {"ChooseSkillMgr.have_skill_id_list", "the same cards; heroes come first"},
    {"ChooseSkillMgr.have_skill_type_list", "the same cards; heroes come first"},
};

// What a player of some months takes into his fights: pieces of one class, a wall of one kind with all
// skills, all talents, machines and capsules. Without them, much of what lasts would never be there.
void PutOn(int32_t choice) {
  constexpr int32_t kBestQuality = 13, kKinds = 3;
  const int32_t kind = choice % kKinds + 1;
  IntList& worn = Global<Heroes>().heroModel->equipmentEffs;
  worn.clear();
  for (const DREquipment& piece : Utils::Table::LoadAll<DREquipment>())
    if (piece.EquipLevel == kind && piece.QualityLevel == kBestQuality)
      for (int twice = 0; twice < 2; ++twice)  // as two pieces with the same effects
        worn.insert(worn.end(), piece.EquipmentEff.begin(), piece.EquipmentEff.end());
  WallModel& wall = *Global<Walls>().wallModel;
  wall.WallTable = Utils::Table::Load<DRWall>(kind);
  for (const DRWallSkill& skill : Utils::Table::LoadAll<DRWallSkill>())
    if (skill.SkinSkillType == 0) wall.UseWallUnLockSkills.Set(skill.Id, 1);
  Global<Talents>().EvolveInfo.Change([](proto::user::EvolveData& talents) {
    talents.set_commons(INT32_MAX);
    talents.set_special(INT32_MAX);
  });
  Global<WarMachines>().PetData.Change([](proto::inventory::MechaList& owned) {
    owned.clear_list();
    for (const int32_t machine : {801, 802, 803, 804}) {
      proto::inventory::Mecha& record = *owned.add_list();
      record.set_id(machine);
      record.set_star(5);
      record.set_level(1);
      record.set_battle(true);
    }
  });
  Global<Ruins>().ruinsInfo.Change([](proto::user::RuinsInfo& info) {
    auto& bag = *info.mutable_season()->mutable_baginfo()->mutable_items();
    for (const DRExploreCapsule& capsule : Utils::Table::LoadAll<DRExploreCapsule>()) bag[capsule.Id] = 1;
  });
}

bool MayDiffer(std::string path) {
  for (size_t at = 0; (at = path.find('[')) != path.npos;) path.erase(at, path.find(']', at) + 1 - at);
  return std::ranges::any_of(kPassing, [&](const Passing& rule) {
    return path.starts_with(rule.what) && (path.size() == rule.what.size() || path[rule.what.size()] == '.');
  });
}

using Fight = std::map<std::string, std::string>;  // FightMembers()

int ValueOf(const std::string& member, const Fight& fight) {
  const auto found = fight.find(member);
  return found == fight.end() ? 0 : std::atoi(found->second.c_str());
}

// The first member of whoever has this name, or of one whose name begins so.
std::string AnyOf(const std::string& name, const Fight& fight) {
  const auto next = fight.lower_bound(name);
  return next != fight.end() && next->first.starts_with(name) ? next->first : "nobody";
}
bool Misses(const std::string& key, const Fight& fight) {
  return key.starts_with("Enemy") && AnyOf(key.substr(0, key.find_first_of("/:")), fight) == "nobody";
}

int Enemies(const Fight& fight) {
  int all = 0;
  for (const char* part : {"EnemyCount", "normal_queue_.size", "boss_queue_.size"})
    all += std::stoi(fight.at(std::string("Spawner: EnemiesSpawn.") + part));
  for (const auto& [key, value] : fight)  // whom others are calling
    if (key.ends_with("EnemySummonWeapon.waitCreator")) all += std::stoi(value);
  return all;
}

constexpr std::string_view kBelch = "/9014.";
constexpr int32_t kChapters = int32_t(Const::TableDefine::Level::LevelType::Normal);
constexpr int32_t kRuins = int32_t(Const::TableDefine::Level::LevelType::Ruins);
constexpr int32_t kGulper = 1016, kYeti = 2003, kSphinx = 2006;                             // enemies
constexpr int32_t kDragons = 501005, kSwords = 501027, kGhosts = 501035, kMechas = 501042,  // roles
    kSnakes = 501043;
constexpr int32_t kMask = 91513;  // a buff
constexpr int kFramesToArm = 5;   // of the heroes' helpers

int Setting(const char* name, int otherwise) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}

// Answers whatever pauses the fight.
void Answer(HudRun& run) {
  if (HudRun::Choosing() && TheBattle().IsFourToTwoSkillMode()) return run.PickAll();
  for (const char* handler : {"OnClickSelect", "OnClickGetWeapon", "OnClickGoBtn", "OnClickStop",
                              "OnClickGet", "OnClickClose", "OnClickCloseBtn", "OnClickOK"})
    try {
      return run.Tap(handler);
    } catch (const std::exception&) {  // nobody carries it, or it is covered
    }
}

// What has changed while the game was closed, by member, with the first example of each.
class Differences {
 public:
  void Add(const Fight& before, const Fight& after) {
    // A choice that has waited draws its cards now.
    const bool drawn = before.at("Cards: ChooseSkillMgr.pick_up_list.size") == "0";
    const auto differs = [&](const std::string& key, const std::string& was, const std::string& is) {
      if (drawn && key.starts_with("Cards: ChooseSkillMgr.pick_up_list")) return;
      // A weapon that was ready has fired meanwhile, or is about to.
      const std::string weapon = key.substr(0, key.find(": ")) + ": BaseWeapon.";
      const bool fired =
          ValueOf(weapon + "launches_", after) > 0 ||
          ValueOf(weapon + "isWeaponTriggered", after) > ValueOf(weapon + "isWeaponTriggered", before);
      if (!fired || key.find("BaseWeapon.") == key.npos) Note(key, was, is);
    };
    for (const auto& [key, value] : before) {
      const auto now = after.find(key);
      if (Misses(key, after))
        Note("An enemy: is missing", key, AnyOf(key.substr(0, key.find(" at ")), after));
      else if (now == after.end())
        differs(key, value, "nothing");
      else if (now->second != value)
        differs(key, value, now->second);
    }
    // Those who were still in the spawner's queue have come.
    EXPECT_LE(Enemies(after), Enemies(before));
    for (const auto& [key, value] : after)
      if (!before.contains(key) && !Misses(key, before)) differs(key, "nothing", value);
  }
  ~Differences() {
    for (const auto& [path, seen] : seen_)
      ADD_FAILURE() << path << " " << seen.first << "x, " << seen.second
                    << "\nLASTS names what a closed game keeps, and kPassing of this test what may differ";
  }

 private:
  void Note(const std::string& key, const std::string& was, const std::string& is) {
    const std::string path = key.substr(key.find(": ") + 2);
    // A hero whose cooldown is over casts at once, and nobody asks for the statistics of an enemy's skill.
    const bool casts = key.starts_with("Hero") && path == "BaseWeapon._curCooldown" && is == "0";
    const bool statistics = key.starts_with("Enemy") && path.starts_with("BaseWeapon.Total");
    const bool traded = key.find(kBelch) != key.npos;  // a full glutton gets it anew
    const bool answered =
        key.starts_with("Enemy") && path == "ActorBase.ActorLossHp" && is == "0";  // by a skill
    if (MayDiffer(path) || casts || statistics || traded || answered) return;
    auto& [count, example] = seen_[path];
    if (++count == 1) example = key.substr(0, key.find(": ")) + " " + was + " → " + is;
  }
  std::map<std::string, std::pair<int, std::string>> seen_;
};

// Continues the saved fight, and writes it down before anything happens in it.
Fight ContinueAndLook(HudRun& run, const BattleSetup& setup) {
  const engine::Pause pause;
  run.Continue(setup);
  EXPECT_EQ(Utils::Game::ReturnPage(), BattleReturnPage::Normal);
  for (int frame = 0; frame < kFramesToArm; ++frame) run.Frame();
  return FightMembers();
}

TEST(ContinuedOffer, OfCoveringFireIsMadeOnlyAtTheStart) {
  constexpr auto kOffer = int32_t(Const::TableDefine::Function::SuppressingFire);
  const DataFolder device;
  {
    HudRun run(device.path);
    const int32_t level = Utils::Table::Load<DRFunctionCfg>(kOffer)->ConditionsValue + 1;
    run.Change(
        [=](auto& call) { call.player.template Change<proto::user::LevelInfo>().set_level_now(level); });
    run.Login();
    run.Open({.level = level, .waves = false});
    ASSERT_TRUE(run.Opens("UISuppressingFire"));
    InBattle<FightSave>().SaveBattle();
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  if (run.Opens("UIBuffInfo")) run.Tap("OnClickCloseBtn", 1);
  EXPECT_FALSE(run.Opens("UISuppressingFire"));
}

}  // namespace

TEST(ContinuedFight, KnowsEveryFeatureAndWeapon) {
  const PlayerRun classes;
  for (const std::string& name : UnknownMembers())
    ADD_FAILURE() << name << " is missing in the lists of tests/battle/fight_members.cpp";
}

struct ContinuedFights : testing::TestWithParam<int32_t> {
  void Compare(bool screen);
};
TEST_P(ContinuedFights, AreAsTheyWere) { Compare(false); }
TEST_P(ContinuedFights, AreAsTheyWereBehindTheirPopUps) { Compare(true); }

void ContinuedFights::Compare(bool screen) {
  std::mt19937 dice(Setting("SEED", 1) * 100 + GetParam());
  const auto roll = [&](int below) { return int(dice() % below); };
  Differences differences;
  for (int left = Setting("MOMENTS", 2); left > 0;) {
    DataFolder device;
    Fight before;
    const int32_t outfit = roll(INT16_MAX);
    const auto play_and_close = [&](HudRun& run) {
      const auto over = [] { return TheBattle().Settlement; };
      for (double left = 1 + roll(200) * 0.1; left > 0 && !run.Until(over, 0.5); left -= 0.5)
        if (run.app.Paused() && roll(3) > 0) Answer(run);
      run.Until([&] { return over() || AllHaveArrived(); }, 5);
      if (TheBattle().Settlement) return false;
      InBattle<FightSave>().SaveBattle();
      before = FightMembers();
      return true;
    };
    bool goes_on = false;
    {
      HudRun run(device.path);
      PutOn(outfit);
      run.takes_cards = !screen && GetParam() != kRuins;  // which has a page of its own for them
      IntList levels, heroes;
      for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>())
        if (level.Type == GetParam()) levels.push_back(level.Id);
      for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) heroes.push_back(role.Id);
      std::ranges::shuffle(heroes, dice);
      heroes.resize(2 + roll(4));
      const BattleSetup setup{.level = levels[roll(int(levels.size()))], .heroes = heroes, .screen = screen};
      if (GetParam() == kChapters)
        run.Start(setup);
      else
        run.StartUnasked(setup.level, setup);
      run.Play(0.2);
      if (TheBattle().IsRuinsMode() && !(screen && HudRun::Choosing()))
        InBattle<RuinsRun>().RefreshRuinsSkill(true);  // its cards are chosen
      goes_on = play_and_close(run);
    }
    for (; goes_on && left > 0; --left) {
      HudRun run(device.path);
      PutOn(outfit);
      run.takes_cards = !screen && GetParam() != kRuins;
      const Fight after = ContinueAndLook(run, {.screen = screen});
      differences.Add(before, after);
      goes_on = play_and_close(run);
    }
  }
}

// Random moments do not meet all of them in the middle of their skills. These stand still, but nobody does in
// a continued fight.
TEST(ContinuedFight, EveryKindOfEnemyComesBackAsItWas) {
  constexpr int kRows = 7;
  constexpr double kSomeSkills = 8;
  Differences differences;
  DataFolder device;
  Fight before;
  {
    HudRun run(device.path);
    run.Start({.heroes = {kDragons}, .waves = false});
    int place = 0;
    for (const DREnemy& kind : Utils::Table::LoadAll<DREnemy>()) {
      run.Dummy({float(place % kRows) - 3, 2 + float(place / kRows) * 0.8f}, BattleRun::kDummyHp, kind.Id);
      ++place;
    }
    run.Play(kSomeSkills);
    run.Until(AllHaveArrived, 5);
    InBattle<FightSave>().SaveBattle();
    before = FightMembers();
  }
  HudRun run(device.path);
  Fight after = ContinueAndLook(run, {.waves = false});
  for (Fight* fight : {&before, &after})
    std::erase_if(*fight, [](const auto& member) { return member.first.ends_with("ActorBase._speed"); });
  differences.Add(before, after);
}

std::set<int32_t> LevelTypes() {
  App app;
  LoadTable("Level");
  std::set<int32_t> types;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) types.insert(level.Type);
  return types;
}
INSTANTIATE_TEST_SUITE_P(Modes, ContinuedFights, testing::ValuesIn(LevelTypes()),
                         testing::PrintToStringParamName());

// What happens too seldom for random moments.
struct RareMoment {
  const char* name;
  IntList heroes;
  void (*happens)(HudRun&);
  const char *member, *value;  // which show that it has happened
};
struct ContinuedMoment : testing::TestWithParam<RareMoment> {};

template <class T>
T& SkillOf(Enemy& enemy) {
  for (const Ref<BaseWeapon>& skill : enemy.Weapon()->EquipWeapons)
    if (auto* found = dynamic_cast<T*>(skill.Get())) return *found;
  throw std::runtime_error("he has no such skill");
}

const RareMoment kRareMoments[] = {
    {"AGulperHasEaten",
     {kFireBird},
     [](HudRun& run) {
       Enemy& gulper = run.Spawn(kGulper, {0, 9});
       run.Play(0.5);
       for (int prey = 0; prey < 3; ++prey) SkillOf<EnemyDevourWeapon>(gulper).DevourActor(run.Dummy({2, 8}));
     },
     "EnemyDevourWeapon.curGrowUpCount",
     "3"},
    {"SmallGhostsAreLeft",
     {kGhosts},
     [](HudRun& run) {
       run.Take(Const::SkillType::GhostFission);
       auto& weapon = dynamic_cast<SummonBaseWeapon&>(*TheBattle().controlHero->FirstWeapon());
       weapon.Launch();
       run.Play(2);
       weapon.summons.at(0)->SummonKill();
       run.Play(1);
     },
     "SummonItem.IsDivisionSummon",
     "1"},
    {"SwordsHaveGathered",
     {kSwords},
     [](HudRun& run) {
       auto& weapon = dynamic_cast<FlyingSwordWeapon&>(*TheBattle().controlHero->FirstWeapon());
       const float usual = std::exchange(weapon.FlyingSwordGetSpecialChance, 1);
       weapon.Launch();
       run.Play(3);
       weapon.FlyingSwordGetSpecialChance = usual;
     },
     "FlyingSwordWeapon.SpecialBullets.slots_.size",
     "5"},
    {"AFireHeartHasComeHome",
     {kDragons},
     [](HudRun& run) {
       for (const int32_t card :
            {Const::SkillType::DragonGirlFireHeart, Const::SkillType::DragonGirlTakeFireHeart,
             Const::SkillType::DragonGirlFireHeartExplode})
         run.Take(card);
       auto& weapon = dynamic_cast<FireDragonWeapon&>(*TheBattle().controlHero->FirstWeapon());
       const float usual = std::exchange(weapon.DragonGirlTakeFireHeartChance, 1);
       Enemy& burnt = run.Dummy({0, 5});
       weapon.SpawnFireHeart({0, 5});
       run.Play(5);
       burnt.Kill();
       run.Play(1);
       weapon.DragonGirlTakeFireHeartChance = usual;
     },
     "FireDragonWeapon.CurrTakeFireHeartCount",
     "1"},
    {"HeartsAreSpent",
     {kMechas},
     [](HudRun& run) {
       for (const int32_t card : {Const::SkillType::MechaHeart, Const::SkillType::MechaWallDmgDown})
         run.Take(card);
       auto& weapon = dynamic_cast<MechaWeapon&>(*TheBattle().controlHero->FirstWeapon());
       for (int heart = 0; heart < 3; ++heart) weapon.hearts.ShootMechaHeart();
       run.Take(Const::SkillType::MechaHeartFire);
       weapon.hearts.ShootMechaHeart();
     },
     "Wall.DmgDownAmount_Extra",
     "8"},
    {"TheSphinxHasHiddenOnce",
     {kFireBird},
     [](HudRun& run) {
       Enemy& sphinx = run.Spawn(kSphinx, {0, 9});
       run.Play(2);
       sphinx.Hp = sphinx.MaxHp() / 3;
       run.Play(3);
       sphinx.ShieldAmount = 5;
     },
     "Enemy.triggers_.triggers_[0].fired",
     "1"},
    {"ABossIsInTheAir",
     {kFireBird},
     [](HudRun& run) {
       Enemy& yeti = run.Spawn(kYeti, {0, 9});
       run.Play(2);
       SkillOf<EnemyJumpWeapon>(yeti).CustomEmitter();
       run.Until([&] { return yeti.Height > 3; }, 5);
     },
     "EnemyJumpWeapon.phase_",
     "1"},
    {"TheWallIsWorn",
     {kFireBird},
     [](HudRun& run) {
       Wall& wall = *TheBattle().wall;
       wall.SetWallMaxHp(wall.MaxHp() - 40);
       Enemy& attacker = run.Spawn(kGrunt, {2, 8});
       for (int hit = 0; hit < 5; ++hit) wall.TakeDamage(attacker, 30, nullptr, PopTextType::None);
       run.Play(0.5);  // its skills have answered
     },
     "Wall.taken_",
     "40"},
    {"OneOfTwoIntensifiersSpinsItsReel",
     {kFireBird},
     [](HudRun& run) {
       auto& field = InBattle<FieldEvents>();
       DRWaves wave = *TheBattle().enemiesSpawn->WavesTable;
       const StringList usual = std::exchange(wave.EventDrops, {"(2,4,500,2,1,0)"});
       field.ReadWave(wave);
       run.Play(2);
       wave.EventDrops = usual;
       field.ReadWave(wave);
       TheBattle().object().FindBelow<BaseLevelEvent>()->PickEvent();
       ASSERT_TRUE(run.Opens("UIIntensifierDraw"));
     },
     "FieldEvents.placed_.size",
     "1"},
    {"KillsHavePaid",
     {kFireBird},
     [](HudRun& run) {
       for (int kill = 0; kill < 420; ++kill)
         TheBattle().controlHero->OnKillEnemy.Raise({0, 9}, Const::TableDefine::ActorType::EnemyNormal);
       TheBattle().controlHero->Hurt(3);
       run.Play(0.5);
     },
     "Hero.Level",
     "1"},
};
INSTANTIATE_TEST_SUITE_P(Rare, ContinuedMoment, testing::ValuesIn(kRareMoments),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_P(ContinuedMoment, IsAsItWas) {
  for (const int32_t outfit : {0, 1, 2}) {
    DataFolder device;
    Fight before;
    {
      HudRun run(device.path);
      PutOn(outfit);
      run.Open({.heroes = GetParam().heroes, .waves = false});
      for (BaseWeapon* weapon : BaseWeapon::HeroWeapons()) weapon->ReadyIn(1e6);
      GetParam().happens(run);
      InBattle<FightSave>().SaveBattle();
      before = FightMembers();
    }
    EXPECT_TRUE(std::ranges::any_of(before, [](const auto& member) {
      return member.first.ends_with(GetParam().member) && member.second == GetParam().value;
    })) << GetParam().member;
    HudRun run(device.path);
    PutOn(outfit);
    Differences().Add(before, ContinueAndLook(run, {.waves = false, .screen = true}));
  }
}

TEST(ContinuedFight, HeroesStillWearTheMasksOfASnake) {
  DataFolder device;
  const auto masks = [] {
    IntList worn;
    for (const Ref<Hero>& hero : TheBattle().heroes) {
      const BuffData* mask = hero->buff.GetTargetBuff(kMask);
      worn.push_back(mask ? mask->CurOverlayTimes : 0);
    }
    return worn;
  };
  {
    HudRun run(device.path);
    run.Open({.heroes = {kFireBird, kSnakes}, .waves = false});
    run.Take(Const::SkillType::MachineSnakeHeadMask);
    auto& snake = dynamic_cast<MachineSnakeWeapon&>(*TheBattle().heroes[1]->FirstWeapon());
    for (IntList worn = masks(); worn[0] + worn[1] < 3; worn = masks()) snake.CountHit();
    InBattle<FightSave>().SaveBattle();
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  const IntList worn = masks();
  EXPECT_EQ(worn[0] + worn[1], 3);
  EXPECT_EQ(std::abs(worn[0] - worn[1]), 1) << "nobody wears more than two";
}

TEST(ContinuedReel, SpinsAgainUntilItHasPaid) {
  DataFolder device;
  for (const bool paid : {false, true}) {
    HudRun run(device.path);
    if (paid) {
      run.Continue({.waves = false, .screen = true});
    } else {
      run.Open({.heroes = {kFireBird}, .waves = false});
      InBattle<Turntables>().SpinReel();
    }
    ASSERT_TRUE(run.Opens("UIIntensifierDraw"));
    run.Play(0.5);
    InBattle<FightSave>().SaveBattle();
    if (!paid) continue;
    run.Tap("OnClickStop");
    run.Tap("OnClickGet", 2);
    EXPECT_GT(InBattle<Pickups>().Gold, 0);
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  EXPECT_GT(InBattle<Pickups>().Gold, 0);
  EXPECT_FALSE(run.Opens("UIIntensifierDraw"));
}

// The cards in an elite's chest, whose wheel has just opened.
IntList& OpenChest(HudRun& run) {
  run.Open({.heroes = {kFireBird, kIceDragon}, .waves = false});
  InBattle<Turntables>().PickTurnTableBox(Turntables::MarqueeType::Skill, BattleDropType::Elite);
  EXPECT_TRUE(run.Opens("UIMarquee"));
  run.Play(0.5);
  return InBattle<Turntables>().Opened()->cards;
}

// A wheel pauses the fight, which is just when people put the phone away.
TEST(ContinuedChest, StillHoldsItsCards) {
  constexpr double kPaid = 14;
  for (const double seconds_after_go : {0.0, 1.0, kPaid}) {
    SCOPED_TRACE(seconds_after_go);
    DataFolder device;
    IntList cards;
    {
      HudRun run(device.path);
      cards = OpenChest(run);
      ASSERT_FALSE(cards.empty());
      if (seconds_after_go > 0) run.Tap("OnClickGoBtn", seconds_after_go);
    }
    HudRun run(device.path);
    run.Continue({.waves = false, .screen = true});
    EXPECT_EQ(run.Opens("UIMarquee"), seconds_after_go != kPaid);
    run.Play(0.5);
    if (seconds_after_go != kPaid) run.Tap("OnClickGoBtn", kPaid);
    EXPECT_EQ(ChooseSkillMgr::Instance().picked_skill_id_list, cards);
    EXPECT_FALSE(ChooseSkillMgr::Instance().HasOffer()) << "they are no offer";
  }
}

TEST(ContinuedChest, GivesTheCardsThatAnUpdateHasLeft) {
  constexpr int32_t kRemoved = 99'999'999;
  DataFolder device;
  IntList cards;
  {
    HudRun run(device.path);
    IntList& saved = OpenChest(run);
    cards = saved;
    saved.insert(saved.begin(), kRemoved);
    InBattle<FightSave>().SaveBattle();
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  ASSERT_TRUE(run.Opens("UIMarquee"));
  run.Play(0.5);
  run.Tap("OnClickGoBtn", 14);
  EXPECT_EQ(ChooseSkillMgr::Instance().picked_skill_id_list, cards);
}
