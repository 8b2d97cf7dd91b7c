// The set bonus that the weakest worn piece reaches, and the next one.
#include "data/equipment/equipment.h"
#include "data/heroes/skill_texts.h"
#include "tables/equipment_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/equip_obj.h"
#include "ui/widgets/fill.h"

// A worn piece; the weakest one is marked.
class SetPiece : public ComponentBase {
 public:
  void Show(const EquipPtr& model) {
    piece->SetData(model);
    weakest->SetActive(model == Global<Equipment>().GetMinEquip());
  }

  Ref<EquipObj> piece;
  Ref<Object> weakest;
  DESCRIBE(piece, weakest)
};
REGISTER(SetPiece);

struct DataUIEquipQualitySets {};
using ControllerUIEquipQualitySets = EmptyController<DataUIEquipQualitySets>;

class UIEquipQualitySets : public UIDisplay<DataUIEquipQualitySets> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> curName, nextName;
  Ref<Object> curRoot, nextRoot, wornRoot;
  Prefab descTemplate, pieceTemplate;
  DESCRIBE(curName, nextName, curRoot, nextRoot, wornRoot, descTemplate, pieceTemplate)

 private:
  void ShowSet(const DREquipQualitySets& set, const Ref<Label>& name, Object& lines);
};
SCREEN(UIEquipQualitySets);

// Without a current set, the first one is next.
void UIEquipQualitySets::OnInitDisplay() {
  FillFrom<SetPiece>(*wornRoot, pieceTemplate, Global<Equipment>().GetWearAllEquipData(),
                     [](SetPiece& cell, const EquipPtr& piece) { cell.Show(piece); });
  const auto all = Utils::Table::LoadAll<DREquipQualitySets>();
  const auto current = Global<Equipment>().GetQualitySet();
  const size_t next = current ? size_t(current.Get() - all.data()) + 1 : 0;
  if (current)
    ShowSet(*current, curName, *curRoot);
  else
    SetText(curName, "RelicNotEquipped");
  if (next < all.size())
    ShowSet(all[next], nextName, *nextRoot);
  else
    SetTextEx(nextName, "Max");
}

void UIEquipQualitySets::ShowSet(const DREquipQualitySets& set, const Ref<Label>& name, Object& lines) {
  SetText(name, set.Name);
  IntList skills = set.SkillValueId;
  std::erase(skills, 0);
  FillFrom<Label>(lines, descTemplate, skills, [](Label& line, int32_t skill) {
    line.text = Utils::Game::GetSkillValueDescString(skill);
  });
}
