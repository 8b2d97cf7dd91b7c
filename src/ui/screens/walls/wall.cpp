// The wall screen. On its first page the player raises the wall and its skills; the second is wall_skin.h.
#include "data/player/red_dots.h"
#include "data/walls/wall_rules.h"
#include "data/walls/walls.h"
#include "tables/wall_tables.h"
#include "ui/screens/walls/wall_skills.h"
#include "ui/screens/walls/wall_skin.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/growth_button.h"
#include "wall.pb.h"

struct DataUIWall {};

class ControllerUIWall : public IUIDisplayDataController<DataUIWall> {
  Task<> OnInitDisplayData() override {
    if (Global<Walls>().WallData.Loaded()) co_return;
    const bool loaded = co_await Global<Walls>().RpcAllWallData();
    if (!loaded) CallOff();
  }
};

class UIWall : public UIDisplay<DataUIWall> {
 public:
  ENUM(WallPageType, LevelUp = 1, Skin);

  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { RefreshPage(); }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickPage(WallPageType page);

  Ref<Label> WallName, WallLevel, WallHp;
  Ref<Label> hpGain;  // of the next level
  Ref<Image> WallIcon;
  Ref<GrowthButton> WallUpgradeButton;
  Ref<OSAGridAdapter> skills;
  Ref<Object> WallLevelUpNode;
  Ref<WallSkin> WallSkinNode;
  Ref<WallSkillLevelUP> WallSkillLevelUPNode;
  Ref<Object> fullyUpgraded;
  Ref<engine::Animated> WallLevelUpEffect;
  DESCRIBE(WallName, WallLevel, WallHp, hpGain, WallIcon, WallUpgradeButton, skills, WallLevelUpNode,
           WallSkinNode, WallSkillLevelUPNode, fullyUpgraded, WallLevelUpEffect)
  ACTIONS(OnClickPage)

 private:
  void RefreshPage();
  void RefreshUI(const WallModel& wall);
  void RefreshSkill(int32_t level);

  WallPageType PageType = WallPageType::LevelUp;
  int32_t LastWallLevel = 0;  // as the list of skills last showed it
};
SCREEN(UIWall);

void UIWall::OnInitDisplay() {
  Global<Walls>().WallData.Changed.Add(Owner(*this), [this](auto&) {
    RefreshPage();
    UpdateRedHot(RedDotType::Shelter_WallCanUp);
    UpdateRedHot(RedDotType::WallSkin);
  });
}

void UIWall::OnClickPage(WallPageType page) {
  if (std::exchange(PageType, page) != page) RefreshPage();
}

void UIWall::RefreshPage() {
  WallLevelUpNode->SetActive(PageType == WallPageType::LevelUp);
  SetObjActive(WallSkinNode, PageType == WallPageType::Skin);
  if (PageType == WallPageType::Skin) return WallSkinNode->InitData();
  RefreshUI(*Global<Walls>().wallModel);
  if (WallSkillLevelUPNode->object().Active()) WallSkillLevelUPNode->RefreshUI();
}

void UIWall::RefreshUI(const WallModel& wall) {
  const int32_t level = wall.WallInfo->level();
  if (wall.WallTable) {
    SetPicture(*WallIcon, *wall.WallTable, "Picture");
    SetText(WallName, wall.WallTable->Name);
  }
  SetTextEx(WallLevel, std::to_string(level));
  SetTextEx(WallHp, std::to_string(Global<Walls>().FullHp()));
  const auto price = WallLevelUpPrice(level);
  SetTextEx(hpGain, price ? "+" + std::to_string(WallLevelRow(level + 1)->Hp - WallLevelRow(level)->Hp) : "");
  SetObjActive(WallUpgradeButton, price.has_value());
  SetObjActive(fullyUpgraded, !price);
  WallUpgradeButton->Set({.price = price,
                          .send = [id = wall.WallInfo->id()] { return Global<Walls>().RpcWallUpGrade(id); },
                          .done = {this, [this] { Spawn(PlayOnce(WallLevelUpEffect)); }},
                          .successKey = "Tips_UpgradeSuccess"});
  RefreshSkill(level);
}

// Brings the latest skill into view when the screen opens, and when another one has been unlocked.
void UIWall::RefreshSkill(int32_t level) {
  constexpr float kScrollSeconds = 0.3f;
  const int32_t before = std::exchange(LastWallLevel, level);
  const Action<int32_t> raise{this, [this](int32_t skill) { WallSkillLevelUPNode->InitData(skill); }};
  std::vector<WallSkillModel> models;
  int newest = 0;
  bool scrolls = before == 0;
  for (const DRWallLevel& row : Utils::Table::LoadAll<DRWallLevel>()) {
    if (row.WallSkill < 1) continue;
    const bool just_unlocked = before > 0 && before < row.WallLevel && row.WallLevel <= level;
    if (row.WallLevel <= level) newest = int(models.size());
    scrolls |= just_unlocked;
    models.push_back({&row, level, raise, just_unlocked});
  }
  skills->SetItems(std::move(models));
  if (scrolls) skills->WhenReady(*this, [this, newest] { skills->ScrollTo(newest, 0, kScrollSeconds); });
}
