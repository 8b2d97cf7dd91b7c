/*
 * Fills the detail panel for one monster or skill, with its row of related weapons and its list of
 * bonuses. HandbookInfo::SetData clears what an earlier entry may have left, branches by type and
 * ends with the stars, which both types share. A monster's models are loaded by coroutines and
 * join the panel later, provided that it has not been filled again. The bonus list gets a
 * HandbookBuffModel for each effect target, and HandbookBuffPrefab draws it.
 */
#include "ui/screens/handbook/handbook_info.h"

#include "data/handbook/handbooks.h"
#include "data/heroes/skill_texts.h"
#include "engine/render/animated.h"
#include "framework/loading/data_loader.h"
#include "framework/paths.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/weapon_tables.h"
#include "ui/widgets/stars.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(HandbookSynObj);
REGISTER(HandbookInfo);

using Const::TableDefine::HandbookSubType;
using Const::TableDefine::HandbookType;
using Utils::Table::Load;
using Utils::Text::GetLanguageText;

// The data of one bonus cell. Entry and star are the same for all targets of an entry, and
// carrying them here spares the cell a look at the player's data.
struct HandbookBuffModel {
  Row<DRGuideList> table;
  int32_t target = 0;  // a weapon or an enemy; below 1: all heroes
  int32_t star = 0;
};

class HandbookBuffPrefab : public OSAItem<HandbookBuffModel> {
 public:
  void UpdateViews() override;

  Ref<Label> buffAdd, buffEff;
  Ref<Image> buffIcon, frameImg;
  Ref<Object> allEffImg;
  std::vector<Sprite> frameSprite;  // by DRGuideList::SubType - 1
  DESCRIBE(buffAdd, buffEff, buffIcon, frameImg, allEffImg, frameSprite)
};
CELL(HandbookBuffModel, HandbookBuffPrefab);

namespace {

constexpr float kFullAbility = 5;
constexpr int32_t kSkeletonModel = 1;  // other kinds of DRGuideList::Model are frame sequences

bool IsSkill(const DRGuideList& entry) { return HandbookType(entry.Type) == HandbookType::Skill; }

std::string TargetNames(const DRGuideList& entry) {
  std::string names;
  auto add = [&](const std::string& key) { Utils::Text::AddToList(names, GetLanguageText(key)); };
  for (int32_t id : entry.EffectTarget) {
    // An id is looked up among weapons and enemies alike, and the entry's type decides which find
    // counts. An id present in both tables therefore adds one name, not two.
    if (const auto weapon = Load<DRWeapon>(id); weapon && IsSkill(entry)) add(weapon->Name);
    if (const auto enemy = Load<DREnemy>(id); enemy && !IsSkill(entry)) add(enemy->name);
  }
  return names;
}

}  // namespace

void HandbookBuffPrefab::UpdateViews() {
  const DRGuideList& entry = *data->table;
  // Reading the front needs a target to exist. ShowStars makes a cell for each target, so an entry
  // without any has no cell that could get here.
  const bool everybody = entry.EffectTarget.front() < 1;
  auto number = [](float value) { return Utils::Game::GetTargetParam("0", value); };
  // The text gives the bonus so far and then what one more star adds. With an EffectAmount of 2 at
  // star 3, the first number is made from 6 and the coloured part from 2.
  const std::string each_star = " + <color=#a9ffa9>" + number(entry.EffectAmount) + "%</color>";
  SetTextEx(buffAdd, GetLanguageText(entry.EffectDesc) + "  " +
                         number(entry.EffectAmount * float(data->star)) + each_star);
  SetText(buffEff, "Handbook_Target",
          everybody ? GetLanguageText("Handbook_Target_AllRole") : TargetNames(entry));
  allEffImg->SetActive(everybody);
  SetObjActive(frameImg, !everybody);
  SetPicture(*frameImg, frameSprite, entry.SubType - 1);
  // A skill's cell shows the weapon that it stands for, while a monster's cell shows the entry's
  // own picture whichever target it has.
  if (const auto weapon = Load<DRWeapon>(data->target); weapon && IsSkill(entry))
    SetPicture(*buffIcon, *weapon, "Icon");
  else if (!everybody)
    SetPicture(*buffIcon, entry, "EnemyIcon");
}

void HandbookSynObj::SetData(const IntList& weapons) {
  object().SetActive(!weapons.empty());
  for (size_t i = 0; i < iconlist.size(); ++i) {
    // Slots past the end of the list look up id 0, and a slot whose lookup finds nothing is
    // hidden. The loop runs over iconlist, so framelist must be at least as long.
    const auto weapon = Load<DRWeapon>(i < weapons.size() ? weapons[i] : 0);
    SetObjActive(framelist[i], bool(weapon));
    if (!weapon) continue;
    SetPicture(*iconlist[i], *weapon, "Icon");
    SetPicture(*framelist[i], frameSprite, weapon->Type - 1);
  }
}

void HandbookInfo::SetData(Row<DRGuideList> entry) {
  if (!entry) return;
  // Raised on each fill, even for the same entry, so that loads begun earlier no longer match.
  ++shown_;
  object().SetActive(true);
  monsterRoot->DestroyChildren();
  // The empty list hides the row of weapons. It must come before ShowSkill, which may fill the row
  // again.
  synObj->SetData({});
  // A skill has its frame in any case. A monster has it only without a model, as the figure is
  // shown otherwise.
  SetObjActive(Frame, IsSkill(*entry) || entry->Model.empty());
  if (!entry->Desc.empty()) SetText(hbDesc, entry->Desc.front());
  IsSkill(*entry) ? ShowSkill(*entry) : ShowMonster(*entry);
  ShowStars(*entry);
}

void HandbookInfo::ShowMonster(const DRGuideList& entry) {
  if (const auto enemy = Load<DREnemy>(entry.EffectTarget.empty() ? 0 : entry.EffectTarget.front()))
    SetText(hbName, enemy->name);
  SetText(tips, "Handbook_EnemyTips");
  SetPicture(*Icon, entry, "EnemyIcon");
  ShowAbilities(entry, "Handbook_Monster");
  // Each model loads on its own, so an entry with several can get several figures, in the order in
  // which the loads finish.
  for (const auto& [kind, name] : entry.Model) Spawn(LoadModel(kind, name));
}

Task<> HandbookInfo::LoadModel(int32_t kind, std::string name) {
  // Kept before the wait and compared after it. If this load began at fill 4 and the panel is at
  // fill 5 when it ends, the model belongs to an earlier fill and is dropped.
  const int request = shown_;
  const std::string path = std::string(Const::Path::PrefabEntity::UIAnimationPath) + "/" + name + ".prefab";
  const Prefab model = co_await ClientEntry::DataLoader()->LoadData(*this, path);
  if (!model || request != shown_) co_return;
  Object& figure = model.New(monsterRoot.Get());
  figure.SetLocalPosition({});
  const auto animated = figure.FindBelow<engine::Animated>();
  if (animated && kind != kSkeletonModel) animated->Play("Move", true);
}

void HandbookInfo::ShowSkill(const DRGuideList& entry) {
  if (const auto weapon = Load<DRWeapon>(entry.MainId)) {
    SetText(hbName, weapon->Name);
    SetPicture(*Icon, *weapon, "Icon");
    SetPicture(*Frame, frameSprite, weapon->Type - 1);
  }
  SetText(tips, "Handbook_SkillTips");
  ShowAbilities(entry, "Handbook_Skill");
  // Fewer than two partners leave the row hidden. With two, adding the skill's own weapon makes
  // three icons; the list is copied because the table row must not change.
  if (entry.DynamicParameter.size() < 2) return;
  IntList related = entry.DynamicParameter;
  related.push_back(entry.MainId);
  synObj->SetData(related);
}

void HandbookInfo::ShowAbilities(const DRGuideList& entry, const std::string& keyPrefix) {
  constexpr const char* kAbilities[] = {"Atk", "Def", "Speed"};
  // Passive skills and elite monsters share one subtype value, so the type has to be tested too,
  // or elite monsters would lose their ability bars.
  const bool passive =
      IsSkill(entry) && HandbookSubType(entry.SubType) == HandbookSubType::PassSkillOrEliteMonster;
  abilityObj->SetActive(!passive);
  for (size_t i = 0; i < std::size(kAbilities); ++i) {
    SetText(abilityTxt[i], keyPrefix + kAbilities[i]);
    // An ability of 3 fills 3 / 5 = 0.6 of its bar, and one missing from the row gives 0. The
    // label and slider lists need three elements each.
    abilitySlider[i]->SetValue(i < entry.Ability.size() ? entry.Ability[i] / kFullAbility : 0);
  }
}

void HandbookInfo::ShowStars(const DRGuideList& entry) {
  const auto unit = Global<Handbooks>().UnitOf(entry);
  const int32_t star = unit ? unit->star() : 0, reached = unit ? unit->progress() : 0;
  // The stars already gained index the next requirement. With requirements 1, 5 and 10, star 2
  // needs 10, while star 3 is past the end and gives 0, meaning that no further star is to be had.
  const int32_t needed = star < std::ssize(entry.StarRequire) ? entry.StarRequire[size_t(star)] : 0;
  stars->SetStar(star);
  SetObjActive(progress, needed != 0);
  SetTextEx(progress, Utils::String::Fraction(reached, needed));
  // Progress of 4 towards 10 gives 0.4. Without a next star the bar is full, which also avoids a
  // division by zero.
  upSlider->SetValue(needed != 0 ? float(reached) / float(needed) : 1);

  std::vector<HandbookBuffModel> bonuses;
  for (int32_t target : entry.EffectTarget) bonuses.push_back({&entry, target, star});
  buffList->SetItems(std::move(bonuses));
}
