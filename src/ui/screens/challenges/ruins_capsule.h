#pragma once
// The card of one capsule or medicament of the ruins, for the picks, the bag and the shop.
#include "ui/framework/screen.h"

struct DRExploreCapsule;
namespace proto::user {
class RuinsBag;
}  // namespace proto::user

class ExploreCommonCapsule : public ComponentBase {
 public:
  void SetView(const DRExploreCapsule& row, int32_t nums = 1, Action<> clickCallback = {});
  void OnClickCapsule() { callback(); }

  Ref<Label> itemName, desc, numsText;
  Ref<Image> icon, bg;
  std::vector<Sprite> itemBgs;  // by quality − 1
  DESCRIBE(itemName, desc, numsText, icon, bg, itemBgs)
  ACTIONS(OnClickCapsule)

 private:
  Action<> callback;
};

std::string GetCapsuleDesc(const DRExploreCapsule& row);
// The toast for one that does not fit into the bag.
void ShowLimitTips(const DRExploreCapsule& row, const proto::user::RuinsBag& bag);
