/*
 * Opens functions once the player's records meet their rules, and announces them one by one.
 * InitFunction makes the first pass over the table; after that, the changes that Start listens to
 * lead to CheckOpenFunc, which tests the rows of the kinds concerned. Open collects ids in open_
 * and, if they are to be shown, in waiting_, which the coroutine Announce empties. functionData
 * stores what has been shown, so later logins stay quiet about it.
 */
#include "data/player/functions.h"

#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/player/function_content.h"
#include "data/player/function_rules.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "framework/build_settings.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/function_unlock_tables.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/loading.h"
#include "util/text.h"

namespace {

using Condition = Functions::Condition;

OpeningRule RuleOf(const DRFunctionCfg& row) {
  return OpeningRuleOf(row, *Global<Functions>().FunctionSerMap);
}

// Either record is enough, the server's or the one on the device.
bool HasEntered(int32_t level) {
  return Contains(Global<ServerStorage>().StorageData->fightLevels, level) ||
         Contains(Global<LocalSave>()->fightLevels, level);
}

bool PassesHere(const OpeningRule& rule) {
  const auto& levels = *Global<Levels>().LevelInfo;
  switch (rule.kind) {
    case Condition::Challenge:
      return rule.value < levels.level_now() || HasEntered(rule.value);
    case Condition::WavesTime:
      // Any of three will do. With level 3 and value 10 it opens at level_now 4, at a level_turn
      // of 10, or in the middle of a battle when wave 10 comes.
      return levels.level_now() > rule.level || levels.level_turn() >= rule.value ||
             Global<GameSession>().battleData->EnemyWave >= rule.value;
    case Condition::GetEquipment:
      return !Global<Equipment>().Equips.All().empty();
    case Condition::GetAccessory:
      return !Global<Equipment>().Accessories.All().empty();
    default:
      return false;
  }
}

const ContentRow* ContentOf(Functions::Function function) {  // null: it always has some
  for (auto rules : {ActivitiesContent(), OffersContent(), ShopContent(), TasksContent()})
    for (auto& row : rules)
      if (row.function == function) return &row;
  return nullptr;
}

bool MayOpen(const DRFunctionCfg& row) {
  return Opens(RuleOf(row), {*Global<PlayerAccount>().UserInfo, *Global<Levels>().LevelInfo,
                             *Global<Heroes>().RoleInfo, int32_t(Global<Wallet>()->level), PassesHere});
}

}  // namespace

void Functions::Start() {
  using enum Condition;
  auto on = [this](auto& event, std::initializer_list<Condition> kinds) {
    // The kinds are copied into a vector because an initializer_list doesn't own its elements, and
    // the handler outlives this call.
    event.Add(Owner(*this), [this, kinds = std::vector(kinds)](auto&...) {
      for (Condition kind : kinds) CheckOpenFunc(kind);
    });
  };
  on(Global<Wallet>().ItemChangeUpdate, {Level});
  on(Global<Levels>().LevelInfo.Changed, {PassLevel, Challenge, WavesTime});
  on(Global<Heroes>().RoleInfo.Changed, {GetHero, HeroLevel});
  // Purchases open some of every kind.
  on(Global<PlayerAccount>().UserInfo.Changed,
     {PassLevel, Challenge, WavesTime, GetEquipment, GetAccessory, Level, GetHero, HeroLevel});
}

void Functions::InitFunction() {
  // What was shown in an earlier login opens silently; the rest is queued for a pop-up.
  for (auto& row : Utils::Table::LoadAll<DRFunctionCfg>())
    if (MayOpen(row)) Open(row, !FuncisComplete(row.Id));
  *ready_ = true;
  OnFuncUnLockEvent.Raise();
}

void Functions::CheckOpenFunc(Condition kind) {
  // Records that change before the first pass must not open anything: Open would be told to
  // announce, even for functions shown long ago.
  if (!*ready_) return;
  bool any = false;
  for (auto& row : Utils::Table::LoadAll<DRFunctionCfg>()) {
    if (open_->count(row.Id) || RuleOf(row).kind != kind || !MayOpen(row)) continue;
    Open(row, true);
    any = true;
  }
  if (any) OnFuncUnLockEvent.Raise();
}

void Functions::Open(const DRFunctionCfg& row, bool announce) {
  open_->insert(row.Id);
  if (announce && row.UnLockTips) waiting_->insert(row.Id);
}

bool Functions::ConditionPass(Function function) const {
  const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(function));
  return row && MayOpen(*row);
}

std::string Functions::ConditionText(const DRFunctionCfg& row) const {
  const int32_t value = RuleOf(row).value;
  return value < 1 ? Utils::Text::GetLanguageText(row.Language)
                   : Utils::Text::GetLanguageText(row.Language, value);
}

bool Functions::FuncUnLock(Function function, int32_t SpecialPara, bool IsShowTips) const {
  const ContentRow* content = ContentOf(function);
  // Content is asked before everything else, so an empty function stays shut even in a build that
  // opens them all, or when it is open by level.
  if (content && !content->has_content(SpecialPara)) {
    if (IsShowTips) Utils::UI::OpenUITips("Tips_NotOpen", true);
    return false;
  }
  const auto& build = App::State<BuildSettings>();
  if ((build.OpenSys && build.GM) || HasOpened(function) || (content && content->owes())) return true;
  const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(function));
  if (IsShowTips && row) Utils::UI::OpenUITips(ConditionText(*row), false);
  return false;
}

// ---- announcements

bool Functions::CheckNewFuncOpen() {
  // The flag allows one Announce at a time; two would draw on the same queue and stack their
  // pop-ups.
  if (!*announcing_ && NextAnnouncement()) Spawn(Announce());
  return *announcing_;
}

// One that is empty, such as the draws while none runs, is announced when there is something in it.
std::optional<int32_t> Functions::NextAnnouncement() const {
  // The set is sorted, so the lowest id with content comes first. Ids without content stay queued
  // and don't hold up the others.
  const auto next =
      std::ranges::find_if(*waiting_, [this](int32_t id) { return CloseFunction(Function(id)); });
  return next == waiting_->end() ? std::nullopt : std::optional(*next);
}

Task<> Functions::Announce() {
  *announcing_ = true;
  while (!Utils::IsLoading()) {  // the rest waits for the next main screen
    // Looked up anew in each round, since the queue and the content may change while a pop-up is
    // open.
    const auto next = NextAnnouncement();
    if (!next) break;
    const int32_t id = *next;
    // Taken out before the pop-up opens: if it fails to open, this loop would otherwise pick the
    // same id again and again.
    waiting_->erase(id);
    if (id == int32_t(Function::Review)) {  // asks for itself
      SetFuncComplete(id);
      continue;
    }
    const auto pop_up = Utils::UI::OpenUI(
        "UINewFuncUnlock", Utils::UIParameter::UINewFuncUnlock{Utils::Table::Load<DRFunctionCfg>(id)});
    const bool shown = co_await pop_up.Opened();
    if (!shown) continue;  // the next login tries again
    // Stored once it is on screen, not when it closes, so quitting in between doesn't bring it
    // back.
    SetFuncComplete(id);
    co_await pop_up.Closed();
    // A change of scene has closed it. The rest waits for the main screen, or it would cover a battle.
    if (Utils::IsLoading()) break;
  }
  *announcing_ = false;
}

bool Functions::FuncisComplete(int32_t id) {
  if (Contains(functionData->FuncIds, id)) return true;
  if (!Contains(Global<LocalSave>()->FuncIds, id)) return false;
  SetFuncComplete(id);  // older games kept it on the device
  return true;
}
void Functions::SetFuncComplete(int32_t id) {
  if (Utils::Collections::ListAdd(functionData->FuncIds, id)) functionData.Save();
}

Ref<Object> Functions::EntryOf(Function function) const {
  auto found = entries_.find(function);
  return found == entries_.end() ? nullptr : found->second;
}

bool Functions::CloseFunction(Function function, int32_t SpecialPara) const {
  const ContentRow* content = ContentOf(function);
  return !content || content->has_content(SpecialPara);
}
