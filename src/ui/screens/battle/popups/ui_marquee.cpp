// The turntable that a chest opens. Its cells show the heroes of the battle. After "go", one light for each
// card runs over them and stops on the hero who gets that card; a panel then lists the cards. The battle is
// paused, so everything here runs in real time.
#include "battle/battle.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/battle_entity_pool.h"
#include "battle/drops/turntables.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/popup_parameters.h"
#include "battle/units/hero.h"
#include "data/player/ad_chances.h"
#include "data/player/functions.h"
#include "data/walls/wall_lords.h"
#include "engine/render/particles.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/accessory_tables.h"
#include "tables/hero_tables.h"
#include "tables/player_tables.h"
#include "tables/skill_tables.h"
#include "ui/screens/battle/popups/ad_roll_level.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"
#include "ui/screens/battle/popups/set_image_icon.h"
#include "ui/screens/battle/popups/ui_marquee_result_view.h"
#include "ui/widgets/model_holder.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/random.h"

struct DataUIMarquee : Utils::UIParameter::UIMarquee {};
using ControllerUIMarquee = CopyController<DataUIMarquee, Utils::UIParameter::UIMarquee>;

class UIMarquee : public BattlePopupScreen<DataUIMarquee> {
 public:
  void OnInitPopup() override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override;
  void OnClickGoBtn();
  Task<> InterruptAnim();
  void OnClickRates() { adRollRatePage->Show(); }

  std::vector<Ref<Image>> Root;    // the slots of the board, in the order in which the lights pass them
  std::vector<Sprite> ChangeIcon;  // the first marks a slot on which a light has stopped
  Prefab Obj, Infor;               // a cell, and a card of the result
  Ref<Object> Cur, CurRoot;        // a light, and the parent of its copies
  Ref<engine::Particles> EffObj;
  Ref<Object> goldObj;  // the chest
  Ref<ModelHolder> WallLord;
  Ref<Label> WallLordLines, TipsText;
  Ref<Object> OnClickBtn, OnClickBgBtn;  // go, skip
  Ref<Object> forceCloseBtn;             // the way out when the lights never stop
  Ref<ADRollLevel> rollLevel;
  Ref<ADRollDescPage> adRollRatePage;
  Ref<UIMarqueeResultVIew> InforObj;
  Ref<Object> RewardTempParent;
  DESCRIBE(Root, ChangeIcon, Obj, Infor, Cur, CurRoot, EffObj, goldObj, WallLord, WallLordLines, TipsText,
           OnClickBtn, OnClickBgBtn, forceCloseBtn, rollLevel, adRollRatePage, InforObj, RewardTempParent)
  ACTIONS(OnClickGoBtn, InterruptAnim, OnClickRates)

 private:
  enum class Phase { Idle, Running, Skipping, Result };
  struct Prize {
    int32_t skill_id;
    size_t cell;  // where its light stops
  };
  struct Light {
    Ref<Object> object;
    size_t cell;
  };

  IntList DrawCards(const IntList& heroes, Row<DRRollAdLv> level) const;
  void PlacePrizes(const IntList& cards);
  void ShowWallLord();
  Task<> RunLights();
  Task<> OfferForceClose();
  void MoveLight(Light& light, size_t cell);
  void MarkCell(size_t cell, float pulseTime);
  void SetInforShowData();

  Phase phase_ = Phase::Idle;
  std::vector<Ref<SetImageIcon>> ItemList;  // the cell of each slot
  std::vector<Prize> prizes_;
  std::vector<Light> lights_;
  SoundHandle soundHandle;
};
SCREEN(UIMarquee, [] { return Utils::UIParameter::UIMarquee{Const::TableDefine::MarqueeType::Gold}; });

namespace {

constexpr size_t kLightSpacing = 5;  // cells between the starts of two lights

// Seconds.
constexpr double kStepTime = 1.0 / 30;
constexpr double kSingleLightTime = 1.8, kAllLightsTime = 1.25, kSlowingTime = 1.1;
constexpr float kPulseTime = 0.2f, kSkipPulseTime = 0.15f, kCardTime = 0.2f;
constexpr float kCloseTime = 13;

void KeepPooledObjects(bool keep) {
  if (BattleEntityPool* pool = BattleEntityPool::Instance()) pool->suspendDisuse = keep;
}

}  // namespace

void UIMarquee::OnInitPopup() {
  IntList heroes;
  if (const Ref<Battle> battle = Battle::Instance())
    for (const Ref<Hero>& hero : battle->heroes) heroes.push_back(hero->roleTable->Id);
  for (size_t i = 0; i < Root.size() && !heroes.empty(); ++i) {
    ItemList.push_back(Obj.New(&Root[i]->object()).Get<SetImageIcon>());
    ItemList.back()->SetSkillData(heroes[i % heroes.size()]);
  }
  int32_t videos = 0;
  const Row<DRRollAdLv> level = Utils::Game::GetRollAdLvTable(videos);
  Turntables::Box* box = Battle::Instance() ? InBattle<Turntables>().Opened() : nullptr;
  const bool again = box && box->drawn;  // the game was closed while it was open
  const IntList cards = again ? box->cards : DrawCards(heroes, level);
  PlacePrizes(cards);
  if (box && !again) {
    box->drawn = true;
    box->cards = cards;
    InBattle<FightSave>().SaveBattle();
  }
  if (prizes_.empty()) {
    Utils::Debugger::Log("没有技能可供转盘随机");
    if (!UIMarqueeResultVIew::HoldsMoney(DisplayData->Type)) return CloseSelf();
  }

  popup_.Open(BattlePopup::Kind::TurnTable);
  KeepPooledObjects(true);
  ChannelLogic::SendShuShuPageEvent("1-3");
  ShowWallLord();
  SetObjActive(rollLevel, bool(level));
  if (level) rollLevel->UpdateData(*level, videos);
  if (prizes_.empty()) SetInforShowData();  // the chest still holds its gold or diamonds
}

void UIMarquee::OnDestoryDisplay() {
  Utils::Sound::StopSound(soundHandle);
  KeepPooledObjects(false);
  if (Battle::Instance()) InBattle<Turntables>().Close();
  BattlePopupScreen::OnDestoryDisplay();
}

IntList UIMarquee::DrawCards(const IntList& heroes, Row<DRRollAdLv> level) const {
  const auto drawn = level ? Utils::RandomWeight(TurntableChances(*level)) : std::nullopt;
  IntList ids;
  auto& cards = ChooseSkillMgr::Instance();
  for (const auto& card : cards.RandomSkillByRoles(heroes, int32_t(drawn.value_or(0)) + 1))
    ids.push_back(card.skill_id);
  cards.SetCurrPickUpSkills({});  // they are won already, and no offer
  return ids;
}

// Each card gets a free cell of its hero, searched from a random one.
void UIMarquee::PlacePrizes(const IntList& cards) {
  for (const int32_t skill_id : cards) {
    const auto card = Utils::Table::Load<DRSkill>(skill_id);
    if (!card) continue;  // an update has removed it since the chest was saved
    const int32_t role_id = card->roleid;
    const auto first = size_t(App::Current().show.Below(int32_t(ItemList.size())));
    for (size_t step = 0; step < ItemList.size(); ++step) {
      const size_t cell = (first + step) % ItemList.size();
      if (ItemList[cell]->role_id != role_id || Contains(prizes_, cell, &Prize::cell)) continue;
      prizes_.push_back({skill_id, cell});
      break;
    }
  }
  Utils::Debugger::Log("RewardCount:" + std::to_string(prizes_.size()) +
                       " roleid_skillid_list.Count:" + std::to_string(cards.size()));
  if (prizes_.size() != cards.size())
    LogWarning("当前为" + std::to_string(cards.size()) + "类型奖励数量" + std::to_string(prizes_.size()) +
               "，异常");
}

void UIMarquee::ShowWallLord() {
  const auto fielded = Global<WallLords>().GetBattleWallLord();
  const auto lord = Utils::Table::Load<DRCityLord>(fielded ? fielded->id() : 0);
  if (!lord) return;
  Spawn(WallLord->Show(lord->Portrait));
  SetText(WallLordLines, lord->Line);
}

void UIMarquee::OnClickGoBtn() {
  if (phase_ != Phase::Idle) return;
  phase_ = Phase::Running;
  goldObj->SetActive(false);
  OnClickBtn->SetActive(false);
  OnClickBgBtn->SetActive(Global<Functions>().FuncUnLock(Const::TableDefine::Function::TurnTableSkip));
  SetObjActive(TipsText, true);
  EffObj->Play();
  for (size_t i = 0; i < prizes_.size(); ++i) {
    lights_.push_back({Utils::EngineHelp::Instantiate(*Cur, *CurRoot), 0});
    MoveLight(lights_.back(), i * kLightSpacing);
  }
  soundHandle = Utils::Sound::PlaySound(AudioIDType::Turntableturning, true);
  Spawn(RunLights());
  Spawn(OfferForceClose());
}

// Several lights first run together. Then each runs alone for a while, from where the one before has stopped,
// and stops at its prize.
Task<> UIMarquee::RunLights() {
  const bool several = lights_.size() > 1;
  for (const double end = Now().real + kAllLightsTime; several && Now().real < end;) {
    co_await RealDelay(kStepTime);
    if (phase_ != Phase::Running) co_return;
    for (Light& light : lights_) MoveLight(light, light.cell + 1);
  }
  for (Light& light : lights_) light.object->SetActive(false);

  for (size_t i = 0; i < lights_.size(); ++i) {
    if (i > 0) MoveLight(lights_[i], prizes_[i - 1].cell);
    lights_[i].object->SetActive(true);
    const double earliest = Now().real + (several ? kSlowingTime : kSingleLightTime);
    while (Now().real < earliest || lights_[i].cell != prizes_[i].cell) {
      co_await RealDelay(kStepTime);
      if (phase_ != Phase::Running) co_return;
      MoveLight(lights_[i], lights_[i].cell + 1);
    }
    lights_[i].object->SetActive(false);
    MarkCell(prizes_[i].cell, kPulseTime);
  }
  Utils::Sound::StopSound(soundHandle);
  co_await RealDelay(2 * kPulseTime);
  if (phase_ == Phase::Running) SetInforShowData();
}

Task<> UIMarquee::OfferForceClose() {
  co_await RealDelay(kCloseTime);
  forceCloseBtn->SetActive(phase_ == Phase::Running);
}

void UIMarquee::MoveLight(Light& light, size_t cell) {
  light.cell = cell % Root.size();
  light.object->SetPosition(Root[light.cell]->object().Position());
}

void UIMarquee::MarkCell(size_t cell, float pulseTime) {
  constexpr float kPulseScale = 1.2f;
  ItemList[cell]->SetHighLight(true);
  SetPicture(*Root[cell], ChangeIcon, 0);
  Utils::Sound::PlaySound(AudioIDType::TurntablePick);
  Root[cell]->object().SetLocalScale(1);
  engine::TweenScale(Root[cell]->object(), {kPulseScale, kPulseScale}, pulseTime,
                     {.times = 2, .back_and_forth = true, .real_time = true, .key = "Pulse"});
}

Task<> UIMarquee::InterruptAnim() {
  if (phase_ != Phase::Running) co_return;
  phase_ = Phase::Skipping;
  Utils::Sound::StopSound(soundHandle);
  OnClickBgBtn->SetActive(false);
  SetObjActive(TipsText, false);
  for (Light& light : lights_) light.object->SetActive(false);
  for (size_t i = 0; i < prizes_.size(); ++i) {
    MarkCell(prizes_[i].cell, kSkipPulseTime);
    co_await RealDelay(2 * kSkipPulseTime);
  }
  SetInforShowData();
}

void UIMarquee::SetInforShowData() {
  phase_ = Phase::Result;
  EffObj->Stop(true);
  OnClickBgBtn->SetActive(false);
  SetObjActive(TipsText, false);
  InforObj->Open(DisplayData->Type, {this, &UIMarquee::CloseSelf});
  float delay = 0;
  for (const Prize& prize : prizes_) {
    Guard("turntable", [&] {
      ChooseSkillMgr::Instance().ChooseSkill(prize.skill_id);
      Object& card = Infor.New(RewardTempParent.Get());
      card.Get<SetImageIcon>().SetSkillResultData(prize.skill_id);
      card.SetLocalScale(0);
      engine::TweenScale(card, {1, 1}, kCardTime,
                         {.ease = engine::Ease::OutBack, .delay = delay, .real_time = true});
    });
    delay += kCardTime;
  }
  if (!Battle::Instance()) return;
  if (Turntables::Box* box = InBattle<Turntables>().Opened()) box->cards.clear();
  if (DisplayData->Type == Const::TableDefine::MarqueeType::Skill) InBattle<Turntables>().Close();
  InBattle<FightSave>().SaveBattle();  // the periodic save stands still while the game is paused
}

// No tap throws the chest away: before "go" it does nothing, then it skips to the result if the player may
// skip or the lights take too long, and there it collects.
void UIMarquee::OnClickBackGround() {
  const bool skips = OnClickBgBtn->Active() || forceCloseBtn->Active();
  if (phase_ == Phase::Running && skips) Spawn(InterruptAnim());
  if (phase_ == Phase::Result) Spawn(InforObj->OnClickClose());
}
