/*
 * Sets up a level, drives it frame by frame and ends it. OnShow does what happens once for the
 * scene and calls InitDataInfo, which runs again for later tower floors. OnUpdateEveryFrame then
 * advances the spawner, the drops and the features in a fixed order and stops short when GameOver
 * is set. PassLevel and PassFail both end in Finish, where Settlement lets one ending through.
 * ReturnMainScene leaves for the main scene, and OnRecycle resets what would outlast the battle.
 */
#include "battle/battle.h"

#include "battle/core/battle_entity_pool.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/turntables.h"
#include "battle/effects/damage_text.h"
#include "battle/level_kinds.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/ruins_run.h"
#include "battle/modes/tower_run.h"
#include "battle/result/battle_result.h"
#include "battle/scene/battle_report.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/level_art.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/level_effects.h"
#include "battle/scene/party.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/run_counters.h"
#include "battle/scene/scene_camera.h"
#include "battle/scene/scene_parts.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/waves/field_events.h"
#include "data/challenges/daily_levels.h"
#include "data/core/server_connection.h"
#include "data/core/server_time.h"
#include "data/levels/battle_allowances.h"
#include "data/main/return_page.h"
#include "data/player/device_settings.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "framework/loading/scene_change.h"
#include "framework/message_box.h"
#include "tables/level_tables.h"
#include "user.pb.h"
#include "util/loading.h"
#include "util/random.h"

REGISTER(Battle);

namespace {

constexpr float kViewMeasureDelay = 1;
constexpr int32_t kGoldModeChoices = 5;

// Throttled numbers always show up to the first count, by chance up to the second, and never beyond.
constexpr int32_t kFewNumbers = 20;
constexpr int32_t kManyNumbers = 40;

// On a rectangular map the camera gets a dead zone when its view reaches one of these edges.
constexpr float kRectMapLow = -2;
constexpr float kRectMapHigh = 16;
constexpr float kEdgeDeadZone = 0.8f;

BattleData& Data() { return *Global<GameSession>().battleData; }

Object* FirstTagged(std::string_view tag) {
  const auto all = App::State<engine::Scene>().FindTagged(tag);
  return all.empty() ? nullptr : all.front();
}

const IntList& StartingBoxes(const DRLevel& level) {
  // The diamond boxes are offered until the daily turntable count reaches the limit; when the
  // level has none, the ordinary ones stand in.
  const bool diamonds_left = Global<DailyLevels>().DailyInfo->turntable_times() < DiamondBoxLimit();
  return diamonds_left && !level.InitialBox1.empty() ? level.InitialBox1 : level.InitialBox;
}

void RequestSomeData() {
  // The challenge info is asked for again only when the player goes back to one of the two
  // challenge pages.
  const BattleReturnPage page = Utils::Game::ReturnPage();
  if (page == BattleReturnPage::DailyChallenge || page == BattleReturnPage::Challenge)
    Spawn(Global<DailyLevels>().RpcDayChallengeInfo());
}

}  // namespace

// ---- Set-up

void Battle::OnShow(const std::any& userData) {
  LogicSceneBase::OnShow(userData);
  // Without a level the set-up ends here, before ReadyOK is set.
  if (!Data().CurLevelTable) return Utils::UI::OpenDataErrMsg();
  Level = Data().CurLevelTable;
  ContinueFight = Data().IsContinueFight;
  if (ContinueFight) Feature<FightSave>().BeginRestore();
  if (Level->LevelBgm > 0) PlayBgm(Level->LevelBgm);
  camera->NormalOrthographicSize(NormalOrthographicSize);
  Feature<Targets>().UpdateCamearRect();
  bornPoint = FirstTagged(Const::BornPointTag);
  worldPoint = FirstTagged(Const::WorldTag);

  // These two stay out of InitDataInfo because that runs again for each floor, while the tower's
  // run and the party last. The tower has to come before it: InitDataInfo asks for its floor
  // count.
  Feature<TowerRun>().InitTowerData();
  Feature<Party>().Init();
  InitDataInfo();
  CallAfter(kViewMeasureDelay, [this] { view_size_ = viewBlock->GetViewBound(); });
  Spawn(LoadAlong(PrepareLevelArt(*this)));
  ReadyOK = true;
  Global<ServerConnection>().inFight = true;

  // A new fight is saved once its level is set up; a restored one already comes from a save.
  if (!ContinueFight) Feature<FightSave>().SaveFightInitData();
  EnterNormalLevel(Level->Id);
  BattleReport::SendEnter();
}

void Battle::InitDataInfo() {
  Level = Data().CurLevelTable;
  levelType = LevelType(Level->Type);
  mapType = MapType(Level->MapType);
  IsBattleTimeStop = false;
  NotTimeStopHeros.clear();
  initiativeLeave = false;
  enemiesSpawn->InitData();
  Feature<PassRule>().Init(*Level);
  SetGameModel();
  Feature<HandbookBonuses>().InitIllustratedHandbook();
  Feature<LevelEffects>().InitBattleLevelEffect();
  Feature<RunCounters>().UseAllSkillCount = 0;

  // The heroes of the first floor fight on, so a later floor neither creates the party nor lays
  // out starting boxes. Experience gems are laid out on both kinds of floor, but not in a restored
  // fight.
  const bool later_floor = IsTowerMode() && Feature<TowerRun>().TowerFloorCount > 1;
  if (Data().IsContinueFight) {
    Feature<FightSave>().LoadSaveFightData();
  } else {
    Feature<LevelBuffs>().SetTerms(Data().Term, Level->Term);
    if (later_floor) {
      Feature<LevelBuffs>().InitLevelBuffData();
    } else {
      Feature<FieldEvents>().InitLevelBox(StartingBoxes(*Level));
      Feature<Party>().CreateAll();
    }
    Feature<FieldEvents>().InitLevelExpGem(Level->InitialExp);
  }
}

void Battle::SetGameModel() {
  const LevelKind kind = KindOf(levelType);
  gameMode = kind.mode;
  fightLvUpType = kind.level_up;
  switch (gameMode) {
    case GameMode::Guild:
      return Feature<GuildFight>().InitGuildFightData();
    case GameMode::Gold:
      SelectSkillTimes = kGoldModeChoices;
      return Feature<EnemyEffects>().AddGoldModeBuffEffect();
    case GameMode::Ruins:
      return Feature<RuinsRun>().InitRunisData();
    case GameMode::Tower:   // began in OnShow, for all its floors
    case GameMode::Normal:  // the others begin with nothing of their own
    case GameMode::Parkour:
    case GameMode::RotaryCutter:
    case GameMode::Trial:
      break;
  }
}

// ---- The frame

void Battle::OnUpdateEveryFrame(float seconds) {
  // Finish sets Settlement and GameOver together, so the return below keeps the drops from being
  // updated twice in a frame. While the revive page is open GameOver stands alone, and the drops
  // wait too.
  if (Settlement) dropItemMng->DropUpdate();  // what the last enemies have left
  if (GameOver || !controlHero || Utils::IsLoading()) return;
  Targets& targets = Feature<Targets>();
  enemiesSpawn->SpawnUpdate(seconds);
  dropItemMng->DropUpdate();
  Feature<LevelBuffs>().LevelBuffUpdate(seconds);
  // Turntables and the camera's dead zone do not need every frame; ResetSlotTickTime can put this
  // off by a full period.
  if (slow_.Tick(seconds)) {
    Feature<Turntables>().OpenNext();
    CheckCameraView();
  }
  Feature<BattleReport>().LevelUpStateUpdate(seconds);
  targets.UpdateCamearRect();
  if (IsGuildMode()) Feature<GuildFight>().GuildFightUpdate(seconds);
  targets.RebuildLists();
  Feature<FightSave>().Update();
  Feature<Party>().UpdateRangeLines();
}

void Battle::LateUpdate() { Feature<Targets>().DropWithdrawn(); }

void Battle::CheckCameraView() {
  if (mapType != MapType::Rect || !CheckHeroVaild()) return;
  // The axes are judged apart. With a view 8 high, a hero at y 13 has its upper edge at 17 and
  // gets the dead zone; at y 7 the view spans 3 to 11 and the dead zone is 0.
  const auto dead_zone = [](float position, float view) {
    return position + view / 2 >= kRectMapHigh || position - view / 2 <= kRectMapLow ? kEdgeDeadZone : 0;
  };
  const Vec2 hero = controlHero->object().Position();
  LogicCamera()->SetCameraDeadZone(dead_zone(hero.x, view_size_.x), dead_zone(hero.y, view_size_.y));
}

// ---- Services

bool Battle::CheckHeroVaild() const { return controlHero && controlHero->Alive(); }
bool Battle::CheckWallVaild() const { return wall && wall->Alive(); }
int32_t Battle::FightTime() const { return enemiesSpawn->fightTime; }
int32_t Battle::fightTimeSpeed() const { return 1 + InBattle<LevelBuffs>().TimeSpeed; }
bool Battle::Parkouring() const { return gameMode == GameMode::Parkour && !enemiesSpawn->InBassWave; }
Vec2 Battle::bornPosition() const { return bornPoint->Position(); }
void Battle::CameraShake(float amplitude) { LogicCamera()->Jolt(amplitude, camera_shake_frequency); }

void Battle::ChangeFightTimeSpeed(float speed) {
  // The speed belongs to the whole application, so it has to be set back to 1 when the battle is
  // left.
  App::Current().speed = speed;
  openDoubleTime = speed >= 2;
}

void Battle::PopText(PopTextType type, int32_t content, float x, float y, bool throttled) {
  const int32_t in_use = damageTextGenerate->UseCount;
  if (throttled && in_use > kFewNumbers) {
    if (in_use > kManyNumbers) return;
    // Drawn from the show's stream: the number setting must not change the fight.
    const int32_t percent = 100 - 90 * in_use / 80;
    // With 30 numbers in use, 90 * 30 / 80 is 33 in whole numbers, so 67 of 100 are shown; at 40
    // it is still 55, and beyond that none.
    if (!Utils::Probability(percent, 100, App::Current().show)) return;
  }
  if (DeviceSettings::FightDamageText()) damageTextGenerate->PopText(type, content, {x, y});
}

// ---- The end

bool Battle::CheckPassState() { return Feature<PassRule>().CheckPassState(); }
void Battle::PassLevel() { Finish(true); }
void Battle::PassFail() { Finish(false); }

void Battle::Finish(bool victory) {
  // GameOver could not serve as this test, because it is also set while the revive page is open.
  if (Settlement) return;  // the first ending counts
  IsVictory = victory;
  Feature<FightSave>().SaveBattle();  // closed before it is settled, the fight ends in the same way
  GameOver = true;
  Settlement = true;
  BattleResult(victory, FightTime());
}

void Battle::SendFinishMaidian() const { BattleReport::SendFinish(); }

void Battle::ReturnMainScene(bool settled) {
  ChangeFightTimeSpeed(1);
  if (settled)
    Spawn(RpcServerInfo(false));
  else
    RequestSomeData();
  SendFinishMaidian();
  Global<Functions>().CheckOpenFunc(Const::TableDefine::OpenFuncCondition::Challenge);
  App::Current().ResumeAll();
  GameOver = true;  // nothing is fought or saved while the scene changes
  Settlement = true;
  // GameOver is set before the save is cleared: a frame that still runs returns ahead of the
  // FightSave update and cannot write it anew.
  Global<LocalSave>().ClearFightData();
  GoToMainScene();
}

void Battle::ChangeNullScene() { GoToNowhere(); }

void Battle::TrialInvalid() {
  // The return hangs on the OK button, so the box offers nothing else and has to be answered.
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, [this] { ReturnMainScene(false); }},
                         .content = "TrialTips_ChallengeOver",
                         .language = true,
                         .onlyOK = true,
                         .mustAnswer = true});
}

void Battle::OnHide(bool shutdown) {
  LogicSceneBase::OnHide(shutdown);
  if (!shutdown) Global<ServerConnection>().inFight = false;
}

void Battle::OnRecycle() {
  LogicSceneBase::OnRecycle();
  GameOver = true;
  // Repeated here for ways out that skip ReturnMainScene, such as ChangeNullScene.
  App::Current().speed = 1;
  Feature<Targets>().Clear();
  BattleEntityPool::Clear();
  StopBgm();
}
