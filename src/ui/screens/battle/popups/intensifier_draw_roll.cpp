/*
 * Runs a band of prize cells past a fixed centre and picks the one that stops nearest to it.
 * SetData fills the cells, StartRoll spaces them out and sets them moving, and Stop freezes the
 * band and returns the prize at once, while a spawned task slides it to the centre and lights it
 * up.
 */
#include "ui/screens/battle/popups/intensifier_draw_roll.h"

#include "data/heroes/skill_texts.h"
#include "framework/constants.h"
#include "tables/item_tables.h"
#include "tables/weapon_tables.h"

REGISTER(UIIntensifierDrawItem);
REGISTER(IntensifierDrawRoll);

void UIIntensifierDrawItem::SetData(int32_t id) {
  // Cells are filled again for later draws, so both are cleared first; afterwards only the kind of
  // prize drawn is set.
  weapon = {};
  AddGold = 0;
  if (id == Const::MarqueeGold) {
    const DRItem& gold = *Utils::Table::Load<DRItem>(id);
    AddGold = gold.Value;
    SetPicture(*Icon, gold, "Icon");
    SetTextEx(effect, "+" + std::to_string(AddGold));
  } else {
    weapon = Utils::Table::Load<DRWeapon>(id);
    SetPicture(*Icon, *weapon, "Icon");
    SetText(effect, Utils::Game::WeaponDescKey(*weapon));
  }
}

void IntensifierDrawRoll::SetData(const IntList& rewards) {
  if (rewards.size() != Items.size()) LogWarning("数据数量不匹配!");
  for (size_t i = 0; i < std::min(rewards.size(), Items.size()); ++i) Items[i]->SetData(rewards[i]);
}

void IntensifierDrawRoll::StartRoll() {
  progress.clear();
  // Progress is measured in points of AniPosition, so the cells start one point apart.
  for (size_t i = 0; i < Items.size(); ++i) progress.push_back(float(i));
  curSpeed = 0;
  isStop = false;
  Update();
}

void IntensifierDrawRoll::Update() {
  if (isStop) return;
  // The speed grows by a fixed amount per call, while the movement below scales with the real time
  // of the step.
  if (curSpeed < MaxSpeed) curSpeed += SpeedChangeRate;
  for (size_t i = 0; i < Items.size(); ++i) {
    progress[i] += Now().real_step * curSpeed;
    Items[i]->object().SetLocalPosition(MovePosition(i));
  }
}

Vec2 IntensifierDrawRoll::MovePosition(size_t cell) {
  // Wrapping at size - 1 keeps point + 1 inside the list. With 6 points, 5.25 becomes 0.25, a
  // quarter of the way from the first point to the second.
  progress[cell] = std::fmod(progress[cell], float(AniPosition.size() - 1));
  const auto point = size_t(progress[cell]);
  return Lerp(AniPosition.at(point), AniPosition.at(point + 1), progress[cell] - float(point));
}

Ref<UIIntensifierDrawItem> IntensifierDrawRoll::Stop() {
  isStop = true;
  // The centre is x = 0, so the smallest distance from it wins, on either side.
  const Ref<UIIntensifierDrawItem> prize = std::ranges::min(
      Items, {},
      [](const Ref<UIIntensifierDrawItem>& item) { return std::abs(item->object().LocalPosition().x); });
  Spawn(DelayHighLight(prize));
  return prize;
}

Task<> IntensifierDrawRoll::DelayHighLight(Ref<UIIntensifierDrawItem> prize) {
  constexpr float kHighlightDelay = 0.1f;
  const float speed = -prize->object().LocalPosition().x / kHighlightDelay;
  for (float left = kHighlightDelay; left > 0; left -= Now().real_step) {
    co_await NextStep();
    // The last step is cut to the time left, so the prize lands on the centre without
    // overshooting. From x = 30 the speed is -300, and steps of 0.04 move it 12, 12 and 6.
    Shift(speed * std::min(left, Now().real_step));
  }
  highLightObj->SetLocalPosition(prize->object().LocalPosition());
  highLightObj->SetActive(true);
}

void IntensifierDrawRoll::Shift(float right) {
  for (auto& item : Items) item->object().SetLocalPosition(item->object().LocalPosition() + Vec2{right, 0});
}
