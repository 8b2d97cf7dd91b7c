// The operator's banners, each of which opens a web page.
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "framework/tips.h"
#include "tables/guild_banner_tables.h"
#include "ui/framework/screen.h"
#include "util/table.h"
#include "util/text.h"

struct BannerModel {
  Row<DRBannerList> tableBanner;
};

class BannerItem : public OSAItem<BannerModel> {
 public:
  void UpdateViews() override;
  void OnClickBanner();

  Ref<Image> BannerBg;
  Ref<Label> BannerName, BannerDesc;
  DESCRIBE(BannerBg, BannerName, BannerDesc)
  ACTIONS(OnClickBanner)
};
CELL(BannerModel, BannerItem);

struct DataUIBannerList {};
using ControllerUIBannerList = EmptyController<DataUIBannerList>;

class UIBannerList : public UIDisplay<DataUIBannerList> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> BannerList;
  DESCRIBE(BannerList)
};
SCREEN(UIBannerList);

void BannerItem::UpdateViews() {
  const DRBannerList& banner = *data->tableBanner;
  SetText(BannerName, banner.Name);
  SetTextEx(BannerDesc, engine::Replace(Utils::Text::GetLanguageText(banner.Desc), "\\n", "\n"));
  SetPicture(*BannerBg, banner, "Image");
}

void BannerItem::OnClickBanner() {
  if (!App::State<engine::Device>().OpenUrl(data->tableBanner->Url))
    Utils::UI::OpenUITips("Tips_NotOpen", true);
}

void UIBannerList::OnInitDisplay() {
  std::vector<BannerModel> banners;
  for (const DRBannerList& row : Utils::Table::LoadAll<DRBannerList>()) banners.push_back({&row});
  BannerList->SetItems(std::move(banners));
}
