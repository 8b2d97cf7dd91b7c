#include "ui/screens/equipment/syn_animation.h"

#include <numbers>

#include "data/equipment/merge_selection.h"
#include "data/heroes/heroes.h"
#include "framework/enumerations/sounds.h"
#include "framework/loading/material_cache.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/model_holder.h"
#include "util/text.h"

REGISTER(PetAttChange);
REGISTER(SynAnimation);

using Utils::Table::Load;

namespace {

constexpr float kFlightTime = 1, kAccessoryFlightTime = 0.3f, kFadeTime = 0.2f;
constexpr int32_t kFirstBurstQuality = 2;
constexpr int32_t kChipAttack = 1, kChipHp = 2;  // keys of DRChip::Attr

std::string SpecialSkillText(const std::string& description) {
  return description.empty() ? "" : Utils::Text::GetLanguageText("SpecialSkill") + "\n" + description;
}

}  // namespace

int32_t PetMergeResult(const PetSynData& main, bool isFast) {
  return isFast ? main.pet->FastMergeResult : main.pet->CompositeResults;
}

Task<> PlayBurst(std::vector<Ref<engine::Animated>> bursts, int32_t quality) {
  return PlayOnce(bursts.at(size_t(std::clamp(quality - kFirstBurstQuality, 0, int32_t(bursts.size()) - 1))));
}

void PetAttChange::SetData(const PetSynData& pet, const DRPet& next) {
  const DRPet& cur = *pet.pet;
  const auto grown = float(pet.level - 1);
  SetTextEx(LvText, ChangeText("EquipUI_MaxLevel", float(cur.LvLimit), float(next.LvLimit)));
  SetTextEx(atkTxt,
            ChangeText("Ap:", cur.BaseAtk + cur.GrowAtk * grown, next.BaseAtk + next.GrowAtk * grown));
  SetTextEx(hpTxt, ChangeText("MaxHp:", cur.BaseHp + cur.GrowHp * grown, next.BaseHp + next.GrowHp * grown));
  SetTextEx(rateTxt, ChangeText("AtkInheritRatio", cur.AtkRatio, next.AtkRatio));
  SetTextEx(hprateTxt, ChangeText("HpInheritRatio", cur.InheritRatio, next.InheritRatio));
  const auto effect =
      Load<DRPetEffect>(cur.Quality < next.Quality ? next.QualityEffect.Get(next.Quality) : 0);
  SetTextEx(skillDesc, effect ? SpecialSkillText(Utils::Text::GetLanguageText(effect->Desc)) : "");
}

void PetAttChange::SetChipData(const DRChip& chip, const DRChip& next) {
  auto change = [&](const char* labelKey, int32_t kind) {
    return next.Attr.Has(kind) ? ChangeText(labelKey, float(chip.Attr.Get(kind)), float(next.Attr.Get(kind)))
                               : "";
  };
  SetTextEx(atkTxt, change("Ap:", kChipAttack));
  SetTextEx(hpTxt, change("MaxHp:", kChipHp));
  SetTextEx(skillDesc, SpecialSkillText(EffectText(NewQualitySkill(chip, next))));
}

Task<> PetAttChange::PlayAni() {
  const std::array lines{LvText, atkTxt, hpTxt, rateTxt, hprateTxt, skillDesc};
  for (const auto& line : lines) {
    SetObjActive(line, !line->text.empty());
    line->object().alpha = 0;
  }
  object().SetActive(true);
  for (const auto& line : lines) {
    if (line->text.empty()) continue;
    co_await engine::TweenFade(line->object(), 1, aniInter).Wait();
  }
}

Task<> SynAnimation::PlayEquipment(MergeSlots slots, bool isFast) {
  if (slots.empty() || !slots.front()) co_return;
  const EquipModel& piece = *slots.front()->equip;
  const DREquipment& before = *piece.Table;
  const DREquipment& after = *Load<DREquipment>(isFast ? before.FastMergeResults : before.CompositeResults);
  resultObj->SetSynResultData(slots, isFast);
  SetText(EquipName, after.Name);
  SetTextEx(LvText, ChangeText("EquipUI_MaxLevel", float(before.MaxLevel), float(after.MaxLevel)));
  const HeroModel& hero = *Global<Heroes>().heroModel;
  SetTextEx(AttText, ChangeText("Equip_AttackWith", float(hero.AtkWith(piece)),
                                float(hero.AtkWith(MergeResult(slots, after)))));
  SetTextEx(SkillText, SpecialSkillText(EffectText(NewQualitySkill(before, after))));
  equipBg->SetActive(true);
  AddPieces(slots);
  co_await FlyTogether(kFlightTime);
  co_await PleyFinish(after.Quality);
  co_await RevealTexts();
}

Task<> SynAnimation::PlayAccessories(MergeSlots slots) {
  if (slots.empty() || !slots.front()) co_return;
  const DRAccessory& before = *slots.front()->accessory->Table;
  const DRAccessory& after = *Load<DRAccessory>(before.CompositeResults);
  resultObj->SetSynResultData(slots);
  SetText(EquipName, after.Name);
  SetTextEx(AttText, ChangeText(AccessoryValueKey(after), float(before.Add), float(after.Add)));
  SetTextEx(SkillText, SpecialSkillText(EffectText(NewQualitySkill(before, after))));
  accessoryLights->SetActive(true);
  AddPieces(slots);
  co_await FlyTogether(kAccessoryFlightTime);
  accessoryLights->SetActive(false);
  resultLight->SetActive(true);
  co_await PleyFinish(after.Quality);
  co_await RevealTexts();
}

Task<> SynAnimation::PlayChips(std::vector<ChipPtr> chips) {
  const DRChip& before = *chips.at(0)->Table;
  const DRChip& after = *Load<DRChip>(before.CompositeResults);
  resultObj->SetChipData(after);
  SetText(EquipName, after.Name);
  petAttChange->SetChipData(before, after);
  equipBg->SetActive(true);
  for (const ChipPtr& chip : chips)
    if (chip) prefab.New(pieces.Get()).Get<SynthesisObj>().SetChipData(*chip->Table);
  co_await FlyTogether(kFlightTime);
  co_await PleyFinish(after.Quality);
  co_await RevealAttributes();
}

// The main pet stands at the pot, and the materials fly into it.
Task<> SynAnimation::PlayPets(std::vector<PetSynData> pets, bool isFast) {
  const DRPet& after = *Load<DRPet>(PetMergeResult(pets.at(0), isFast));
  SetText(EquipName, after.Name);
  petAttChange->SetData(pets.front(), after);
  SetObjActive(resultObj, false);
  SetObjActive(potImg, true);
  SetPicture(*potImg, SharedPictures().PetSynPotSprite, after.Quality - 1);
  Spawn(mainPet->Show(pets.front().pet->Model));
  for (const PetSynData& slot : std::span(pets).subspan(1)) {
    if (!slot.pet && !slot.item) continue;
    auto& cell = itemCell.New(pieces.Get()).Get<ItemCommonPrefab>();
    cell.RefreshData(slot.pet ? slot.pet->Id : slot.item->Id);
    cell.btn->enabled = false;
  }
  co_await FlyTogether(kFlightTime);
  mainPet->Clear();
  SetStepBadge(qualityLevelObj, qualityLevelTxt, after.Quality, after.QualityLv);
  co_await PleyFinish(after.Quality);
  Spawn(petResult->Show(after.Model));
  co_await RevealAttributes();
}

void SynAnimation::AddPieces(const MergeSlots& slots) {
  for (const auto& slot : slots)
    if (slot) prefab.New(pieces.Get()).Get<SynthesisObj>().SetSynStuffData(*slot);
}

Task<> SynAnimation::FlyTogether(float seconds) {
  Utils::Sound::PlaySound(AudioIDType::EquipmentSynthesis);
  const auto& flying = pieces->children();
  for (size_t i = 0; i < flying.size(); ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(flying.size());
    flying[i]->SetLocalPosition(Vec2{std::sin(angle), std::cos(angle)} * radius);
    engine::TweenMove(*flying[i], {}, seconds, {.ease = engine::Ease::InBack});
  }
  co_await Delay(seconds);
  pieces->DestroyChildren();
}

Task<> SynAnimation::PleyFinish(int32_t quality) {
  co_await PlayBurst(spine, quality);
  resultRoot->SetActive(true);
  for (const auto& text : {EquipName, LvText, AttText, SkillText}) {
    SetObjActive(text, !text->text.empty());
    text->object().alpha = 0;
    engine::TweenFade(text->object(), 1, kFadeTime);
  }
  Utils::UI::OpenUITips("EquipCombine_Success", true);
}

Task<> SynAnimation::RevealTexts() {
  co_await PlayOnce(sweepLight);
  closebtn->SetActive(true);
}

Task<> SynAnimation::RevealAttributes() {
  co_await petAttChange->PlayAni();
  closebtn->SetActive(true);
}
