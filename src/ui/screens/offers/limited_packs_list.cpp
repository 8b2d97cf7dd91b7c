#include "ui/screens/offers/limited_packs_list.h"

#include "data/offers/limited_gifts.h"
#include "data/player/rewards.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "ui/screens/offers/limited_gift_face.h"
#include "user.pb.h"
#include "util/contains.h"

struct LimitPackEntryModel {
  Row<DRLimitGift> gift{};
  int64_t endTime = 0;
  int32_t buyTimes = 0;
  Action<> UpdatePage;  // the gift has ended
};

class LimitPackEntryPrefab : public OSAItem<LimitPackEntryModel> {
 public:
  void UpdateViews() override;
  void OnClickEntryBtn() { Spawn(Global<LimitedGifts>().Obtain(data->gift->Id)); }

  Ref<LimitedGiftFace> face;
  Ref<Label> remainTimes;
  Ref<Image> bgImg, nameBgImg, itemBgImg;
  std::vector<Sprite> bgSprite, NamebgSprite, ItembgSprite;  // by QualityBanner - 1
  Ref<Object> ReddotNode;
  DESCRIBE(face, remainTimes, bgImg, nameBgImg, itemBgImg, bgSprite, NamebgSprite, ItembgSprite, ReddotNode)
  ACTIONS(OnClickEntryBtn)
};
CELL(LimitPackEntryModel, LimitPackEntryPrefab);

struct DataUILimitedPacksList : Utils::UIParameter::UILimitedPacksList {};
using ControllerUILimitedPacksList =
    CopyController<DataUILimitedPacksList, Utils::UIParameter::UILimitedPacksList>;

class UILimitedPacksList : public UIDisplay<DataUILimitedPacksList> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { UpdateEntryList(); }
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> entrylist;
  DESCRIBE(entrylist)

 private:
  void UpdateEntryList();
  void UpdatePage();

  IntList giftlist;
  bool sendMD = false;
};
SCREEN(UILimitedPacksList);

void LimitPackEntryPrefab::UpdateViews() {
  const DRLimitGift& gift = *data->gift;
  face->Show(data->gift, data->endTime, data->UpdatePage);
  SetObjActive(ReddotNode, IsFreeDailyGift(gift));
  SetObjActive(remainTimes, gift.Purchase_time > 0);
  SetText(remainTimes, "DailyGoldMissionBuyTimes", gift.Purchase_time - data->buyTimes);
  const int32_t look = std::max(gift.QualityBanner, 1) - 1;
  SetPicture(*bgImg, bgSprite, look);
  SetPicture(*nameBgImg, NamebgSprite, look);
  SetPicture(*itemBgImg, ItembgSprite, look);
}

void UILimitedPacksList::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-35");
  Global<Rewards>().RewardCloseEvent.Add(this, &UILimitedPacksList::UpdatePage);
}

void UILimitedPacksList::UpdateEntryList() {
  const auto& gifts = Global<LimitedGifts>();
  giftlist = gifts.ListOf(DisplayData->type);
  if (giftlist.empty()) {
    DisplayData->UpdatePage();
    return CloseSelf();
  }
  std::vector<LimitPackEntryModel> entries;
  for (int32_t id : giftlist) {
    const auto row = Utils::Table::Load<DRLimitGift>(id);
    const auto offer = gifts.OnOffer(id);
    if (!offer) continue;
    entries.push_back(
        {row, offer->end_time(), offer->buy_times(), {this, &UILimitedPacksList::UpdateEntryList}});
    if (!sendMD) ReportGiftShown(*row);
  }
  sendMD = true;
  entrylist->SetItems(std::move(entries));
}

// After a reward: the gifts that the purchase has brought on offer are presented at once.
void UILimitedPacksList::UpdatePage() {
  IntList added = Global<LimitedGifts>().ListOf(DisplayData->type);
  std::erase_if(added, [this](int32_t id) { return Contains(giftlist, id); });
  UpdateEntryList();
  if (!added.empty())
    Utils::UI::OpenUI("UILimitedGiftBag", Utils::UIParameter::UILimitedGiftBag{.giftlist = added});
}
