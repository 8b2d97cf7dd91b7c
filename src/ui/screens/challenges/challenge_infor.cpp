#include "ui/screens/challenges/challenge_infor.h"

#include "data/levels/level_entry.h"
#include "data/levels/level_rules.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"

struct DataUIChallengeInfor : Utils::UIParameter::UIChallengeInfor {};
using ControllerUIChallengeInfor = CopyController<DataUIChallengeInfor, Utils::UIParameter::UIChallengeInfor>;

class UIChallengeInfor : public UIDisplay<DataUIChallengeInfor> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickStarBtn();

  Ref<Label> Title;
  std::vector<Ref<Object>> ObjList;  // a row for each rule; further rules are not shown
  std::vector<Ref<Label>> DesList;
  std::vector<Ref<Image>> IconList;
  DESCRIBE(Title, ObjList, DesList, IconList)
  ACTIONS(OnClickStarBtn)
};
SCREEN(UIChallengeInfor, [] {
  return Utils::UIParameter::UIChallengeInfor{Utils::Game::GetLevelTables(LevelType::DailyActivity).front()};
});

void UIChallengeInfor::OnRefreshView(const std::any&) {
  const DRLevel& level = *DisplayData->CurTable;
  SetText(Title, level.Name);
  for (size_t i = 0; i < ObjList.size(); ++i) {
    const auto rule = i < level.Term.size() ? Utils::Table::Load<DRLeveBuff>(level.Term[i]) : nullptr;
    ObjList[i]->SetActive(bool(rule));
    if (!rule) continue;
    SetText(DesList[i], rule->Desc, rule->Param1, rule->Param2);
    SetPicture(*IconList[i], *rule, "Icon");
  }
}

void UIChallengeInfor::OnClickStarBtn() { Spawn(Utils::Game::RequestEnterFight(DisplayData->CurTable->Id)); }
