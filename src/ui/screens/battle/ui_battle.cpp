#include "ui/screens/battle/ui_battle.h"

#include "battle/choices/level_up_queue.h"
#include "battle/choices/random_weapon_pool.h"
#include "battle/scene/battle_guides.h"
#include "battle/scene/battle_popup.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/popup_parameters.h"
#include "battle/units/hero.h"
#include "battle/units/hero_voices.h"
#include "data/core/server_connection.h"
#include "data/levels/battle_allowances.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/tutorial/guide_component.h"
#include "engine/assets/resources.h"
#include "framework/build_settings.h"
#include "framework/error_upload.h"
#include "framework/message_box.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/battle/cards/get_weapon_select.h"
#include "ui/screens/battle/hud/battle_enemy_gen.h"
#include "ui/screens/battle/hud/battle_get_res.h"
#include "ui/screens/battle/hud/wave_readout.h"
#include "ui/screens/battle/pause/pause_page.h"
#include "util/time_help.h"

using ControllerUIBattle = EmptyController<DataUIBattle>;
SCREEN(UIBattle);

namespace {

constexpr int32_t kFirstLevel = 1;
constexpr int64_t kSlowFrames = 10;  // between two looks at the level-up queue

struct HudState {
  Ref<UIBattle> page;
};

}  // namespace

Ref<UIBattle> UIBattle::Instance() { return App::State<HudState>().page; }

template <class F>
void UIBattle::EachPart(F call) {
  for (const Ref<HudPart>& part : parts_)
    if (part) Guard("HUD", [&] { call(*part); });
}

void UIBattle::OnInitDisplay() {
  Utils::UI::CloseAll("UIBattle");
  const Ref<Battle> battle = Battle::Instance();
  if (!battle || !battle->Level) return Utils::UI::OpenDataErrMsg();
  App::State<HudState>().page = this;
  ChannelLogic::SendShuShuPageEvent("1-1");

  InBattle<LevelUpQueue>();  // starts counting level-ups
  battle->OnNextFloor.Add(this, &UIBattle::InitPage);
  battle->BulletSpeedScal = BulletSpeedScal;
  battle->OnPickWeaponEvent = [](WeaponGroupType type) {
    return InBattle<RandomWeaponPool>().GetRandomWeapon(type);
  };
  ShowModeWidgets();
  for (HudPart* part : object().AllBelow<HudPart>()) parts_.push_back(part);
  EachPart([](HudPart& part) { part.InitData(); });
  battle->InitDataAfterUI();
  Guard("HUD", [this] { OpenFirstPopups(); });
  if (Global<GuideComponent>().IsOn()) CheckBattleGuide();
}

void UIBattle::OnDestoryDisplay() { App::State<HudState>().page = nullptr; }

void UIBattle::ShowModeWidgets() {
  const Battle& battle = TheBattle();
  SetObjActive(skillRangleTips, battle.Level->Id == kFirstLevel);
  SetObjActive(NormalFightRoot, !battle.IsGuildMode());
  SetObjActive(GuildFightRoot, battle.IsGuildMode());
  SetObjActive(BuffInfoBtn, !InBattle<LevelBuffs>().Datas.empty());
  SetObjActive(GMBtn, App::State<BuildSettings>().GM);
}

void UIBattle::OpenFirstPopups() {
  const Battle& battle = TheBattle();
  if (battle.IsFourToTwoSkillMode()) {
    OpenRules(false);
    return OpenFirstCards();
  }
  const bool preview = !battle.ContinueFight && battle.Level->Id > kFirstLevel;
  OpenRules(preview);
  if (battle.ContinueFight) return;
  CheckSuppressingFire();
  if (preview) EnemyGen->InitData();
  Utils::Game::RandomHeroPlayVoice(LogicSoundComponent::eRemoteType::BattleStart, true);
}

// The modes that pick two of four cards begin with a choice, and have no use for extra level-ups.
void UIBattle::OpenFirstCards() {
  const Battle& battle = TheBattle();
  LvUpPage->Load4To2BuffEffect();
  LvUpPage->RefreshTowerFury();
  const bool choosing =
      battle.ContinueFight ? InBattle<FightSave>().Saved().IsIn4_2SkillPage : battle.SelectSkillTimes > 0;
  if (!choosing) return;
  ErrorUpload::UtilsLogOnError("w1");
  LvUpPage->OpenPage(LevelUpType::None);
}

void UIBattle::CheckSuppressingFire() {
  LocalSave& save = Global<LocalSave>();
  const bool muted =
      save->SuppressingFireNoPopOneDay && !Utils::TimeHelp::AnotherDay(save->SuppressingFireTime);
  openSuppressingFire = !muted && SuppressingFiresLeft() > 0 &&
                        Global<Functions>().FuncUnLock(Const::TableDefine::Function::SuppressingFire);
}

void UIBattle::InitPage() {
  Battle& battle = TheBattle();
  ShowModeWidgets();
  battle.InitDataAfterUI();
  battle.OnRefreshUI.Raise();
  if (battle.SelectSkillTimes > 0) Spawn(OpenCardsOfFloor());
  LvUpPage->RefreshTowerFury();
}

// The player may just have opened the list of the level's rules.
Task<> UIBattle::OpenCardsOfFloor() {
  while (BattlePopup::AnyOpen()) co_await NextStep();
  ErrorUpload::UtilsLogOnError("w2");
  LvUpPage->OpenPage(LevelUpType::None);
}

// Nothing may escape from here: the screen base would close the HUD, and the battle could no longer be won.
void UIBattle::OnUpdateScaleEveryFrame(float seconds) {
  const Ref<Battle> battle = Battle::Instance();
  if (!battle || !battle->ReadyOK || battle->GameOver) return;

  EachPart([seconds](HudPart& part) { part.CustomUpdate(seconds); });
  Guard("HUD", [] { InBattle<BattleTips>().CheckWeaponDrawing(); });
  Guard("HUD", [this] {
    if (left_alone_ || Global<ServerConnection>().disconnected) OnClickPausePage();
  });
  if (openSuppressingFire && CanOpenPopup()) {
    openSuppressingFire = false;
    Guard("HUD", [] { Utils::UI::OpenUI("UISuppressingFire"); });
  }
  tick1S_ += seconds;
  if (tick1S_ >= 1) {
    tick1S_ -= 1;
    Guard("HUD", [this] { UpdateGameSecond(); });
  }
  if (Now().frame % kSlowFrames == 0) {
    Guard("HUD", [this] { CheckLvUp(); });
    EachPart([](HudPart& part) { part.UpdateTenthFrame(); });
  }
}

void UIBattle::UpdateGameSecond() {
  if (TheBattle().CheckPassState()) return waves->UpdatePassProcess(true);
  EachPart([](HudPart& part) { part.UpdateGameSecond(); });
}

void UIBattle::CheckLvUp() {
  if (!CanOpenPopup()) return;
  const std::optional<LevelUpType> next = InBattle<LevelUpQueue>().Take();
  // The gold mine, the tower and the ruins hand out their cards at the start of a stage instead.
  if (!next || (TheBattle().IsFourToTwoSkillMode() && !TheBattle().IsGuildMode())) return;
  ErrorUpload::UtilsLogOnError("w3");
  LvUpPage->OpenPage(*next);
}

bool UIBattle::CanOpenPopup() const {
  const Ref<Battle> battle = Battle::Instance();
  return battle && !battle->GameOver && !BattlePopup::AnyOpen();
}

void UIBattle::OnClickPausePage() {
  if (!CanOpenPopup()) return;
  left_alone_ = false;
  pausePage->OpenPage();
}

// While a pop-up closes, the fight already runs on, and the pause page has to wait for it. A fight whose hero
// has just fallen does not run on: the player will be asked about him.
void UIBattle::OnSuspend() {
  OnClickPausePage();
  const Ref<Battle> battle = Battle::Instance();
  left_alone_ = !App::Current().Paused() && !(battle && battle->GameOver);
}

void UIBattle::OnClickBuffInfo() { OpenRules(false); }

void UIBattle::OpenRules(bool with_preview) {
  if (!CanOpenPopup()) return;
  Utils::UIParameter::UIBuffInfo rules;
  if (with_preview) {
    rules.closeEvent = {&*EnemyGen, &BattleEnemyGen::OnClickClose};
    EnemyGen->closing = {this, [] { Utils::UI::DeleteUI("UIBuffInfo"); }};
    rules.preview = EnemyGen->window;
  }
  for (const LevelBuffData& buff : InBattle<LevelBuffs>().Datas) rules.buffList.push_back(buff.LevelBuff);
  if (!rules.buffList.empty()) Utils::UI::OpenUI("UIBuffInfo", rules);
}

void UIBattle::OnClickBuffNode() {
  if (CanOpenPopup()) LvUpPage->InitFourToTwoSkillPage(true);
}

void UIBattle::OnClickCard() {
  if (CanOpenPopup()) Utils::UI::OpenUI("UIShowCard");
}

void UIBattle::TestOnClickBtn() {
  if (CanOpenPopup()) Utils::UI::OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{});
}

void UIBattle::OnOpenGMUI() { Utils::UI::Visit("UIGM"); }

void UIBattle::OnClickBackGround() { SetObjActive(skillRangleTips, false); }

void UIBattle::PlayGetResAnim(bool gold) { getResAnim->PlayAnim(gold); }

void UIBattle::CheckBattleGuide() {
  if (!Global<GuideComponent>().CheckGuideID(GuideComponent::kFieldStep))
    return TheBattle().controlHero->CheckBattleGuide();
  // The level's own hint would show through, so it waits.
  SetObjActive(skillRangleTips, false);
  auto& guide = App::State<engine::Resources>().Get("BattleGuide1").New(&object()).Get<BattleGuide1>();
  guide.closed = {this, &UIBattle::ShowModeWidgets};
}
