#include "ui/screens/walls/wall_lord_screens.h"

#include "data/player/price.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "ui/screens/walls/wall_lord_item.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/fill.h"
#include "util/busy_scope.h"
#include "util/text.h"

using Utils::Table::Load;
using Utils::Text::GetLanguageText;

struct DataUIWallLordClassLevel : Utils::UIParameter::UIWallLordClass {};
using ControllerUIWallLordClassLevel =
    CopyController<DataUIWallLordClassLevel, Utils::UIParameter::UIWallLordClass>;

class UIWallLordClassLevel : public UIDisplay<DataUIWallLordClassLevel> {
 public:
  void OnRefreshView(const std::any&) override { RefreshData(); }
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickUpCalss();

  Ref<WallLordItem> LordItem;
  Ref<Label> LordName, UpClassLevelBefore, UpClassLevelAfter, UpClassDescAfter;
  Ref<Object> UpClassRed, CostTempParent;
  Prefab CostTemp;
  Ref<engine::Animated> LordClassUpEffect;
  DESCRIBE(LordItem, LordName, UpClassLevelBefore, UpClassLevelAfter, UpClassDescAfter, UpClassRed,
           CostTempParent, CostTemp, LordClassUpEffect)
  ACTIONS(OnClickUpCalss)

 private:
  void RefreshData();

  Price price_;
  bool busy_ = false;
};
SCREEN(UIWallLordClassLevel, [] { return Utils::UIParameter::UIWallLordClass{DefaultWallLord()->Id}; });

class LordSkillDescItem : public ComponentBase {
 public:
  void SetData(const DRCityLord& lord, int32_t ClassLevel, bool IsUnLock) {
    SetText(ClassLevel_Text, "Lord_Lock", ClassLevel);
    SetTextEx(Desc, LordClassText(lord, ClassLevel));
    LockNode->SetActive(!IsUnLock);
  }

  Ref<Label> ClassLevel_Text, Desc;
  Ref<Object> LockNode;
  DESCRIBE(ClassLevel_Text, Desc, LockNode)
};
REGISTER(LordSkillDescItem);

struct DataUIWallLordRankList {};
using ControllerUIWallLordRankList = EmptyController<DataUIWallLordRankList>;

class UIWallLordRankList : public UIDisplay<DataUIWallLordRankList> {
 public:
  ENUM(LordPageType, skill = 1, story);

  void OnInitDisplay() override { OnClickPage(LordPageType::skill); }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickPage(LordPageType type) {
    SkillNode->SetActive(type == LordPageType::skill);
    StoryNode->SetActive(type == LordPageType::story);
  }

  Ref<WallLordItem> LordItem;
  Ref<Label> LordName, StoryContent;
  Prefab SkillDescTemp;
  Ref<Object> SkillDescTempParent, SkillNode, StoryNode;
  DESCRIBE(LordItem, LordName, StoryContent, SkillDescTemp, SkillDescTempParent, SkillNode, StoryNode)
  ACTIONS(OnClickPage)
};
SCREEN(UIWallLordRankList);

void UIWallLordClassLevel::RefreshData() {
  const auto lord = Load<DRCityLord>(DisplayData->LordID);
  const auto owned = Global<WallLords>().GetTargetWallLord(DisplayData->LordID);
  const auto price = lord && owned ? LordClassPrice(*lord, owned->classlevel() + 1) : std::nullopt;
  if (!price) return CloseSelf();
  price_ = *price;

  const int32_t next = owned->classlevel() + 1;
  LordItem->InitData(lord, false);
  SetText(LordName, lord->Name);
  SetText(UpClassLevelBefore, "Lord_Lock", next - 1);
  SetText(UpClassLevelAfter, "Lord_Lock", next);
  SetText(UpClassDescAfter, "wallLordClassLevel_Desc", next, LordClassText(*lord, next));
  FillFrom<LordCostItem>(*CostTempParent, CostTemp, *price,
                         [](LordCostItem& row, const auto& item) { row.SetData(item.first, item.second); });
  UpClassRed->SetActive(CanPay(price_));
}

Task<> UIWallLordClassLevel::OnClickUpCalss() {
  if (busy_ || !CanPayOrToast(price_)) co_return;
  const BusyScope busy(busy_);
  const bool raised = co_await Global<WallLords>().RpcWallLordUpClassLevel(DisplayData->LordID);
  if (!raised) co_return;
  DisplayData->UpdateLordCallBack();
  Utils::UI::OpenUITips("UIEquipUpgradeTips_2", true);
  Utils::Sound::PlaySound(AudioIDType::Upgrade);
  Spawn(PlayOnce(LordClassUpEffect));
  RefreshData();
}

void UIWallLordRankList::OnRefreshView(const std::any&) {
  const auto lord = Load<DRCityLord>(*Global<WallLords>().CurChooseLordID);
  SetObjActive(LordItem, bool(lord));
  if (!lord) return;
  const auto owned = Global<WallLords>().GetTargetWallLord(lord->Id);
  const int32_t level = owned ? owned->classlevel() : 0;
  LordItem->InitData(lord, false);
  SetTextEx(LordName,
            GetLanguageText(lord->Name) + (level ? "  " + GetLanguageText("Lord_Lock", level) : ""));
  SetText(StoryContent, lord->Story);
  FillFrom<LordSkillDescItem>(
      *SkillDescTempParent, SkillDescTemp, lord->CityLordSkill,
      [&](LordSkillDescItem& row, const auto& step) { row.SetData(*lord, step.first, level >= step.first); });
}
