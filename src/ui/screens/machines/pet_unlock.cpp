// Presents a war machine that the player lacks, and sells it for its cogs.
#include "data/machines/war_machines.h"
#include "tables/war_machine_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/screens/machines/pet_skills.h"
#include "ui/widgets/growth_button.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/wall_lord_star_node.h"

using Utils::UIParameter::Machine;

struct DataUIPetUnlock : Machine {};
using ControllerUIPetUnlock = CopyController<DataUIPetUnlock, Machine>;

class UIPetUnlock : public UIDisplay<DataUIPetUnlock> {
 public:
  void OnRenewed() override {
    if (Global<WarMachines>().GetPetData(DisplayData->group)) OnUnlocked();
  }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override;

  Ref<ModelHolder> PortraitRoot;
  Ref<Label> petName, petDesc, atk;
  Ref<WallLordStarNode> wallLordStarNode;
  Ref<OSAListAdapter> skillList;
  Ref<Object> noSkills;
  Ref<GrowthButton> unlockBtn;
  DESCRIBE(PortraitRoot, petName, petDesc, atk, wallLordStarNode, skillList, noSkills, unlockBtn)

 private:
  void OnUnlocked();
};
SCREEN(UIPetUnlock, [] { return Machine{Utils::Table::LoadAll<DRWarMachine>().back().Group}; });

void UIPetUnlock::OnRefreshView(const std::any&) {
  const int32_t group = DisplayData->group;
  const auto row = GetPetRow(group, 1);
  SetText(petName, row->Name);
  SetText(petDesc, row->Desc);
  wallLordStarNode->SetStar(1);
  SetText(atk, "Talent_N_effect_1", Utils::Game::GetPetAtk(group, 1, 1));
  Spawn(PortraitRoot->LoadPetPortraitASync(row));
  ShowPetSkills(*skillList, group);
  SetObjActive(noSkills, skillList->Count() == 0);
  Growth unlocking;
  unlocking.price = row->CostItem;
  unlocking.send = [group] { return Global<WarMachines>().ReqUnlockMecha(group); };
  unlocking.done = {this, &UIPetUnlock::OnUnlocked};
  unlockBtn->Set(unlocking);
}

void UIPetUnlock::OnUnlocked() {
  CloseSelf();
  Utils::UI::OpenUI("UIPetDetail", Utils::UIParameter::UIPetDetail{DisplayData->group});
}

void UIPetUnlock::OnClickBackGround() {
  CloseSelf();
  Utils::UI::OpenUI("UIPetInfo");
}
