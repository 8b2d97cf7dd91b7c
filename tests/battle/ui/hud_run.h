#pragma once
// A battle with its HUD, played through the widgets.
#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "data/offers/month_cards.h"
#include "engine/host/input.h"
#include "engine/ui/press.h"
#include "framework/enumerations/shop.h"
#include "tables/gift_pack_tables.h"
#include "ui/screens/battle/cards/get_weapon_select.h"
#include "ui/screens/battle/hud/battle_enemy_gen.h"
#include "ui/screens/battle/ui_battle.h"
#include "user.pb.h"

struct HudRun : BattleRun {
  using BattleRun::BattleRun;

  // Without waves, unless the set-up has some. The level's rules and the preview of its enemies are closed.
  void Open(BattleSetup setup = {.waves = false}) {
    setup.screen = true;
    Start(setup);
    Play(0.2);
    if (UIBattle::Instance()->EnemyGen->object().Active()) Tap("OnClickClose");
    if (Utils::UI::IsOpen("UIBuffInfo")) Tap("OnClickCloseBtn", 1);
  }

  // Presses the widget that carries the handler, and waits until its animation is over.
  void Tap(std::string_view handler, double wait = 0.7) {
    engine::Press(handler);
    Play(wait);
  }

  // The page of the modes that take two of four cards.
  static GoldLevelSelect& PickPage() { return *UIBattle::Instance()->LvUpPage->GoldLevelNode4_2; }
  void Pick(size_t place) {
    engine::Press(PickPage().selectList[place]->object());
    Play(0.15);
  }
  // Takes the first cards that the page accepts, in every turn.
  void PickAll() {
    Play(0.7);
    if (Choosing() && PickPage().EnemyBuffNode->Active()) Tap("OnClickBuffYes");
    for (int turn = 0; turn < 10 && Choosing(); ++turn) {
      const auto& cards = PickPage().selectList;
      const auto picked = [&] {
        return std::ranges::count_if(cards, [](auto& c) { return c->SelectedNode->Active(); });
      };
      for (size_t i = 0; i < cards.size() && picked() < 2; ++i)
        if (cards[i]->object().Active()) Pick(i);
      Tap("OnClickYes", 1);
    }
  }

  void LevelUp() {
    TheBattle().OnHeroLvUpEvent.Raise();
    Play(1);
  }

  // Gives the player a month card that has only this privilege.
  static void Allow(Const::TableDefine::PrivilegeType type, int32_t amount) {
    DRMonth& card = Edit<DRMonth>(1);
    card.Duration = 0;
    card.NormalPrivilege = {};
    card.SpecialPrivilege = {{int32_t(type), amount}};
    Global<MonthCards>().MonthCardsInfo.Change(
        [](auto& cards) { cards.add_month_card_list()->set_card_id(1); });
  }

  static bool Choosing() { return UIBattle::Instance()->LvUpPage->object().Active(); }
  static const IntList& Offer() { return ChooseSkillMgr::Instance().pick_up_list; }
  static size_t Taken() { return ChooseSkillMgr::Instance().have_skill_type_list.size(); }
  static bool Shows(std::string_view screen, const std::string& text) {
    return std::ranges::count(Texts(screen), text) > 0;
  }
  bool Opens(const char* screen, double seconds = 4) {
    return Until([=] { return Utils::UI::FindUI(screen) != nullptr; }, seconds);
  }
};

struct Hud : testing::Test {
  HudRun run;

  static bool Paused() { return App::Current().Paused(); }
  void Touch(Vec2 at, engine::Touch::Phase phase) {
    App::State<engine::Input>().Touched(0, at, phase);
    run.Play(0.05);
  }
};
