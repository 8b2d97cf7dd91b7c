// The show after recruiting. The heroes appear one by one, each tap bringing the next; a ten-draw ends with
// all ten as cards. "Recruit again" opens the screen anew, which starts over with the new heroes.
#include "ui/screens/heroes/show_recruit.h"

#include "data/player/functions.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "shop.pb.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/heroes/recruit_cards.h"
#include "ui/screens/heroes/recruit_reveal.h"
#include "ui/screens/shop/shop_cost_btn.h"
#include "util/busy_scope.h"
#include "util/sound.h"

using Parameter = Utils::UIParameter::UIShowRecruit;

struct DataUIShowRecruit : Parameter {};
using ControllerUIShowRecruit = CopyController<DataUIShowRecruit, Parameter>;

class UIShowRecruit : public UIDisplay<DataUIShowRecruit> {
 public:
  void OnInitDisplay() override { Utils::Sound::MuteMusic(true); }
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override;
  void OnClickCloseBtn();  // a tap anywhere: goes on
  void OnClickSkipBtn();
  void OnClickRepurchaseBtn() { DisplayData->OnCostBtn(); }

  Ref<RecruitRoleAnim> RoleAnim;
  Ref<ShowTenRecruitAnimation> showTenAnimation;
  Ref<Image> bgImag;
  std::vector<Sprite> bgSprite;  // behind a hero, behind the cards
  Ref<Object> result, IsNew, btnObj, skipBtn, tipsTxt;
  Ref<RoleName> objName;
  Ref<RoleRarityInfo> rarity;
  Ref<RoleTranslateChip> transChip;
  Ref<Label> btnTips;
  Ref<DrawPriceLabel> price;
  DESCRIBE(RoleAnim, showTenAnimation, bgImag, bgSprite, result, IsNew, btnObj, skipBtn, tipsTxt, objName,
           rarity, transChip, btnTips, price)
  ACTIONS(OnClickCloseBtn, OnClickSkipBtn, OnClickRepurchaseBtn)

 private:
  bool IsTen() const { return DisplayData->Multip == kTenDraw; }
  bool Animating() const { return dealing_ || RoleAnim->InIntro() || RoleAnim->IsPlay(); }
  void ClearStage(bool cards);
  Task<> BuildPrefab();
  Task<> ShowAllPrefab();
  void ShowButtons();

  SoundHandle drums_;
  size_t curIndex = 0;    // the next result; beyond the list once the cards lie
  bool dealing_ = false;  // the cards fly in, and a second tap must not close them unseen
  IntMap rewardList;      // the extra rewards of all draws since the screen opened
};
SCREEN(UIShowRecruit, [] {
  Parameter sample{};
  sample.table =
      Utils::Table::Group(&DRShop::Type, int32_t(Const::TableDefine::StoreType::RoleRecruit)).at(0);
  sample.rewards.emplace_back().set_id(std::to_string(Const::DefaultRoleID));
  return sample;
});

void UIShowRecruit::OnRefreshView(const std::any&) {
  for (const auto& extra : DisplayData->extraReward)
    rewardList.Add(engine::ParseOr0(extra.id()), extra.num());
  curIndex = 0;
  ClearStage(false);
  SetObjActive(btnObj, false);
  SetObjActive(skipBtn, true);
  if (DisplayData->rewards.empty()) return;
  drums_ = Utils::Sound::PlaySound(AudioIDType::GachaBGM);
  RoleAnim->PlayIntro([this] { Spawn(BuildPrefab()); });
}

void UIShowRecruit::ClearStage(bool cards) {
  Utils::Sound::StopSound(drums_);
  RoleAnim->Clear();
  showTenAnimation->ClearAllPrefab();
  SetPicture(*bgImag, bgSprite, cards);
  SetObjActive(result, false);
  SetObjActive(tipsTxt, false);
}

// A result that names no hero is passed without a reveal.
Task<> UIShowRecruit::BuildPrefab() {
  ClearStage(false);
  const auto unit = DisplayData->rewards.at(curIndex);
  if (const auto role = RecruitedHero(unit)) {
    co_await RoleAnim->ShowRole(role);
    objName->Setup(role);
    rarity->SetData(role->Rank, role->IsSpecial);
    SetObjActive(IsNew, !unit.trans());
    transChip->SetData(unit);
    SetObjActive(result, true);
  }
  ++curIndex;
  SetObjActive(tipsTxt, true);
  if (!IsTen()) ShowButtons();
}

Task<> UIShowRecruit::ShowAllPrefab() {
  curIndex = DisplayData->rewards.size() + 1;
  ClearStage(true);
  SetObjActive(skipBtn, false);
  {
    const BusyScope dealing(dealing_);
    co_await showTenAnimation->SetData(DisplayData->rewards);
  }
  SetObjActive(tipsTxt, true);
  ShowButtons();
}

void UIShowRecruit::ShowButtons() {
  SetObjActive(skipBtn, false);
  if (!DisplayData->table) return;
  SetObjActive(btnObj, true);
  CalmDraws();
  SetText(btnTips, IsTen() ? "RecruitRole_10" : "RecruitRole_1");
  price->Show(Global<Shop>().PriceOf(*DisplayData->table, DisplayData->Multip));
}

void UIShowRecruit::OnClickCloseBtn() {
  if (Animating()) return;
  const size_t count = DisplayData->rewards.size();
  if (curIndex < count) return Spawn(BuildPrefab());
  if (curIndex == count && IsTen()) return Spawn(ShowAllPrefab());
  OnClickBackGround();
}

void UIShowRecruit::OnClickBackGround() {
  CloseSelf();
  Global<Functions>().CheckNewFuncOpen();
}

// Of ten heroes it leads to the cards, of one past the gate. A reveal is never cut short.
void UIShowRecruit::OnClickSkipBtn() {
  if (IsTen()) {
    if (!RoleAnim->IsPlay()) Spawn(ShowAllPrefab());
    return;
  }
  SetObjActive(skipBtn, false);
  if (RoleAnim->InIntro()) Spawn(BuildPrefab());
}

// Here and not behind the close button, because a jump to the shop closes the screen too.
void UIShowRecruit::OnDestoryDisplay() {
  Utils::Sound::MuteMusic(false);
  Global<Wallet>().RefreshWalle();
  Global<Rewards>().ShowUIAward(rewardList, std::exchange(Global<Shop>().PopPrivilegePage, {}));
}
