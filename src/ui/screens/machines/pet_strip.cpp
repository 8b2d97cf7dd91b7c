#include "ui/screens/machines/pet_strip.h"

#include "data/machines/war_machines.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/wall_lord_star_node.h"

REGISTER(PetStrip);

namespace {

constexpr float kSlideSeconds = 0.15f;
constexpr float kNamedFrom = 0.85f;  // scale; smaller cards lie at the edge, which would cut their names

}  // namespace

struct BattlePetModel {
  int32_t group = 0, slot = 0;
};

class UIBattlePetItem : public OSAItem<BattlePetModel> {
 public:
  void UpdateViews() override;
  void LateUpdate() override;

  Ref<ModelHolder> PortraitRoot;
  Ref<Label> txt_name, txt_unlock_tips;
  Ref<WallLordStarNode> starNode;
  Ref<Object> guangObj, titleObj, emptySlot, unlockSlot;
  DESCRIBE(PortraitRoot, txt_name, txt_unlock_tips, starNode, guangObj, titleObj, emptySlot, unlockSlot)

 private:
  Row<DRWarMachine> shown_;
};
CELL(BattlePetModel, UIBattlePetItem);

void UIBattlePetItem::UpdateViews() {
  const auto machine = Global<WarMachines>().GetPetData(data->group);
  const auto row = machine ? GetPetRow(machine->id(), machine->star()) : Row<DRWarMachine>();
  SetObjActive(emptySlot, data->group == PetStrip::kEmptySlot);
  SetObjActive(unlockSlot, data->group == PetStrip::kLockedSlot);
  SetObjActive(guangObj, bool(row));
  SetObjActive(titleObj, bool(row));
  if (std::exchange(shown_, row) != row || !PortraitRoot->Figure())
    Spawn(PortraitRoot->LoadPetPortraitASync(row));
  if (data->group == PetStrip::kLockedSlot)
    SetText(txt_unlock_tips, "PetUnlock_Tips_2",
            Utils::Table::LoadAll<DRWarMachineField>()[size_t(data->slot)].GameLv);
  if (!row) return;
  SetText(txt_name, row->Name);
  starNode->SetStar(row->Star);
}

void UIBattlePetItem::LateUpdate() {
  const float shown = std::clamp((object().LocalScale().x - kNamedFrom) / (1 - kNamedFrom), 0.0f, 1.0f);
  titleObj->alpha = txt_unlock_tips->object().alpha = shown;
}

void PetStrip::Show(const IntList& groups, int32_t current) {
  std::vector<BattlePetModel> cards;
  for (int32_t group : groups) cards.push_back({group, int32_t(cards.size())});
  hScroller->endless = wraps && cards.size() > 2;  // of two, the next is also the one before
  hScroller->SetItems(std::move(cards));
  curr_data_idx = current;
  hScroller->WhenReady(*this, [this] { Centre(0); });
}

void PetStrip::Centre(float seconds) {
  const int count = hScroller->Count();
  if (count > 0) hScroller->ScrollTo(curr_data_idx, 0.5f, seconds, 0.5f);
  SetObjActive(BattleLeftBtn, wraps ? count > 1 : curr_data_idx > 0);
  SetObjActive(BattleRightBtn, wraps ? count > 1 : curr_data_idx < count - 1);
}

void PetStrip::MoveTo(int32_t index) {
  const int count = hScroller->Count();
  if (count == 0) return;
  const int32_t next = wraps ? (index + count) % count : std::clamp(index, 0, count - 1);
  const bool changes = std::exchange(curr_data_idx, next) != next;
  moves_ = false;  // or the end of the former slide, in this same frame, would choose its card again
  Centre(kSlideSeconds);
  if (changes) Moved.Raise(curr_data_idx);
}

// Where a drag or the wheel comes to rest, the card nearest to the middle becomes the current one.
void PetStrip::Update() {
  const double offset = hScroller->Offset();
  const bool moves = hScroller->Dragging() || std::exchange(offset_, offset) != offset;
  if (!std::exchange(moves_, moves) || moves || hScroller->Cells().empty()) return;
  const float middle = hScroller->object().Position().x;
  const auto aside = [middle](const auto& cell) { return std::abs(cell.object->Position().x - middle); };
  MoveTo(std::ranges::min_element(hScroller->Cells(), {}, aside)->index);
}
