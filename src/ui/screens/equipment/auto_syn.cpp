// The show after an automatic merge: common pieces circle ever closer, burst, and the results are listed.
#include <numbers>

#include "data/equipment/equipment.h"
#include "data/equipment/merge_rules.h"
#include "data/player/red_dots.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/pet_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/auto_syn_result.h"
#include "ui/screens/equipment/syn_animation.h"
#include "util/item_kind.h"
#include "util/random.h"

using Const::TableDefine::TableType;

// Moves a ring of cells round a centre while its radius shrinks. Position follows from the turns
// made so far and not from the previous step, so the frame rate does not alter the path. With the
// default values the radius falls from 150 to 30 in 6 turns, which at 2 turns a second takes 3
// seconds.
class AutoSynAnimation : public ComponentBase {
 public:
  Task<> Play();  // returns when the cells have reached the centre

  std::vector<Ref<ItemCommonPrefab>> itemlist;
  float radius = 150;
  float speed = 2;  // turns a second
  DESCRIBE(itemlist, radius, speed)
};
REGISTER(AutoSynAnimation);

struct DataUIAutoSyn : Utils::UIParameter::UIAutoSyn {};
using ControllerUIAutoSyn = CopyController<DataUIAutoSyn, Utils::UIParameter::UIAutoSyn>;

class UIAutoSyn : public UIDisplay<DataUIAutoSyn> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override;

  Ref<Object> equipFrame, accessoryFrame;
  Ref<AutoSynAnimation> ani;
  std::vector<Ref<engine::Animated>> skeletAni;  // the bursts of qualities 2 and up
  Ref<AutoSynResult> result;
  DESCRIBE(equipFrame, accessoryFrame, ani, skeletAni, result)

 private:
  template <class R>
  Task<> Present(IntList results);
};
SCREEN(UIAutoSyn, [] { return Utils::UIParameter::UIAutoSyn{.EquipList = {301102, 301303}}; });

namespace {

constexpr float kShrinkPerTurn = 20, kSmallestRadius = 30;

}  // namespace

Task<> AutoSynAnimation::Play() {
  for (float turns = 0;; turns += speed * float(Now().step)) {
    const float now = radius - kShrinkPerTurn * turns;
    // Tested before the cells are placed, so a radius that starts at 30 or less ends the show at
    // once, without a wait.
    if (now <= kSmallestRadius) break;
    for (size_t i = 0; i < itemlist.size(); ++i) {
      // The second term spreads the cells evenly: four of them stand a quarter of a turn apart.
      const float angle = 2 * std::numbers::pi_v<float> * (turns + float(i) / float(itemlist.size()));
      itemlist[i]->object().SetLocalPosition(Vec2{std::cos(angle), std::sin(angle)} * now);
    }
    co_await NextStep();
  }
  // Hides the ring, so that the burst that follows is seen without it.
  object().SetActive(false);
}

// The list events were held back during the merge.
void UIAutoSyn::OnInitDisplay() {
  // Shows one kind of result: the first list that is not empty, in the order equipment,
  // accessories, pets, chips. Chips are also the case left over when all are empty. The accessory
  // frame is for accessories alone; the other kinds share the equipment frame.
  const auto& made = *DisplayData;
  const bool accessories = made.EquipList.empty() && !made.AccessorieList.empty();
  equipFrame->SetActive(!accessories);
  accessoryFrame->SetActive(accessories);
  if (!made.EquipList.empty()) {
    Global<Equipment>().UpdateEquipAndAccList(TableType::Equip);
    Spawn(Present<DREquipment>(made.EquipList));
  } else if (accessories) {
    Global<Equipment>().UpdateEquipAndAccList(TableType::Accessory);
    Spawn(Present<DRAccessory>(made.AccessorieList));
  } else if (!made.petlist.empty()) {
    Spawn(Present<DRPet>(made.petlist));
  } else {
    Spawn(Present<DRChip>(made.chiplist));
  }
}

// R names the table from which the circling pieces are drawn. The results themselves matter only
// for the burst and the final list.
template <class R>
Task<> UIAutoSyn::Present(IntList results) {
  const auto common =
      Utils::Table::FindItems<R>([](const R& row) { return MergesAutomatically(row.Quality); });
  for (const auto& cell : ani->itemlist) {
    // The circling cells are decoration, so a tap on them must not do anything.
    cell->btn->enabled = false;
    // Each cell gets a random common piece, not one of those that were merged. Without any common
    // row the cells keep what they show.
    if (!common.empty()) cell->RefreshData(Utils::RandomList(common, App::Current().show)->Id);
  }
  // The best result picks the burst; without results the quality stays 0.
  int32_t maxquality = 0;
  for (int32_t id : results) maxquality = std::max(maxquality, Utils::Game::GetItemQuality(id));
  // Ring, burst and result list follow one another because each step is awaited before the next
  // begins.
  co_await ani->Play();
  co_await PlayBurst(skeletAni, maxquality);
  result->SetData(results);
}

void UIAutoSyn::OnClickBackGround() {
  // The red dot for merging accessories is brought up to date when the player leaves, and only if
  // accessories were made.
  if (!DisplayData->AccessorieList.empty()) UpdateRedHot(RedDotType::AccessorySyn);
  CloseSelf();
}
