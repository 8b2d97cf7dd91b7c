// The pop-up that presents limited gifts as they come on offer. UILimitedPacksList lists those that run.
#include "data/offers/limited_gifts.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/store_products.h"
#include "tables/gift_pack_tables.h"
#include "ui/screens/offers/limited_gift_face.h"
#include "ui/widgets/model_holder.h"
#include "user.pb.h"
#include "util/collections.h"

using Utils::Table::Load;

// One gift's card. The pop-up has one for each layout.
class UILimiteaGiftInfo : public ComponentBase {
 public:
  // `settled` runs when the gift has been bought or has ended.
  void InitInfo(Row<DRLimitGift> gift, Action<> settled);
  Task<> OnClickCostBtn();
  void OnChangeValue(bool on);

  Ref<LimitedGiftFace> face;
  Ref<ModelHolder> sprieShow;  // optional: the animated picture
  Ref<Toggle> toggle;          // optional: a mark that lasts for the day
  DESCRIBE(face, sprieShow, toggle)
  ACTIONS(OnClickCostBtn, OnChangeValue)

 private:
  Row<DRLimitGift> curgift;
  Action<> callBack;
  bool mdSend = false;
};
REGISTER(UILimiteaGiftInfo);

struct DataUILimitedGiftBag : Utils::UIParameter::UILimitedGiftBag {};
using ControllerUILimitedGiftBag = CopyController<DataUILimitedGiftBag, Utils::UIParameter::UILimitedGiftBag>;

class UILimitedGiftBag : public UIDisplay<DataUILimitedGiftBag> {
 public:
  void OnInitDisplay() override {
    Global<LimitedGifts>().LimitGiftInfo.Changed.Add(this, &UILimitedGiftBag::CheckOffer);
  }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickClostBtn();  // on to the next gift

  std::vector<Ref<UILimiteaGiftInfo>> infolist;  // by layout - 1
  DESCRIBE(infolist)
  ACTIONS(OnClickClostBtn)

 private:
  void InitInfo(bool init);
  void CheckOffer();
  void Settle();

  size_t curindex = 0;
};
SCREEN(UILimitedGiftBag, [] { return Utils::UIParameter::UILimitedGiftBag{.giftlist = {3504, 3502}}; });

void UILimiteaGiftInfo::InitInfo(Row<DRLimitGift> gift, Action<> settled) {
  curgift = gift;
  callBack = settled;
  const auto offer = Global<LimitedGifts>().OnOffer(gift->Id);
  face->Show(gift, offer ? offer->end_time() : 0, settled);
  const bool animated = gift->BannerType != 0 && sprieShow;
  SetObjActive(face->banner, !animated);
  SetObjActive(sprieShow, animated);
  if (animated) Spawn(sprieShow->Show(gift->Animation));
  if (toggle) toggle->SetSilently(!Utils::TimeHelp::AnotherDay(Global<LocalSave>()->AdEquipLimitGift));
  if (!std::exchange(mdSend, true)) ReportGiftShown(*gift);
}

void UILimiteaGiftInfo::OnChangeValue(bool on) {
  Global<LocalSave>().Set(&SaveData::AdEquipLimitGift, on ? Utils::TimeHelp::CurTime() : 0);
}

Task<> UILimiteaGiftInfo::OnClickCostBtn() {
  const auto gift = curgift;
  if (!gift) co_return;
  if (!Global<LimitedGifts>().OnOffer(gift->Id)) co_return Utils::UI::OpenUITips("Tips_OutDate", true);
  const bool obtained = co_await Global<LimitedGifts>().Obtain(gift->Id);
  if (!obtained) co_return;
  if (IsFreeDailyGift(*gift))
    Utils::UI::DeleteUI("UILimitedGiftBag");
  else
    callBack();
}

void UILimitedGiftBag::OnRefreshView(const std::any&) {
  curindex = 0;
  if (DisplayData->giftlist.empty()) return;
  ChannelLogic::SendShuShuPageEvent("1-25");
  InitInfo(true);
}

void UILimitedGiftBag::InitInfo(bool init) {
  const auto gift = Load<DRLimitGift>(DisplayData->giftlist[curindex]);
  if (!gift) return;
  // The main screen need not present it again.
  Utils::Collections::ListAdd(Global<GameSession>().gameData->NewLimitGiftsId, gift->Id);
  if (init && gift->ShopID > 0)
    ChannelLogic::GoogleEvent("LimitGiftShow", {{"LimitGiftGpId", ChannelLogic::ProductOf(*gift).GoogleID},
                                                {"LimitGiftShopId", std::to_string(gift->Id)}});
  const auto layout = size_t(std::max(gift->GiftUIType, 1) - 1);
  for (size_t i = 0; i < infolist.size(); ++i) SetObjActive(infolist[i], i == layout);
  if (layout < infolist.size()) infolist[layout]->InitInfo(gift, {this, &UILimitedGiftBag::Settle});
}

void UILimitedGiftBag::OnClickClostBtn() {
  const auto& gifts = DisplayData->giftlist;
  while (++curindex < gifts.size())
    if (Global<LimitedGifts>().OnOffer(gifts[curindex])) return InitInfo(false);
  CloseSelf();
}

// The answer to a purchase may come long after the press, and not to whoever waited for it.
void UILimitedGiftBag::CheckOffer() {
  const auto& gifts = DisplayData->giftlist;
  if (curindex < gifts.size() && !Global<LimitedGifts>().OnOffer(gifts[curindex])) Settle();
}

void UILimitedGiftBag::Settle() {
  DisplayData->UpdataPage();
  CloseSelf();
}
