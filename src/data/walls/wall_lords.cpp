/*
 * Keeps the player's wall lords and passes on what the fielded one gives. The handler set in Start
 * takes the lord from `wallLords`, stores his skills and their sums, writes his attack into the
 * hero model and then releases heroes who have lost their places. That order matters, because both
 * later steps read the stored sums. Answers about a single lord are merged by UpdateWallLord,
 * while the full list is loaded straight into `wallLords`.
 */
#include "data/walls/wall_lords.h"

#include <ranges>

#include "data/core/ask_into.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/player/local_save.h"
#include "data/player/price.h"
#include "data/walls/wall_rules.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "util/busy_scope.h"
#include "util/collections.h"

using namespace proto::inventory;
using Utils::Table::Load;

namespace {

template <class Request>
Request About(int32_t lord) {
  Request request;
  request.set_id(lord);
  return request;
}

}  // namespace

void WallLords::Start() {
  wallLords.Changed.Add(Owner(*this), [this](const auto&) {
    UpdateWallLordAtk();
    Spawn(ReleaseSurplusHeroes());  // by the places just summed up
  });
}

WallLords::LordPtr WallLords::GetTargetWallLord(int32_t LordID) const {
  for (const WallLord& lord : wallLords->lords())
    if (lord.id() == LordID) return wallLords.Part(&lord);
  return nullptr;
}

// The first lord marked as fielded wins. Otherwise a new one of class 1 is made from the default
// row. It is not added to `wallLords`, so GetTargetWallLord can return null for the very lord that
// this returns.
WallLords::LordPtr WallLords::GetBattleWallLord() const {
  for (const WallLord& lord : wallLords->lords())
    if (lord.isbattle()) return wallLords.Part(&lord);
  const auto row = DefaultWallLord();
  if (!row) return nullptr;
  auto lord = std::make_shared<WallLord>();
  lord->set_id(row->Id);
  lord->set_classlevel(1);
  lord->set_isactive(true);
  lord->set_isbattle(true);
  return lord;
}

// A false from ListAdd ends the call before Save, so looking at a known card again writes nothing.
bool WallLords::FirstLook(int32_t LordID) {
  LocalSave& save = Global<LocalSave>();
  if (!Utils::Collections::ListAdd(save->seenLords, LordID)) return false;
  save.Save();
  return true;
}

// A lord owned at class 3 is checked against the price of class 4, one not owned against that of
// class 1.
bool WallLords::CanRaise(const DRCityLord& lord) const {
  const LordPtr owned = GetTargetWallLord(lord.Id);
  return Utils::Game::IsLordUpClassLevel(lord, owned ? owned->classlevel() + 1 : 1);
}

// Looks the lord up afresh instead of using `values_`, which sums all classes up to the present
// one. Values of every skill type are added together. A missing lord, row or class step gives 0.
float WallLords::GetBattleWallLordAtkValue() const {
  const LordPtr lord = GetBattleWallLord();
  const auto row = lord ? Load<DRCityLord>(lord->id()) : Row<DRCityLord>();
  const auto step =
      row ? Load<DRCityLordLv>(row->CityLordSkill.Get(lord->classlevel())) : Row<DRCityLordLv>();
  if (!step) return 0;
  float sum = 0;
  for (const auto& [type, value] : SumSkillValues(step->CityLordSkill)) sum += value;
  return sum;
}

// Without a lord or his row both results become empty, so nothing of the previous lord remains.
void WallLords::UpdateWallLordSkillValue() {
  const LordPtr lord = GetBattleWallLord();
  const auto row = lord ? Load<DRCityLord>(lord->id()) : Row<DRCityLord>();
  *skills_ = row ? LordSkills(*row, lord->classlevel()) : IntList();
  *values_ = SumSkillValues(*skills_);
}

// Written even when it is 0, or the previous lord's attack would stay.
void WallLords::UpdateWallLordAtk() {
  UpdateWallLordSkillValue();
  Global<Heroes>().heroModel->SetData(ActorAttribute::Ap, AttriOriginType::Type::WallLord,
                                      values_->Get(Const::SkillType::GemAtkUp));
}

// Another lord may grant fewer places than are taken. Who joined last leaves first, and the leader stays.
// While the lords are unknown, so are their places.
Task<> WallLords::ReleaseSurplusHeroes() {
  // While one run waits for the server, a second call returns at once and does not send the same
  // heroes again.
  if (*releasing_ || !wallLords.Loaded()) co_return;
  const BusyScope busy(*releasing_);
  const HeroPlaces places = HeroPlacesWith(*values_);
  // The ids are copied before the first request, since the role lists may change while an answer
  // is awaited.
  StringList fielded, aside;
  for (const auto& hero : Global<Heroes>().RoleInfo->battle_roles()) fielded.push_back(hero.role_id());
  for (const auto& hero : Global<Heroes>().GetBattleAndStopRoles().stopList) aside.push_back(hero->role_id());
  for (const auto& [action, heroes, allowed] :
       {std::tuple{ROLE_BATTLE_DOWN, fielded, places.battle}, {ROLE_ENABLED, aside, places.stop}}) {
    // With 6 fielded heroes and 4 places, the last 2 of the list are sent. A negative allowance
    // counts as 0, because drop must not be given a negative number.
    const auto surplus = heroes | std::views::drop(std::max(allowed, 0));
    if (!surplus.empty()) co_await SendHeroesAction(action, {surplus.begin(), surplus.end()});
  }
}

// Of a lord already stored only the class is taken over, and after Battle the fielded flag; his
// other fields stay as they were.
void WallLords::UpdateWallLord(const WallLord& lord, WallLordRpcType type) {
  wallLords.Change([&](RpcAllWallLord& all) {
    bool known = false;
    for (WallLord& stored : *all.mutable_lords()) {
      const bool same = stored.id() == lord.id();
      if (same) stored.set_classlevel(lord.classlevel());
      // A Battle answer rewrites the flag of every stored lord, so the previous one steps down. If
      // lord 1 was fielded and the answer fields lord 2, then 1 becomes false and 2 true.
      if (type == WallLordRpcType::Battle) stored.set_isbattle(same && lord.isbattle());
      known |= same;
    }
    // A lord not yet in the list is appended whole, whatever the type of the call.
    if (!known) *all.add_lords() = lord;
  });
}

// The type steers only the merge; the server sees nothing but the call.
Task<bool> WallLords::AskAbout(Call call, WallLordRpcType type) {
  return AskDone(std::move(call),
                 [this, type](const std::string& json) { UpdateWallLord(FromJson<WallLord>(json), type); });
}

Task<bool> WallLords::RpcAllWallLordData() { return AskInto({"rpc_all_wall_lord", "", true}, wallLords); }

Task<bool> WallLords::RpcWallLordActve(int32_t LordID) {
  return AskAbout({"rpc_wall_lord_actice", About<RpcWallLordActive>(LordID), true}, WallLordRpcType::Active);
}

Task<bool> WallLords::RpcWallLordbattle(int32_t LordID) {
  return AskAbout({"rpc_wall_lord_battle", About<RpcWallLordBattle>(LordID), true}, WallLordRpcType::Battle);
}

Task<bool> WallLords::RpcWallLordUpClassLevel(int32_t LordID) {
  return AskAbout({"rpc_wall_lord_up_class_lv", About<RpcWallLordUpClassLv>(LordID), true},
                  WallLordRpcType::UpClass);
}

// A class without a price, such as one above the top, gives false and not a free raise.
bool Utils::Game::IsLordUpClassLevel(const DRCityLord& lord, int32_t level) {
  const auto price = LordClassPrice(lord, level);
  return price && CanPay(*price);
}
