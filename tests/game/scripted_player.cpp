/*
 * Plays the game through its widgets, as a person would with one finger. Sit() is the way in: it
 * answers what the game opens by itself, then makes rounds through the tabs to claim and spend,
 * then fights, and repeats this until energy, levels or patience run out. Most steps go through
 * Tap(), which compares a snapshot of his possessions before and after, so the loops can tell
 * whether pressing still changes anything. Waiting for a quiet screen may itself fight a battle or
 * follow a lesson, so widgets are collected afresh after it.
 */
#include "game/scripted_player.h"

#include <gtest/gtest.h>

#include <ranges>

#include "battle/battle.h"
#include "battle/choices/card_draw.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "data/equipment/equipment.h"
#include "data/equipment/piece_models.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/tutorial/guide_component.h"
#include "engine/core/scene.h"
#include "engine/ui/list_view.h"
#include "engine/ui/press.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "inventory.pb.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/cards/weapon_select_item.h"
#include "ui/screens/equipment/merge_widgets.h"
#include "ui/screens/heroes/hero_cell.h"
#include "ui/screens/main/pop_ups.h"
#include "ui/screens/tutorial/ui_guide.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/text.h"

namespace {

// Heroes come last: they take all the gold that is left.
constexpr const char* kMainTabs[] = {"Battle", "Shop", "Recruit", "Guild", "Equip", "Role"};
constexpr double kAfterTap = 0.6;  // seconds; buttons ignore a second tap before that
constexpr double kLongestWait = 30, kLongestFight = 1500;
constexpr int kSecondsPerPicture = 20;  // of a fight, with SHOTS
// The loops that run out of taps on a tab report a failure; the limits on rounds, swipes and moves
// just end the loop quietly.
constexpr int kMostTapsOnATab = 1500, kMostRounds = 3, kMostSwipes = 8, kMostMoves = 12,
              kDefeatsInASitting = 2;

// Changes whenever he gets, spends or wears something.
std::string Fortune() {
  // Only compared for equality, never read back. The loops that merge, sweep and make rounds stop
  // when two snapshots are the same, so anything that should keep them going has to be part of
  // this text.
  const auto& wallet = Global<Wallet>();
  std::string all = std::to_string(wallet->gold) + " " + std::to_string(wallet->gem) + " " +
                    std::to_string(wallet->exp) + " " +
                    std::to_string(Global<Equipment>().Equips.All().size()) + " " +
                    std::to_string(Global<Heroes>().heroModel->Atk());
  for (const ItemModel& item : wallet.ItemList()) all += " " + std::to_string(item.Count);
  return all;
}

// Tells the cells of a list apart, too.
std::string KeyOf(const Widget& widget) {
  // Rounds the position to a grid of 40 units, so a small shift keeps the key: heights 85 and 110
  // both give 2, while 130 gives 3.
  const Vec2 at = widget.object()->Position() / 40;
  return widget.Path() + " " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y));
}

int32_t ScreenOf(const Object& object) {
  const auto* form = object.FindAbove<engine::Form>();
  return form ? form->serial() : 0;
}

// The button alone is not enough: while another screen has a widget in reach, something still lies
// on top of the main one.
bool IsAtHome(const std::vector<Widget>& reachable) {
  return std::ranges::any_of(reachable,
                             [](const Widget& w) { return w.Is("UIMain/*/Battle:OnClickButton"); }) &&
         std::ranges::none_of(reachable, [](const Widget& w) { return w.Screen() != "UIMain"; });
}

// New heroes first, then what the game recommends.
int Appeal(const Widget& widget) {
  const auto* card = widget.object()->FindAbove<WeaponSelectItem>();
  // Comes before the other ranks, so that a card already picked loses to every other one, even if
  // it is new. This lets the next tap pick a second card instead of taking back the first.
  if (widget.Shows("SelectedNode")) return -1;
  return !card ? 0 : card->IsNewhero() ? 3 : widget.Shows("RecommendLabel") ? 2 : 1;
}

Row<DRRole> HeroIn(const Widget& cell) { return cell.object()->FindAbove<AllRolePrefabItem>()->data->table; }

// How far the hero in this cell is trained, and then the attack that his page tells: a rare newcomer has to
// catch up before he takes the place of somebody trained.
std::pair<int32_t, int32_t> StrengthOf(const Widget& cell) {
  // Pairs compare their first part first: level 12 with attack 100 beats level 11 with attack 900.
  const auto row = HeroIn(cell);
  const int32_t level = Global<Heroes>().GetRole(row->Id)->level();
  return {level, Utils::Game::GetActorLevelData(*row, level).atk};
}

// Whom the page of the next level names as a good choice is worth more than anybody else who may join.
std::pair<bool, std::pair<int32_t, int32_t>> WorthOf(const Widget& cell) {
  // When the table has no row for the next level, nobody counts as recommended and strength alone
  // decides.
  const auto level = Utils::Table::Load<DRLevel>(Global<Levels>().LevelInfo->level_now());
  return {level && Contains(level->RecommendHero, HeroIn(cell)->Id), StrengthOf(cell)};
}

bool IsPopUp(std::string_view screen) {
  const auto opens = [screen](const PopUp& row) { return row.screen == screen; };
  return std::ranges::any_of(Notices(), opens) || std::ranges::any_of(Offers(), opens);
}

StringList RedDotsInView() {
  StringList buttons;
  for (const Widget& widget : ReachableWidgets())
    if (widget.HasRedDot()) buttons.push_back(widget.object()->name);
  return buttons;
}

bool HasEnergyFor(int32_t level) {
  return Global<Wallet>()->energe >= Utils::Table::Load<DRLevel>(level)->CostEnergy;
}

}  // namespace

int32_t ScriptedPlayer::NextLevel() const { return Global<Levels>().LevelInfo->level_now(); }

// Rounds come before each fight, so what the last one brought is spent first. Lack of energy ends
// the sitting at once, as the rounds have just been made. After two defeats the energy left goes
// into sweeps, and a last round spends what they yield.
void ScriptedPlayer::Sit(int32_t last) {
  ASSERT_TRUE(game_.Until([this] { return !game_.User().empty(); }, kLongestWait));
  ledger.Look(game_.Day(), "while away");
  if (game_.InBattle()) Fight();
  AnswerTheGame(true);
  for (int defeats = 0; NextLevel() <= last && defeats < kDefeatsInASitting;) {
    MakeRounds();
    if (!HasEnergyFor(NextLevel())) return;
    defeats += !FightNextLevel();
    AnswerTheGame(false);
  }
  if (NextLevel() <= last) SweepWhileHeCan();
  MakeRounds();
}

// ---- Between the battles

// Does what the lessons say and closes what opens, until he is left alone and can fight again.
void ScriptedPlayer::AnswerTheGame(bool after_start) {
  constexpr double kReads = 2, kAlone = 3;  // seconds
  // The reference points into the vector and holds only while no break is added. That is why the
  // call to itself below, which adds one, must be the last thing done here.
  BreakRecord& record = breaks.emplace_back(
      BreakRecord{.day = game_.Day(), .next_level = NextLevel(), .after_start = after_start});
  bool led = false;  // by a lesson: what opens was asked for
  int32_t counted = 0;
  for (double alone = 0, reads = 0; alone < kAlone; game_.Play(kAfterTap, 0.1)) {
    // A failed check in a helper only leaves that helper, so the loops here have to ask for
    // failures themselves or they would go on tapping.
    if (testing::Test::HasFailure()) return;
    if (game_.InBattle()) {  // a lesson has led there
      Fight();
      return AnswerTheGame(false);
    }
    if (!game_.InMainScene()) continue;
    const auto picture = [&] {
      game_.Picture("level" + std::to_string(record.next_level) + "-before" + std::to_string(record.taps));
    };
    if (const int32_t lesson = Global<GuideComponent>().CurGuide(); lesson != 0) {
      game_.Play(kReads);
      picture();
      // The lesson is known but its pointer is not on the screen yet: nothing is counted, and the
      // next pass looks again.
      if (!FollowTutorial()) continue;
      if (!Contains(record.lessons, lesson)) record.lessons.push_back(lesson);
      ++record.taps;
      led = true;
      alone = reads = 0;
      continue;
    }
    const auto widgets = ReachableWidgets();
    if (widgets.empty()) continue;
    if (IsAtHome(widgets)) {
      led = false;
      // Time alone adds up only over passes at home; a lesson or a window sets it back to 0. It is
      // enough only if the battle can be started from here, otherwise he goes to the battle tab
      // and begins to wait anew.
      if ((alone += kAfterTap) < kAlone ||
          std::ranges::any_of(widgets, [](const Widget& w) { return w.Is("OnClickBattle"); }))
        continue;
      Tap("UIMain/*/Battle:OnClickButton");
      ++record.taps;
      alone = 0;
      continue;
    }
    alone = 0;
    const int32_t screen = ScreenOf(*widgets.back().object());
    // The serial number makes a window count once, however many passes it stays open. After a
    // lesson, windows are taken as asked for until he is home again, except the known pop-ups,
    // which are recorded anyway.
    if (std::exchange(counted, screen) != screen) {
      const bool gives = widgets.back().Screen() == "UIAward";  // what the window before has brought
      if ((!led || IsPopUp(widgets.back().Screen())) && !gives)
        record.windows.push_back(widgets.back().Screen());
      reads = 0;
    }
    // He lets a window stand before closing it: passes add 0.6 seconds each, so 0.6, 1.2 and 1.8
    // are too short and the fourth pass closes it.
    if ((reads += kAfterTap) < kReads) continue;
    picture();
    Leave(widgets);
    ++record.taps;
  }
  record.dots = RedDotsInView();
  game_.Picture("level" + std::to_string(record.next_level) + "-alone");
}

void ScriptedPlayer::MakeRounds() {
  MergeWithRivets();
  std::string before;
  // The empty text at the start differs from any snapshot, so the first round is always made.
  // Another follows only if the last one changed something.
  for (int round = 0; round < kMostRounds && std::exchange(before, Fortune()) != Fortune(); ++round)
    for (const char* tab : kMainTabs)
      if (GoToTab(tab)) Browse();
  // The team is chosen after the tabs, because the choice reads the levels that the heroes have by
  // then.
  FillLineUp();
  SetHeroesAside();
  FieldMachines();
}

// Goes through all that interests him on this tab and on the screens behind it.
void ScriptedPlayer::Browse() {
  // Forgets screens and buttons but not the daily challenges, which are kept by day and so are not
  // repeated in a later round.
  tried_.clear();
  for (int taps = 0; taps < kMostTapsOnATab; ++taps) {
    if (testing::Test::HasFailure()) return;
    WaitForQuiet();
    const auto widgets = ReachableWidgets();
    if (widgets.empty()) return;
    // The order matters: first what is in view and untried, then a swipe for more, and only then
    // the way out. Leaving earlier would skip the rest of a list.
    if (TrySomethingNew(widgets) || ScrollOn(tried_[ScreenOf(*widgets.back().object())])) continue;
    if (!Leave(widgets)) return;
  }
  ADD_FAILURE() << "he goes round in circles at " << ReachableWidgets().back().Path();
}

bool ScriptedPlayer::TrySomethingNew(const std::vector<Widget>& widgets) {
  // Sorted by the order of the enumeration, with equals in the order in which they were found.
  // Everything from Leave on can therefore be cut off with one break.
  std::multimap<Interest, const Widget*> by_interest;
  for (const Widget& widget : widgets) by_interest.emplace(InterestIn(widget), &widget);
  for (const auto& [interest, widget] : by_interest) {
    if (interest >= Interest::Leave) break;
    Tried& tried = tried_[ScreenOf(*widget->object())];
    auto& known = interest == Interest::Tab      ? tried.tabs
                  : interest == Interest::Choice ? tried.choices
                  : interest == Interest::Daily  ? tried_on_day_[game_.Day()]
                                                 : tried.buttons;
    std::string key = KeyOf(*widget);
    // After a swipe another cell may lie at the same place. The number of swipes in the key makes
    // it count as new, where the bare position would hide it.
    if (engine::TakerOf(widget->object(), engine::PointerTarget::kDrag))
      key += "#" + std::to_string(tried.swipes);
    if (!known.insert(key).second) continue;
    // A new choice or tab changes what the buttons stand for, so they may be pressed again. A tab
    // also brings back its choices and its swipes.
    if (interest >= Interest::Choice) tried.buttons.clear();
    if (interest == Interest::Tab) tried.choices.clear();
    if (interest == Interest::Tab) tried.swipes = 0;
    // What changed his fortune is forgotten at once and so pressed again, until a press changes
    // nothing. A daily challenge stays known even if it paid.
    if (Tap(*widget) && interest != Interest::Daily) known.erase(key);
    // Something new was found, so the next attempt to leave starts again with the topmost way out.
    ways_out_tried_ = 0;
    return true;
  }
  return false;
}

// Swipes down a list or a page, or up one that has opened at its end. False when there is no more.
bool ScriptedPlayer::ScrollOn(Tried& tried) {
  if (tried.swipes >= kMostSwipes) return false;
  // Place and words of everything in reach: if both are the same after a swipe, the list has not
  // moved.
  const auto places = [] {
    std::string all;
    for (const Widget& widget : ReachableWidgets()) all += KeyOf(widget) + widget.Words();
    return all;
  };
  for (const Vec2 from : {Vec2{0, -300}, Vec2{0, 0}}) {
    const Object* list = engine::TakerOf(engine::ObjectAt(from), engine::PointerTarget::kDrag);
    // A list lower than the stroke is long is passed over, and the second starting point gets its
    // chance.
    if (!list || list->Size().y < std::abs(tried.stroke.y)) continue;
    const auto moves = [&] {
      const std::string before = places();
      Swipe(from, from + tried.stroke);
      game_.Play(1, 0.2);
      ++tried.swipes;
      return places() != before;
    };
    if (moves()) return true;
    // Only the first swipe on a screen may turn the direction, and the turned stroke is kept for
    // later ones. If that does not move the list either, the count is set to the limit, so further
    // calls return at once until a tab resets it.
    if (tried.swipes == 1) {
      tried.stroke = -tried.stroke;
      if (moves()) return true;
    }
    break;
  }
  tried.swipes = kMostSwipes;
  return false;
}

// Closes what is on top. False when only the main screen is left.
bool ScriptedPlayer::Leave(const std::vector<Widget>& widgets) {
  // Collected from the back, so the way out of the topmost screen comes first. The list of widgets
  // must not be empty, as its last one is the fallback; the callers check this.
  std::vector<const Widget*> ways;
  for (const Widget& widget : widgets | std::views::reverse)
    if (InterestIn(widget) == Interest::Leave) ways.push_back(&widget);
  if (IsAtHome(widgets) && ways.empty()) return false;
  // Where nothing says "close", as on a result that waits for a tap anywhere, the last widget serves.
  if (ways.empty()) ways.push_back(&widgets.back());
  // If a way out does not work, the next call takes another: with two of them the turns are 0, 1,
  // 0.
  Tap(*ways[ways_out_tried_++ % ways.size()]);
  return true;
}

// Shows one of the three lists of heroes.
bool ScriptedPlayer::GoToHeroes(const std::string& title) {
  if (!GoToTab("Role")) return false;
  // The title is a key that is translated first, and the tab's words need only begin with it. True
  // means that the tab of heroes was reached, even if no list had this title.
  for (const Widget& widget : ReachableWidgets())
    if (widget.IsTab() && widget.Words().starts_with(Utils::Text::GetLanguageText(title))) Tap(widget);
  return true;
}

// His strongest heroes fight. Who is weaker than one of the others makes room for him.
void ScriptedPlayer::FillLineUp() {
  if (!GoToHeroes("RoleTable_2")) return;
  for (int move = 0; move < kMostMoves && !testing::Test::HasFailure(); ++move) {
    std::vector<Widget> team, others;
    for (const Widget& widget : ReachableWidgets())
      if (widget.Is("allroleList*OnClickSelectBtn") && !widget.Shows("stopFlag"))
        (widget.Shows("battleBk") ? team : others).push_back(widget);
    if (team.empty() || others.empty()) break;
    // Both lists have members here, which the check above ensures; the minimum and maximum of an
    // empty range are undefined.
    const Widget &weakest = std::ranges::min(team, {}, StrengthOf),
                 &strongest = std::ranges::max(others, {}, StrengthOf);
    const bool full = !CheckRedDot(RedDotType::TeamPlace);
    if (full && StrengthOf(strongest) <= StrengthOf(weakest)) break;
    // In a full team of several, a swap takes two moves. With levels 12 and 9 in the team and 10
    // outside, the 9 leaves first, then the next move finds a free place and puts the 10 in. After
    // that the 9 is no stronger than the weakest, and the loop ends.
    const bool makes_room = full && team.size() > 1;  // a single place is taken over
    Tap(makes_room ? weakest : strongest);
    Tap(makes_room ? "OnClickUnBattle" : "OnClickChangeBtn");
  }
  GoToHeroes("Hero_All");
}

// Those who are worth least do not join any more, as long as enough others can fill the team.
void ScriptedPlayer::SetHeroesAside() {
  if (!GoToHeroes("RoleTable_3")) return;
  for (int move = 0; move < kMostMoves && !testing::Test::HasFailure(); ++move) {
    std::vector<Widget> aside, free;
    size_t team = 0;
    for (const Widget& widget : ReachableWidgets())
      if (widget.Is("allroleList*OnClickSelectBtn")) {
        if (widget.Shows("battleBk"))
          ++team;
        else
          (widget.Shows("stopFlag") ? aside : free).push_back(widget);
      }
    if (free.empty()) break;
    const Widget& weakest = std::ranges::min(free, {}, WorthOf);
    // First corrects earlier decisions: somebody set aside comes back if he is now worth more than
    // the weakest of the free. The comparison is strict, so two heroes of equal worth do not
    // change places for ever.
    if (const auto missed = std::ranges::max_element(aside, {}, WorthOf);
        missed != aside.end() && WorthOf(*missed) > WorthOf(weakest)) {
      Tap(*missed);
      Tap("OnClickUnStop");
      continue;
    }
    // Stops as soon as setting one more aside could leave fewer than a full team.
    if (team + free.size() <= kMaxHeroesInBattle) break;
    Tap(weakest);
    if (!Tap("OnClickStop")) break;  // no place is left
  }
  GoToHeroes("Hero_All");
}

void ScriptedPlayer::FieldMachines() {
  if (!CheckRedDot(RedDotType::WarMachineSetBattle) || !GoToTab("Equip") || !Tap("OnClickScreen(UIPetInfo)"))
    return;
  WaitForQuiet();
  if (!Tap("OnClickBattleEditBtn")) return;
  // The cells are collected once before the first tap, so each is asked whether its object still
  // exists before it is used.
  for (const Widget& cell : ReachableWidgets())
    if (cell.object() && cell.Is("petList*OnClickSelectBtn") && !cell.Shows("battleBk")) Tap(cell);
  Tap("OnClickBattleSaveBtn");
}

// "Merge all" takes only copies. Rivets stand in for them; the best piece comes first, and what he wears.
void ScriptedPlayer::MergeWithRivets() {
  const auto served = [](const EquipModel& piece) {
    const MergeRule rule = MergeRuleOf(*piece.Table);
    return rule.item != 0 && Global<Wallet>().GetItemCount(rule.item) >= rule.count;
  };
  const auto worth = [](const EquipPtr& piece) { return std::pair(piece->Table->Quality, piece->IsEquip()); };
  // Taps the first free cell that fits and stops. The widgets are collected anew on each call, so
  // repeated calls can go on to the next cell that is still free.
  const auto tap = [this](const auto& wanted) {
    for (const Widget& widget : ReachableWidgets()) {
      const auto* cell = widget.object()->Find<SynthesisEquip>();
      if (cell && cell->data->state == PickState::Free && wanted(cell->data->entry))
        return Tap(widget), void();
    }
  };
  // One merge per pass. The counts of pieces and items are part of the snapshot, so a pass in
  // which nothing was merged ends the loop.
  for (std::string before; std::exchange(before, Fortune()) != Fortune();) {
    const auto pieces = Global<Equipment>().Equips.Where(served);
    if (pieces.empty() || !GoToTab("Equip") || !Tap("OnClickScreen(UISynthesis)")) return;
    const EquipPtr best = std::ranges::max(pieces, {}, worth);
    WaitForQuiet();
    Tap("OpenFilterList");
    Tap("OnClickFilterBtn(" + std::to_string(best->Table->Part) + ")");
    tap([&](const SynModel& entry) { return entry.equip && entry.equip->uid == best->uid; });
    // The count is read only after the piece has been picked, since it comes from the current
    // selection.
    for (int32_t i = MergeSelection::Rule().count; i > 0; --i)
      tap([](const SynModel& entry) { return bool(entry.item); });
    Tap("OnClickSynBtn");
    if (testing::Test::HasFailure()) return;
  }
}

// ---- Battles

bool ScriptedPlayer::FightNextLevel() {
  const int32_t level = NextLevel();
  game_.Keep(std::to_string(level));
  GoToTab("Battle");
  // Turns the chapters to the right until the next level is the one shown, or until there is no
  // button to turn further.
  while (Global<Levels>().Levelid() < level && Tap("chapterSelect*OnClickRight")) {
  }
  // A window may open and swallow the press, so he goes home and tries again, up to three times,
  // waiting two seconds each time for the main scene to go. The dots of the last try are the ones
  // that remain. Needs a break on record, which Sit() ensures.
  for (int press = 0; press < 3 && game_.InMainScene(); ++press) {
    GoHome();
    game_.Picture("level" + std::to_string(level) + "-home");
    breaks.back().dots_that_stay = RedDotsInView();
    Tap("OnClickBattle");
    game_.Until([this] { return !game_.InMainScene(); }, 2);
  }
  EXPECT_TRUE(game_.Until([this] { return game_.InBattle(); }, kLongestWait))
      << "level " << level << " does not start";
  Fight();
  EXPECT_EQ(game_.Disagreement(), "") << "after level " << level;
  // Victory is read from progress: only a won battle moves the next level on. A battle that never
  // started counts as not won.
  return NextLevel() > level;
}

void ScriptedPlayer::SweepWhileHeCan() {
  // Stops when the energy is short or a press changed nothing, for example because there is
  // nothing to sweep.
  for (std::string before; HasEnergyFor(NextLevel()) && std::exchange(before, Fortune()) != Fortune();) {
    GoToTab("Battle");
    Tap("OnClickSweep");
  }
}

void ScriptedPlayer::Fight() {
  if (!game_.InBattle()) return;
  const int32_t level = TheBattle().Level->Id;
  const bool is_next = level == NextLevel();
  // Works on a copy and writes it back only if this was his next level when the battle began.
  // Replays therefore never touch the tries or the day of a level already won.
  LevelRecord record = levels[is_next ? level : 0];
  ++record.tries;
  int pictured = 0;
  std::optional<FightWatch> watch;
  for (const double end = Now().real + kLongestFight; game_.InBattle(); game_.Play(kAfterTap)) {
    if (testing::Test::HasFatalFailure()) return;
    ASSERT_LT(Now().real, end) << "level " << level << " never ends";
    // Once the game is over the wall is no longer read, so wall_left keeps the last value from the
    // running fight.
    if (const Battle& battle = TheBattle(); battle.wall && !battle.heroes.empty() && !battle.GameOver) {
      if (battle.FightTime() < 1) {  // before any card
        if (is_next && !breaks.empty()) breaks.back().SetOut(int(battle.heroes.size()));
        record.attack = battle.heroes.front()->Atk();
        record.wall = battle.wall->_maxHp;
      }
      record.wall_left = battle.wall->WallHpRate();
      if (!watch) watch.emplace(fights[level]);
      watch->Look();
    }
    // A lesson goes before his own choice: while it shows, he presses nothing else.
    if (FollowTutorial()) continue;
    // Strictly more than 20 seconds must have passed: the first picture comes at second 21, the
    // next at 42 at the earliest.
    if (const int second = int(TheBattle().FightTime()); second > pictured + kSecondsPerPicture) {
      pictured = second;
      game_.Picture("level" + std::to_string(level) + "-" + std::to_string(second));
    }
    ActInBattle();
  }
  watch.reset();
  game_.Until([this] { return game_.InMainScene(); }, kLongestWait);
  game_.Play(1);  // the loading view fades
  record.day = game_.Day();
  ledger.Look(record.day, "battles");
  if (is_next) levels[level] = record;
  if (std::getenv("PLAYTHROUGH_TRACE"))
    std::printf("day %d: level %d, attack %d, wall %.0f%%\n", record.day, level, record.attack,
                100 * record.wall_left);
}

void ScriptedPlayer::ActInBattle() {
  auto wanted = VisibleWidgets();
  // A button that closes something counts only on a screen above the battle. On the battle screen
  // itself it must be among the wanted ones, or he might walk out of the fight.
  std::erase_if(wanted, [](const Widget& w) {
    const bool on_popup = w.Screen() != "UIBattle" && InterestIn(w) == Interest::Leave;
    return !(on_popup || IsWantedInBattle(w)) || !w.CanReach();
  });
  // Of equals, each has its turn.
  if (!wanted.empty())
    std::rotate(wanted.begin(), wanted.begin() + ways_out_tried_++ % wanted.size(), wanted.end());
  // Taps the widget directly, without the pause and the booking of his own Tap(); the loop in
  // Fight() lets the time pass.
  if (!wanted.empty()) std::ranges::max(wanted, {}, Appeal).Tap();
  const auto chosen = [](const Widget& w) { return w.object() && w.Shows("SelectedNode"); };
  if (std::ranges::any_of(wanted, chosen)) Tap("OnClickYes");  // where he picks two of four
}

// ---- Finding the way

bool ScriptedPlayer::GoToTab(std::string_view tab) {
  GoHome();
  if (!Tap("UIMain/*/" + std::string(tab) + ":OnClickButton")) return false;
  WaitForQuiet();
  return true;
}

void ScriptedPlayer::GoHome() {
  // Each pass closes one thing, until Leave() says that only the main screen is left.
  for (int taps = 0; taps < kMostTapsOnATab; ++taps) {
    if (testing::Test::HasFailure()) return;
    WaitForQuiet();
    const auto widgets = ReachableWidgets();
    if (widgets.empty() || !Leave(widgets)) return;
  }
  game_.Picture("lost");
  FAIL() << "he finds no way back from " << ReachableWidgets().back().Path();
}

// Taps where the tutorial points. False when it does not show.
bool ScriptedPlayer::FollowTutorial() {
  const auto shown = [] { return Utils::UI::IsOpen("UIGuide"); };
  if (!shown()) return false;
  // The pointer may need time to appear, and the lesson may close meanwhile. Either ends the wait,
  // and true is returned in both cases, so callers look at the screen again instead of acting on
  // old widgets.
  EXPECT_TRUE(game_.Until([&] { return GuidePointsAt() || !shown(); }, kLongestWait))
      << "the tutorial points at nothing";
  if (const Ref<Object> target = GuidePointsAt()) {
    if (std::getenv("PLAYTHROUGH_TRACE")) std::printf("> step %d\n", Global<GuideComponent>().CurGuide());
    engine::TapAt(target->WorldRect().mid);
  }
  return true;
}

// Until something can be pressed at leisure: fights what has begun, and does what the tutorial says.
void ScriptedPlayer::WaitForQuiet() {
  // Counts only its own pauses, about 50 of them; time spent in a fight or on a lesson does not
  // bring the limit nearer.
  for (double waited = 0; waited < kLongestWait; waited += kAfterTap) {
    if (game_.InBattle()) Fight();
    const auto widgets = VisibleWidgets();
    if (!FollowTutorial() && game_.InMainScene() &&
        std::ranges::any_of(widgets | std::views::reverse, &Widget::CanReach))
      return;
    game_.Play(kAfterTap, 0.1);
  }
  game_.Picture("stuck");
  FAIL() << "nothing to press";
}

bool ScriptedPlayer::Tap(const Widget& widget) {
  // Path and name are copied first, because the tap may close the screen and take the widget with
  // it.
  const std::string before = Fortune(), path = widget.Path(), screen = widget.Name();
  widget.Tap();
  game_.Play(kAfterTap, 0.1);
  // Any change counts, spending as well as earning. The ledger books it under the widget's name.
  const bool paid = Fortune() != before;
  ledger.Look(game_.Day(), screen);
  if (std::getenv("PLAYTHROUGH_TRACE")) std::printf("%s %s\n", paid ? "+" : " ", path.c_str());
  return paid;
}

bool ScriptedPlayer::Tap(std::string_view pattern) {
  // Presses the first match in reach and no other. Unlike the overload above, true says only that
  // something was pressed, not that it changed his fortune.
  for (const Widget& widget : VisibleWidgets()) {
    if (!widget.Is(pattern) || !widget.CanReach()) continue;
    Tap(widget);
    return true;
  }
  return false;
}
