// The list of the cards that the run has taken so far. The battle waits while it is open.
#include "battle/choices/choose_skill_mgr.h"
#include "tables/skill_tables.h"
#include "ui/screens/battle/cards/weapon_select_item.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"

struct DataUIShowCard {};
using ControllerUIShowCard = EmptyController<DataUIShowCard>;

class UIShowCard : public BattlePopupScreen<DataUIShowCard> {
 public:
  void OnInitPopup() override { popup_.Open(BattlePopup::Kind::TakenCards); }
  void OnClickBackGround() override { CloseSelf(); }

  void OnRefreshView(const std::any&) override {
    std::vector<WeaponSelectModel> cards;
    for (const int32_t id : ChooseSkillMgr::Instance().have_skill_id_list)
      if (Utils::Table::Load<DRSkill>(id)) cards.push_back({id});  // studied skills have no card
    CardOSA->SetItems(std::move(cards));
  }

  Ref<OSAGridAdapter> CardOSA;
  DESCRIBE(CardOSA)
};
SCREEN(UIShowCard);
