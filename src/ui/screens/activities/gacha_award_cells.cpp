/*
 * Fills two kinds of prize cell from their models; the framed one picks its sprite by quality
 * minus one, so quality 1 takes the first.
 */
#include "ui/screens/activities/gacha_award_cells.h"

#include "ui/widgets/item_look.h"

CELL(GachaAwardItemModel, GachaAwardItemPrefab);
CELL(GachaAwardListModel, GachaAwardListPrefab);

void GachaAwardItemPrefab::UpdateViews() {
  item->RefreshData(data->pair.first, data->pair.second);
  SetTextEx(remainNum, std::to_string(data->remainNum));
}

void GachaAwardListPrefab::UpdateViews() {
  item->RefreshData(data->pair.first, data->pair.second);
  SetPicture(*frameImg, frameSprite, LookOf(data->pair.first).quality - 1);
}
