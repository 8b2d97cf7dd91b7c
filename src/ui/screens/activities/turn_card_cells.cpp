#include "ui/screens/activities/turn_card_cells.h"

#include <cmath>

#include "activity.pb.h"
#include "data/activities/cards_and_votes.h"
#include "engine/core/text.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/item_look.h"

CELL(TurnCardItemModel, TurnCardItemPrefab);
CELL(TurnCardTimesAwardModel, TurnCardTimesAwardItem);

void TurnCardItemPrefab::UpdateViews() {
  flip_.Kill();
  if (std::exchange(data->reset, false) && curtype == CardType::Front) return FlipTo(CardType::Back);
  Rest(ShowReward() ? CardType::Front : CardType::Back);
}

void TurnCardItemPrefab::OnClickBtn() {
  if (ClickLock::Held() || curtype != CardType::Back) return;
  data->OnClickTurnCardBtn(data->index, {this, &TurnCardItemPrefab::Ani});
}

bool TurnCardItemPrefab::ShowReward() {
  const auto board = Global<CardsAndVotes>().Board(data->activity);
  const auto* card = board ? Find(board->round_rewards(), data->index) : nullptr;
  if (!card) return false;
  for (const auto& [key, count] : InOrder(card->items())) {
    item->RefreshData(engine::ParseOr0(key), count);
    SetText(itemname, LookOf(engine::ParseOr0(key)).name);
    return true;
  }
  return false;
}

void TurnCardItemPrefab::Ani() {
  if (ShowReward()) FlipTo(CardType::Front);
}

// The side in view narrows to an edge, and the other one widens from there.
void TurnCardItemPrefab::FlipTo(CardType side) {
  curtype = side;
  const auto turn = [this, side](float degrees) {
    const bool faceInView = (degrees > 90) == (side == CardType::Front);
    frontImg->SetActive(faceInView);
    backImg->SetActive(!faceInView);
    (faceInView ? frontImg : backImg)->SetLocalScale({std::abs(std::cos(degrees * engine::kRadians)), 1});
  };
  flip_.Kill();
  flip_ = engine::Tween(Owner(this), 0, 180, 2 * aniTime, turn, {.ease = engine::Ease::Linear});
  flip_.Done([this, side] { Rest(side); });
}

void TurnCardItemPrefab::Rest(CardType side) {
  curtype = side;
  frontImg->SetLocalScale(1);
  backImg->SetLocalScale(1);
  frontImg->SetActive(side == CardType::Front);
  backImg->SetActive(side == CardType::Back);
  btn->SetActive(side == CardType::Back);
}

void TurnCardTimesAwardItem::UpdateViews() {
  const Milestone& step = data->step;
  SetTextEx(num, std::to_string(step.id));
  for (const auto& [id, count] : step.rewards) item->RefreshData(id, count, 0, step.claimed);
  img->SetValue(Between(data->lastTimes, step.target, step.progress));
  SetObjActive(btn, step.State() == ClaimState::Claimable);
  SetObjActive(lightObj, step.State() == ClaimState::Claimable);
}
