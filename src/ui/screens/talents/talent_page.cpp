// The talent screen: a ladder of steps to buy from the bottom up, the talent offer, and gifts for videos.
#include "data/core/server_connection.h"
#include "data/heroes/skill_texts.h"
#include "data/offers/limited_gifts.h"
#include "data/player/analytics_milestones.h"
#include "data/player/functions.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "protocol/messages.h"
#include "tables/accessory_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/top_prefab.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/screens/shop/ad_resource_info.h"
#include "ui/screens/talents/talent_info.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/text.h"

using Const::TableDefine::Function;
using Const::TableDefine::LimitGiftsType;
using Utils::Table::LoadAll;

class TalentPage : public BaseMainPage {
 public:
  void RefreshPage();
  void CloseWindom();
  void OnClickTalentGift();
  void OpenAds();
  void CloseAds();

  Ref<OSAGridAdapter> talentlist;
  Ref<TalentInfo> info;
  Ref<TopPrefab> top;
  Ref<Object> limitgift;
  Ref<CountdownCommon> giftcountdown;
  Ref<AdResourceInfo> adResInfo;
  Ref<Object> adsMask, adsBtn;
  DESCRIBE(talentlist, info, top, limitgift, giftcountdown, adResInfo, adsMask, adsBtn)
  ACTIONS(CloseWindom, OnClickTalentGift, OpenAds, CloseAds)

 private:
  void CpnAwake() override;
  void Update() override;
  void UpdateTalentList(bool isUpLevel);
  void SkipTalent();
  void OnClickIconBnt(TalentIcon icon);
  Task<> OpenWindom(TalentIcon icon);
  Task<> OnClickUnlockBtn(TalentPurchase purchase);
  void UpdateLimitGift();
  void UpdateAdsButton();

  std::optional<TalentIcon> shown_;  // whose bubble is open
  double shown_at_ = 0;              // the list's offset when it opened
  int32_t taps_ = 0;
  bool busy_ = false;
};
REGISTER(TalentPage);

struct DataUITalent {};
using ControllerUITalent = EmptyController<DataUITalent>;

class UITalent : public UIDisplay<DataUITalent> {
 public:
  void OnRefreshView(const std::any&) override { page->RefreshPage(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<TalentPage> page;
  DESCRIBE(page)
};
SCREEN(UITalent);

namespace {

constexpr float kHighestIcon = 200;  // above it, the bubble would leave the screen
constexpr float kScrollSeconds = 0.3f, kScrollSettles = 0.47f, kRiseSeconds = 0.3f;
constexpr int kRowsAboveBubble = 2;

// The list runs from the last step down to the first, between two fillers.
int PositionOf(int32_t step) { return int(LoadAll<DREvolved>().size()) + 1 - step; }

int32_t FirstKeyStep() {
  const auto first = Utils::Table::FindItem<DREvolved>([](const DREvolved& step) { return step.KeyEVO > 0; });
  return first ? first->Id : 0;
}

// The pole to the very last step is drawn as soon as the one before it is in reach.
int32_t LastStepInReach() {
  for (const DREvolved& step : LoadAll<DREvolved>())
    if (Global<Wallet>()->level < step.Level && PositionOf(step.Id) > 1) return step.Id - 1;
  return int32_t(LoadAll<DREvolved>().size());
}

// The end of a talent offer that can still be bought; 0 when it has none.
std::optional<int64_t> TalentGiftEnd() {
  if (!Global<Functions>().FuncUnLock(Function::TalentGift)) return std::nullopt;
  const IntList gifts = Global<LimitedGifts>().GetLimitGift(LimitGiftsType::Talent);
  const auto offer = gifts.empty() ? nullptr : Global<LimitedGifts>().OnOffer(gifts[0]);
  return offer ? std::optional(offer->end_time()) : std::nullopt;
}

void ReportUnlock(const DREvolved& step, bool key) {
  const std::string id = std::to_string(step.Id);
  const std::string name = key ? TalentOf(step, true)->Name : id;
  ChannelLogic::GoogleEvent("evolve_success", {{"evolve_name", name}});
  ChannelLogic::SendShuShuEvent(
      "talent", {{"talent_id", id}, {"talent_name", name}, {"talent_type", key ? "特殊" : "普通"}});
  if (!key) return;
  ChannelLogic::SetShuShuUserProperties("max_specialevolve_id", id, "user_set");
  AFMD_NewUserSpecialTalent();
  ChannelLogic::SetShuShuUserProperties("max_evolve_id", id, "user_set");
}

}  // namespace

void TalentPage::CpnAwake() {
  info->OnClickUnlock = {this, [this](TalentPurchase purchase) { Spawn(OnClickUnlockBtn(purchase)); }};
  adResInfo->CloseTalentWindow = {this, &TalentPage::CloseWindom};
  Global<Talents>().UpdateEvolveList.Add(this, &TalentPage::UpdateTalentList);
  Global<ServerConnection>().Renewed.Add(Owner(*this), [this] {
    UpdateTalentList(false);
    UpdateAdsButton();
    UpdateLimitGift();
  });
}

void TalentPage::RefreshPage() {
  UpdateTalentList(false);
  talentlist->WhenReady(*this, [this] { SkipTalent(); });
  CloseWindom();
  CloseAds();
  UpdateLimitGift();
}

void TalentPage::UpdateTalentList(bool isUpLevel) {
  const auto steps = LoadAll<DREvolved>();
  TalentPrefabModel model{.index = int32_t(steps.size()) + 1,
                          .firstID = FirstKeyStep(),
                          .targetLevel = LastStepInReach(),
                          .isUpLevel = isUpLevel,
                          .OnClickIconBnt = {this, &TalentPage::OnClickIconBnt}};
  std::vector models{model};
  for (size_t i = steps.size(); i-- > 0;) {
    model.table = &steps[i];
    model.index = int32_t(i);
    models.push_back(model);
  }
  models.push_back({});
  talentlist->SetItems(std::move(models));
  if (top) top->ChangeBtn(true);
}

void TalentPage::SkipTalent() {
  talentlist->ScrollTo(PositionOf(std::max(Global<Talents>().EvolveInfo->commons(), 1)), 0.5f);
}

void TalentPage::OnClickIconBnt(TalentIcon icon) {
  talentlist->Stop();
  ++taps_;
  if (shown_ && shown_->table == icon.table && shown_->key == icon.key)
    CloseWindom();
  else
    Spawn(OpenWindom(std::move(icon)));
}

Task<> TalentPage::OpenWindom(TalentIcon icon) {
  if (icon.root->Position().y - object().Position().y > kHighestIcon) {
    CloseWindom();
    const int position = PositionOf(icon.table->Id);
    talentlist->ScrollTo(std::max(position - kRowsAboveBubble, 0), 0, kScrollSeconds);
    const int tap = taps_;
    co_await Delay(kScrollSettles);
    // The player may have scrolled or tapped on meanwhile, and the cell may show another step by now.
    if (tap != taps_ || !icon.root || icon.root->FindAbove<TalentPrefabItem>()->data->table != icon.table)
      co_return;
  }
  shown_ = icon;
  shown_at_ = talentlist->Offset();
  info->InitInfo(icon);
}

void TalentPage::CloseWindom() {
  shown_.reset();
  info->OnCloseWindom();
}

void TalentPage::Update() {
  if (shown_ && (talentlist->Dragging() || talentlist->Offset() != shown_at_)) CloseWindom();
}

Task<> TalentPage::OnClickUnlockBtn(TalentPurchase purchase) {
  if (!shown_ || busy_) co_return;
  const Row<DREvolved> step = shown_->table;
  const bool key = shown_->key;
  const auto price = TalentPrice(*step, purchase);
  const Action<> leave{this, [] {
                         Global<Wallet>().RefreshWalle();
                         Utils::UI::DeleteUI("UITalent");
                       }};
  if (!TalentOf(*step, key) || !price || !RequirePrice(*price, leave)) co_return;
  CloseWindom();
  {
    const BusyScope busy(busy_);
    const bool learned = co_await Global<Talents>().PrcUpEvolve(step->Id, purchase);
    if (!learned) co_return;
  }
  ReportUnlock(*step, key);
  UpdateTalentList(!key);
  Utils::UI::OpenUITips(
      Utils::Text::GetLanguageText("Talent_Unlock_Tips", Utils::Game::GetTalentDesc(*step, key)), false);
  co_await Delay(kRiseSeconds);
  Global<Wallet>().RefreshWalle();
  UpdateRedHot(RedDotType::Talent);
}

void TalentPage::UpdateLimitGift() {
  const auto end = TalentGiftEnd();
  limitgift->SetActive(end.has_value());
  SetObjActive(giftcountdown, end > 0);
  if (end > 0) giftcountdown->SetCountDown(*end, {this, &TalentPage::UpdateLimitGift});
}

void TalentPage::OnClickTalentGift() {
  Global<LimitedGifts>().OpenLimitedGifts(LimitGiftsType::Talent, {this, &TalentPage::UpdateLimitGift});
}

void TalentPage::OpenAds() {
  adsMask->SetActive(true);
  adResInfo->InitInfo(true, {this, &TalentPage::CloseAds});
}

void TalentPage::CloseAds() {
  adsMask->SetActive(false);
  UpdateAdsButton();
}

void TalentPage::UpdateAdsButton() { adsBtn->SetActive(!adResInfo->IsAllWatch()); }
