// A pot with a passive weapon in it. It takes a number of hits, whatever their damage; then the hero can
// collect the weapon.
#include "battle/core/factors.h"
#include "battle/drops/pickups.h"
#include "battle/level_events/base_level_event.h"
#include "battle/scene/targets.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/weapon_types.h"
#include "engine/ui/graphic.h"
#include "framework/loading/table_pictures.h"
#include "tables/level_tables.h"
#include "tables/weapon_tables.h"
#include "util/random.h"

class EventSecretTreasurePot : public BaseLevelEvent {
 public:
  Ref<engine::Image> icon;
  Ref<Object> EffRoot;              // the closed pot
  Ref<engine::Label> dmgTextRefab;  // the hits left

  ActorType GetType() const override { return ActorType::SceneItem; }
  int32_t TakeDamage(ActorBase&, int32_t, BaseWeapon*, PopTextType) override { return AtkOnce(); }
  int32_t TakeDamage(ActorBase&, int32_t, const HurtAttriData&, BaseWeapon*) override { return AtkOnce(); }
  void Hurt(int32_t) override { AtkOnce(); }
  bool CheckBuffAdd(int32_t) override { return false; }

 private:
  static constexpr float kHurtScale = 0.85f, kHurtScaleSeconds = 0.25f;
  static constexpr Vec2 kBurstScale{1.5f, 1.5f};
  static constexpr float kBurstSeconds = 0.1f;

  void Init() override {
    ArtScaleRoot->SetLocalScale(1);
    EffRoot->SetLocalScale(1);
    EffRoot->SetActive(true);
    CanPick = false;
    object().layer = Const::Layer::EnemyLayer;
    const Battle& battle = TheBattle();
    weapon = battle.OnPickWeaponEvent ? battle.OnPickWeaponEvent(WeaponGroupType::Passive) : Row<DRWeapon>();
    if (!weapon || !battle.enemiesSpawn->WavesTable) return DestoryDropObj();
    if (!weapon->Icon.empty()) SetPicture(*icon, *weapon, "Icon");
    ItemHp = Utils::RandomInt(Trunc(tableData->Param1), Trunc(tableData->Param2));
    ShowHitsLeft();
    Radius = actorCollider->radius;
    InBattle<Targets>().AddVisibleEnemy(this);
  }

  int32_t AtkOnce() {
    if (CanPick) return 0;
    --ItemHp;
    ShowHitsLeft();
    ArtScaleRoot->SetLocalScale(kHurtScale);
    engine::TweenScale(*ArtScaleRoot, {1, 1}, kHurtScaleSeconds,
                       {.ease = engine::Ease::OutBounce, .key = "hit"});
    if (ItemHp < 1) Open();
    return 0;
  }
  void ShowHitsLeft() { dmgTextRefab->text = ItemHp > 0 ? std::to_string(ItemHp) : ""; }
  void Open() {
    engine::TweenScale(*EffRoot, kBurstScale, kBurstSeconds).Done([this] { EffRoot->SetActive(false); });
    CanPick = true;
    object().layer = Const::Layer::ItemLayer;
    InBattle<Targets>().RemoveVisibleEnemy(this);
  }

  // The shot that opened it may still be reported in the same step; only the hero collects it.
  void OnTriggerEnter(engine::Collider& other) override {
    if (CanPick && !poolState && other.object().layer == Const::Layer::PickLayer) PickEvent();
  }
  void ProcessEvent() override { InBattle<Pickups>().PickWeapon(weapon, true); }

  Row<DRWeapon> weapon;
  int32_t ItemHp = 0;
  bool CanPick = false;
  DESCRIBE_MORE(BaseLevelEvent, icon, EffRoot, dmgTextRefab)
};
REGISTER(EventSecretTreasurePot);
