// Chests that are opened by weapons. Every hit counts as one, whatever its damage.
#include "battle/actors/atkable.h"
#include "battle/drops/drop_base.h"
#include "battle/drops/drops.h"
#include "battle/drops/pickups.h"
#include "battle/scene/happenings.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "engine/render/sprite_renderer.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/sounds.h"
#include "framework/loading/table_pictures.h"
#include "tables/item_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"
#include "util/random.h"

namespace {

// A hit goes from either TakeDamage to CountHit, which lowers hits_left_ and calls Break below
// one. Derived chests call StandUp from Init to enter the lists of Drops and Targets, and Withdraw
// takes them out again. Whatever ends a chest has to pass through Withdraw, or the lists would
// keep a pooled object.
class BreakableChest : public DropBase, public IAtkable {
 public:
  int32_t TakeDamage(ActorBase&, int32_t, BaseWeapon*, PopTextType) override { return CountHit(); }
  int32_t TakeDamage(ActorBase&, int32_t, const HurtAttriData&, BaseWeapon*) override { return CountHit(); }
  Object& GetTF() override { return object(); }
  ActorType GetType() const override { return ActorType::SceneItem; }
  int64_t GetHp() const override { return hits_left_; }
  engine::Collider* GetCollider2D() override { return ccollider.Get(); }

  // Withdraw can run twice for one chest, because CountHit calls it before Break and the default
  // Break ends here.
  void DestoryDropObj() override {
    Withdraw();
    DropBase::DestoryDropObj();
  }

 protected:
  // The default: its drop table is rolled where it stood.
  virtual void Break() {
    // The roll comes before the chest is given back, while its table and position still belong to
    // this drop.
    if (Utils::Probability(InBattle<LevelBuffs>().BrokenBoxDropProbability, 100))
      InBattle<Drops>().BoxDropItem(table->DropId, object().Position());
    DestoryDropObj();
  }
  // Pick turns away PickType::Broken, so a chest that never changes its picktype has nothing to
  // collect.
  void ProcessEvent() override {}

  // Objects are reused from a pool, so everything an earlier life changed is set again here. With
  // `hits` 0 the label stays empty, and the first hit takes the count to -1, which breaks the
  // chest just as a count of 1 would.
  void StandUp(int32_t hits) {
    picktype = PickType::Broken;
    object().layer = Const::Layer::EnemyLayer;
    IsDead = false;
    ActorId = -1;
    Radius = ccollider->radius;
    ActorPosCache = object().LocalPosition();
    hits_left_ = hits;
    deadline_ = Now().game + destoryTime;
    if (ArtScaleRoot) ArtScaleRoot->SetLocalScale(1);
    ShowHitsLeft();
    InBattle<Drops>().AddBrokenItem(this);
  }
  // IsDead also keeps CheckView from putting the chest back among the visible enemies and makes
  // CountHit ignore further hits.
  void Withdraw() {
    IsDead = true;
    InBattle<Drops>().DeleteBrokenItem(this);
    InBattle<Targets>().RemoveVisibleEnemy(this);
  }
  // Without a wave, or with fewer than two values in SkillAtkTimes, one hit is enough.
  static int32_t HitsOfThisWave() {
    const auto wave = TheBattle().enemiesSpawn->WavesTable;
    if (!wave || wave->SkillAtkTimes.size() < 2) return 1;
    return Utils::RandomInt(wave->SkillAtkTimes[0], wave->SkillAtkTimes[1]);
  }
  // A chest that the hero has left behind for a while disappears.
  void CheckAbandoned() {
    const Battle& battle = TheBattle();
    if (Now().frame % kFramesPerDistanceCheck != 0 || !battle.CheckHeroVaild()) return;
    // Being near pushes the deadline forward. With the defaults, a hero last seen within 15 units
    // at game time 100 sets it to 110, and the first check after that removes the chest unless he
    // has come back.
    if ((battle.controlHero->object().Position() - object().Position()).Length() <= destoryDis)
      deadline_ = Now().game + destoryTime;
    else if (Now().game > deadline_)
      DestoryDropObj();
  }

  float destoryTime = 10;
  float destoryDis = 15;
  Ref<engine::Label> dmgTextRefab;  // shows the hits left; optional
  Ref<Object> ArtScaleRoot;         // bounces at a hit; optional
  Vec2 HurtScale{0.4f, 0.6f};
  float HurtScaleTime = 0.34f;
  DESCRIBE_MORE(DropBase, destoryTime, destoryDis, dmgTextRefab, ArtScaleRoot, HurtScale, HurtScaleTime)

 private:
  static constexpr int kFramesPerDistanceCheck = 5;
  static constexpr float kViewMargin = 0.3f;

  int32_t CountHit() {
    if (IsDead) return 0;  // an area hit of the same frame may still reach it
    --hits_left_;
    ShowHitsLeft();
    if (ArtScaleRoot) {
      // Each hit starts from the squashed scale again, even when the last bounce has not ended.
      ArtScaleRoot->SetLocalScale(HurtScale);
      engine::TweenScale(*ArtScaleRoot, {1, 1}, HurtScaleTime,
                         {.ease = engine::Ease::OutBounce, .key = "hit"});
    }
    if (hits_left_ < 1) {
      // The chest leaves the lists first, so nothing that follows can hit it again. Break comes
      // last because it may return the object to the pool.
      Withdraw();
      Report(Happening::Drop, table->Id);
      Utils::Sound::PlaySound(AudioIDType::BreakChest);
      Break();
    }
    return 0;
  }
  void ShowHitsLeft() {
    if (dmgTextRefab) dmgTextRefab->text = hits_left_ > 0 ? std::to_string(hits_left_) : "";
  }
  void CheckView() override {
    if (!IsDead && DistanceOutsideView() < kViewMargin)
      InBattle<Targets>().AddVisibleEnemy(this);
    else
      InBattle<Targets>().RemoveVisibleEnemy(this);
    // The base goes last since it may remove a chest that is far away. That call reaches the
    // override of DestoryDropObj, which withdraws the chest from the lists.
    DropBase::CheckView();
  }

  int32_t hits_left_ = 0;
  double deadline_ = 0;
};

// Takes as many hits as the wave says, then spills its drops.
class TreasureChestPet : public BreakableChest {
  // There is no CustomUpdate here, so this chest has no deadline and goes only when it is broken
  // or far outside the view.
  void Init() override { StandUp(HitsOfThisWave()); }
  DESCRIBE_MORE(BreakableChest)
};

// Breaks at the first hit.
class TreasureChestBroken : public BreakableChest {
  void Init() override {
    destoryTime = Const::GetTableFloatConst(Const::TableDefine::ConstType::ItemDestoryTime);
    destoryDis = Const::GetTableFloatConst(Const::TableDefine::ConstType::ItemDestoryDistance);
    StandUp(0);
  }
  void CustomUpdate() override { CheckAbandoned(); }
  DESCRIBE_MORE(BreakableChest)
};

// A weapon in a shell. Once the shell has burst, the weapon is collected like any other drop.
class TreasureChestWeapon : public BreakableChest {
  static constexpr Vec2 kBurstScale{1.5f, 1.5f};
  static constexpr float kBurstSeconds = 0.1f;
  static constexpr int32_t kHasBurst = 1;  // a Param, which lasts when the game is closed

  void Init() override {
    const Battle& battle = TheBattle();
    weapon_ = battle.OnPickWeaponEvent ? battle.OnPickWeaponEvent(WeaponGroupType::None) : Row<DRWeapon>();
    // SetData has already set the state to Lying, so the drop can be given back from within Init.
    // SetData then sees the Pooled state and adds no arrow.
    if (!weapon_ || !battle.enemiesSpawn->WavesTable) return DestoryDropObj();
    // Break leaves the shell enlarged and hidden, and a reused object must show it whole again.
    EffRoot->SetLocalScale(1);
    EffRoot->SetActive(true);
    if (!weapon_->Icon.empty())
      ClientEntry::TableReferenceResourceLoader()->LoadSprite(
          *weapon_, "Icon", LifeOf(*this), [this](const engine::Sprite& sprite) { icon->sprite = sprite; });
    StandUp(HitsOfThisWave());
    // A continued fight brings Param back through SetData. The shell then bursts at once without
    // CountHit, so there is neither a second report nor a sound.
    if (Param != kHasBurst) return;
    Withdraw();
    Break();
  }
  void Break() override {
    Param = kHasBurst;
    engine::TweenScale(*EffRoot, kBurstScale, kBurstSeconds).Done([this] { EffRoot->SetActive(false); });
    // From here on Pick accepts the drop, and so does the automatic pick in Step. The layer
    // changes with it, from enemy to item; StandUp reverses both for the next use.
    picktype = PickType::Animation;
    object().layer = Const::Layer::ItemLayer;
  }
  // The check goes on after the burst, so a weapon left lying disappears by the same deadline.
  void CustomUpdate() override { CheckAbandoned(); }
  void ProcessEvent() override { InBattle<Pickups>().PickWeapon(weapon_, true); }

  Ref<engine::SpriteRenderer> icon;
  Ref<Object> EffRoot;  // the shell
  Row<DRWeapon> weapon_;
  DESCRIBE_MORE(BreakableChest, icon, EffRoot)
};

}  // namespace

REGISTER(TreasureChestPet);
REGISTER(TreasureChestBroken);
REGISTER(TreasureChestWeapon);
