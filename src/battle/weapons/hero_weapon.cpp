/*
 * Brings a weapon's numbers up to date at every level and runs its launches and waits. GetData()
 * does the set-up on its first complete call: it subscribes to new cards, lets the kind equip
 * itself and then replays the cards taken earlier. RunFire() counts the launches under way, which
 * is what Firing() reports. Coroutines in Frames() or Until() park in frame_waiters_ until
 * RunFrame() wakes them, so they stand still whenever the weapon does.
 */
#include "battle/weapons/hero_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/choices/choose_skill_mgr.h"
#include "framework/art/spine_animation.h"
#include "tables/skill_tables.h"

namespace {

constexpr int32_t kTypesPerWeapon = 100;

}  // namespace

int32_t Pick::id() const { return row.Id; }

float Pick::operator[](int index) const {
  // Indices start at 1. Anything outside 1 to 5 throws from at(), 0 included, because it wraps
  // round to a huge size_t.
  return std::array{row.Param1, row.Param2, row.Param3, row.Param4, row.Param5}.at(size_t(index - 1));
}

// ---- Set-up

void HeroWeaponBase::GetData() {
  const BaseWeaponScriptableData* data = BaseData();
  // Leaves before equipped_ is set, so a later call that finds both data and owner still does the
  // whole first-time set-up.
  if (!data || !owner()) return InitBaseData(data);  // which reports what is missing
  const bool first = !std::exchange(equipped_, true);
  if (const auto* volley = dynamic_cast<const VolleyData*>(data)) {
    _amount = volley->Amount[_level];
    interval = volley->Intervals[_level];
    _passthrough = volley->PassThrough[_level];
    _dmgInterval = volley->DmgInterval;
    // Set once, because cards may raise these fields and a new level would wipe out what they have
    // added.
    if (first) {
      _explodeRange = volley->ExplodeRange;
      ExplodeField() = volley->ExplodeFactor;
    }
  }
  OnLevel();
  InitBaseData(data);
  OnShown(AttrInUIShow);
  if (!first) return;
  figure_ = owner()->object().FindBelow<SpineAnimation>();
  ChooseSkillMgr::Instance().OnChooseSkill.Add(this, &HeroWeaponBase::OnChooseSkill);
  // Gems come before the earlier cards because OnPick() may read what they have set, as
  // FrostClawWeapon does with iceDragonProAdd.
  OnEquip();
  HearEarlierCards();
  if (mainWeapon) ReportSilentNumbers();
}

// A number that was forgotten in a template would leave a hero standing there without a word.
void HeroWeaponBase::ReportSilentNumbers() const {
  const std::pair<const char*, float> numbers[] = {{"DmgParams", weaponDmgParam},
                                                   {"CoolDown", _cooldown},
                                                   {"AttackRange", _triggerRange},
                                                   {"Amount", Amount()}};
  for (const auto& [name, value] : numbers)
    if (value <= 0) LogError(engine::Format("Weapon {0}: {1} must be above 0", {std::to_string(ID()), name}));
}

// ---- Cards

// Some cards are meant for a hero of somebody else's, who may join after they were taken.
void HeroWeaponBase::HearEarlierCards() {
  for (int32_t id : ChooseSkillMgr::Instance().have_skill_id_list)
    if (const auto row = Utils::Table::Load<DRSkillValue>(id)) OnPick(row->Type, {*row});
}

void HeroWeaponBase::OnChooseSkill(int32_t skill_id, int32_t skill_type) {
  if (const auto row = Utils::Table::Load<DRSkillValue>(skill_id))
    OnPick(skill_type, {*row, skill_id == ChooseSkillMgr::Instance().GetLastHandChooseSkill()});
}

HeroWeaponBase::Attr HeroWeaponBase::GrowsUp(int32_t type, const Pick& pick) const {
  // Integer division compares the hundreds: for a weapon with ID 1203, type 1245 is its own (12
  // and 12) and type 1301 is not (13).
  const bool own = type / kTypesPerWeapon == ID() / kTypesPerWeapon;
  return own ? Attr(pick.row.AttributeGrowUp) : Attr::Undef;
}

// ---- Firing

Task<> HeroWeaponBase::RunFire() {
  // A count and not a flag, since a new launch can begin before the last one has finished. An
  // exception from Fire() is caught so that the count still falls; otherwise a cast that waits for
  // !Firing() would never close.
  ++firing_;
  try {
    co_await Fire();
  } catch (const std::exception&) {
    engine::LogCurrentException("weapon");
  }
  --firing_;
}

Task<> HeroWeaponBase::Volley(std::function<void(int32_t)> shot) {
  for (int32_t i = 0; i < Amount() && CanEmitter(); ++i) {
    shot(i);
    // The wait also follows the last shot: three shots at an interval of 0.1 leave at 0, 0.1 and
    // 0.2 seconds, and the volley ends at 0.3.
    co_await Delay(interval);
  }
}

void HeroWeaponBase::Repeat(std::function<float()> wait, bool now, std::function<void()> action) {
  Spawn(RunRepeat(std::move(wait), now, std::move(action)));
}

// The functions are taken by value because the coroutine outlives the call that started it. The
// loop has no exit of its own.
Task<> HeroWeaponBase::RunRepeat(std::function<float()> wait, bool now, std::function<void()> action) {
  for (float seconds = now ? 0 : wait();; seconds = wait()) {
    co_await Frames(seconds);
    Guard("weapon", action);
  }
}

// ---- The weapon's own frames

void HeroWeaponBase::RunFrame() {
  // The loop ends when the list is empty, so it relies on Ready() to take each turn out of it.
  while (!frame_waiters_.Alone())
    App::State<engine::Tasks>().Ready(*static_cast<engine::Coroutine::Turn*>(frame_waiters_.next)->coroutine);
  BaseWeapon::RunFrame();
}

Task<> HeroWeaponBase::Frames(float seconds) {
  // Waits for at least one frame, even for 0 seconds. With steps of 0.02, a wait of 0.05 takes
  // three frames.
  do {
    co_await NextFrame();
    seconds -= Now().step;
  } while (seconds > 0);
}

Task<> HeroWeaponBase::Until(std::function<bool()> condition) {
  while (!condition()) co_await NextFrame();
}

SpineAnimation* HeroWeaponBase::Figure() const { return figure_.Get(); }

float HeroWeaponBase::AnimationLength(std::string_view name) const {
  return Utils::Weapon::GetTargetAniDuration(figure_, name);
}
