#include "ui/screens/talents/talent_cell.h"

#include "data/player/wallet.h"
#include "data/talents/talents.h"
#include "engine/ui/layout.h"
#include "tables/accessory_tables.h"
#include "tables/item_tables.h"
#include "ui/screens/tutorial/guide_trigger.h"
#include "user.pb.h"

CELL(TalentPrefabModel, TalentPrefabItem);

using Utils::Table::Load;

namespace {

constexpr float kRowHeight = 276, kLitOfCurrentRow = 128, kRiseSeconds = 0.3f;
constexpr float kNextScale = 1.25f;  // of the talent that can be learned now
constexpr size_t kUpperOrnaments = 5;
constexpr engine::Color kUnlit{0x43, 0x34, 0x34}, kLit{255, 255, 255};
constexpr engine::Color kAhead{255, 255, 255, 130};  // a talent that is still to be learned
enum Pole { kOutOfReach, kInReach, kLitStep, kLitKey };

const proto::user::EvolveData& Progress() { return *Global<Talents>().EvolveInfo; }
int32_t LastStep() { return int32_t(Utils::Table::LoadAll<DREvolved>().size()); }

}  // namespace

void TalentPrefabItem::UpdateViews() {
  normalObj->SetActive(bool(data->table));
  ShowProgress();
  if (!data->table) return;
  ShowIcons(*data->table);
  ShowLevel(*data->table);
  ShowPoles(*data->table);
  // The tutorial points at the talent that can be learned.
  if (auto* marker = evolveFrame->object().Find<GuideTrigger>(); marker && reddot[0]->Active())
    marker->ExternalTriggerGuide();
}

void TalentPrefabItem::ShowIcons(const DREvolved& step) {
  const bool learned = step.Id <= Progress().commons();
  if (const auto talent = TalentOf(step, false)) SetPicture(*Icon, *talent, "Icon");
  SetPicture(*evolveFrame, evolveSprite, learned);
  const bool next = Global<Talents>().IsNext(step, false);
  evolveFrame->object().SetLocalScale(next ? kNextScale : 1);
  nextHalo->SetActive(next);
  Icon->color = learned || next ? kLit : kAhead;
  reddot[0]->SetActive(Global<Talents>().CanBuy(step, TalentPurchase::WithGold));

  const auto key = TalentOf(step, true);
  const bool key_learned = step.Id <= Progress().special();
  SetObjActive(keyEvolveFrame, bool(key));
  if (key) SetPicture(*KeyIcon, *key, "Icon");
  KeyIcon->color = key_learned ? kLit : kAhead;
  SetPicture(*keyEvolveFrame, keyEvolveSprite, key_learned);
  reddot[1]->SetActive(Global<Talents>().CanBuy(step, TalentPurchase::KeyTalent));
}

// The label stands at the last step of each level.
void TalentPrefabItem::ShowLevel(const DREvolved& step) {
  const int64_t level = Global<Wallet>()->level;
  const auto next = Load<DREvolved>(step.Id + 1);
  const bool last_of_level = !next || next->Level != step.Level;
  SetObjActive(levelImg, last_of_level);
  SetTextEx(Level, std::to_string(step.Level));
  SetPicture(*levelImg, levelSprite, level >= step.Level);
  targetLine->SetActive(last_of_level && level == step.Level && step.Id + 1 < LastStep());

  ShowDots(*topDot, next && next->Level != 1, step.Id < Progress().commons());
  ShowDots(*bottonDot, !next || step.Level != 1, step.Id <= Progress().commons());
}

void TalentPrefabItem::ShowDots(Object& dots, bool shown, bool lit) {
  dots.SetActive(shown);
  for (const auto& dot : dots.children()) SetPicture(dot->Get<Image>(), dotSprite, lit);
}

void TalentPrefabItem::ShowPoles(const DREvolved& step) {
  ShowPole(*img, *img1, Progress().commons(), kLitStep);
  ShowPole(*img2, *img3, Progress().special(), kLitKey);
  const bool has_keys = data->firstID > 0;
  SetObjActive(img, step.Id < LastStep());
  SetObjActive(img1, step.Id > 1);
  SetObjActive(img2, has_keys && step.Id >= data->firstID && step.Id < LastStep());
  SetObjActive(img3, has_keys && step.Id > data->firstID);
}

void TalentPrefabItem::ShowPole(Image& upper, Image& lower, int32_t reached, int32_t litSprite) {
  auto leading_to = [&](int32_t id) -> int32_t {
    if (id <= reached) return litSprite;
    return id <= data->targetLevel ? kInReach : kOutOfReach;
  };
  SetPicture(upper, poleSprite, leading_to(data->table->Id + 1));
  SetPicture(lower, poleSprite, leading_to(data->table->Id));
}

void TalentPrefabItem::ShowProgress() {
  rising_.Kill();
  const bool finished = Progress().commons() >= LastStep();
  const int32_t current = std::max(Progress().commons(), 1);
  const int32_t id = data->table ? data->table->Id : data->index;
  float lit = 0;
  if (finished || id < current)
    lit = kRowHeight;
  else if (id == current)
    lit = kLitOfCurrentRow;

  size_t count = 0;
  for (const auto& ornament : skull->children()) {
    const bool upper = count++ < kUpperOrnaments;
    ornament->Get<Image>().color = (upper ? lit == kRowHeight : lit > 0) ? kLit : kUnlit;
  }

  const bool rises = id == current && id > 1 && std::exchange(data->isUpLevel, false);
  if (rises)
    rising_ = engine::Tween(*this, 0, lit, kRiseSeconds, [this](float height) { LightUpTo(height); });
  LightUpTo(rises ? 0 : lit);
}

void TalentPrefabItem::LightUpTo(float height) {
  engine::SetLength(*UnLockBg, false, height);
  engine::SetLength(*bg, false, kRowHeight - height);
  curLine->SetActive(height > 0 && height < kRowHeight);
}
