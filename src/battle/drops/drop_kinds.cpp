// The drops that are collected. Each says how it looks and what it does when it reaches the hero; the chests
// that are broken by hits are in breakable_chests.cpp.
#include "battle/core/batch_render.h"
#include "battle/drops/drop_base.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/effects/effect.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "engine/render/sprite_renderer.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/sounds.h"
#include "framework/loading/table_pictures.h"
#include "tables/item_tables.h"
#include "util/scene_objects.h"

using Const::TableDefine::ItemType;
using Const::TableDefine::MarqueeType;
using Utils::Sound::PlaySound;

namespace {

// Coins: a few, a purse or a heap, by their value. When the battle has ended they fly in by themselves.
class Gold : public DropBase {
  static constexpr int32_t kPurseFrom = 16;
  static constexpr int32_t kHeapFrom = 46;
  static constexpr float kFinalReach = 20;

  int32_t Value() const { return Param >= 1 ? Param : table->Value; }
  void Init() override { ShowOnly(typeObjs, Value() < kPurseFrom ? 0 : Value() < kHeapFrom ? 1 : 2); }
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickItem);
    InBattle<Pickups>().PickGold(Value());
  }
  void CustomUpdate() override {
    if (isPick) return;
    Battle& battle = TheBattle();
    if (!battle.Settlement || !battle.controlHero) return;
    if ((battle.controlHero->object().Position() - object().Position()).Length() < kFinalReach)
      Pick(battle.object());
  }

  std::vector<Ref<Object>> typeObjs;
  DESCRIBE_MORE(DropBase, typeObjs)
};

// Experience. There can be hundreds, so they are quads of the batch and look for the view only now and then.
class ExpGem : public DropBase {
  static constexpr float kViewCheckSeconds = 10;
  static constexpr float kLostDistance = 10;

  void Init() override {
    const Vec2 size = engine::Painter::SizeOf(sprite) * (spriteScale * 0.01f);
    handle_ = BatchRender::Add(sprite, {object().LocalPosition(), size});
    view_check_.Reset();
  }
  void CpnDisable() override { handle_.Delete(); }
  void CheckView() override {}
  void CustomUpdate() override {
    if (isPick) handle_.SetPosition(object().LocalPosition());
    if (view_check_.Tick(Now().real_step) && DistanceOutsideView() > kLostDistance) DestoryDropObj();
  }
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickExp);
    InBattle<Pickups>().PickExpGem(table->Value);
  }

  engine::Sprite sprite;
  float spriteScale = 1;
  BatchRender::SpriteHandle handle_;
  Ticker view_check_{kViewCheckSeconds, {.keep_rest = false}};
  DESCRIBE_MORE(DropBase, sprite, spriteScale)
};

class BottleHp : public DropBase {
  void ProcessEvent() override {
    PlaySound(AudioIDType::RestoreHP);
    InBattle<Pickups>().PickBottleHp(table->Value);
  }
  DESCRIBE_MORE(DropBase)
};

class Magnet : public DropBase {
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickMagnet);
    InBattle<Pickups>().PickMagnet();
  }
  DESCRIBE_MORE(DropBase)
};

class Bomb : public DropBase {
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickBomb);
    InBattle<Pickups>().PickBombNew(object().Position());
  }
  DESCRIBE_MORE(DropBase)
};

class Adrenaline : public DropBase {
  static constexpr float kSeconds = 15;
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickAdrenaline);
    InBattle<Pickups>().PickAdrenaline(kSeconds);
  }
  DESCRIBE_MORE(DropBase)
};

// Opens the prize wheel of its item type.
class TreasureChest : public DropBase {
  static constexpr std::pair<ItemType, MarqueeType> kWheels[] = {
      {ItemType::BoxWeapon, MarqueeType::Skill},
      {ItemType::BoxGold, MarqueeType::Gold},
      {ItemType::BoxDiamond, MarqueeType::Diamond}};

  void Init() override { picktype = PickType::Animation; }
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickTreasureChest);
    for (const auto& [type, wheel] : kWheels)
      if (ItemType(table->Type) == type) return InBattle<Turntables>().PickTurnTableBox(wheel, dropType);
    LogWarning("宝箱类型错误 " + object().name);
  }
  DESCRIBE_MORE(DropBase)
};

// Base of the drops that show the picture that their row names.
class PicturedDrop : public DropBase {
 protected:
  void Init() override {
    if (!own_picture_) own_picture_ = icon->sprite;
    icon->sprite = own_picture_;
    if (table->ResImg.empty()) return;
    ClientEntry::TableReferenceResourceLoader()->LoadSprite(
        *table, "ResImg", LifeOf(*this), [this](const engine::Sprite& sprite) { icon->sprite = sprite; });
  }

  Ref<engine::SpriteRenderer> icon;
  engine::Sprite own_picture_;
  DESCRIBE_MORE(DropBase, icon)
};

// Experience of the rotary-cutter mode.
class KnifeExp : public PicturedDrop {
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickItem);
    InBattle<Pickups>().AddCutrerExp(table->Value);
  }
  DESCRIBE_MORE(PicturedDrop)
};

// Loot for the settlement, or a whole level.
class NormalItem : public PicturedDrop {
  void ProcessEvent() override {
    PlaySound(AudioIDType::PickItem);
    if (ItemType(table->Type) == ItemType::GemLvupExp)
      InBattle<Pickups>().PickGemLvUp();
    else
      InBattle<Pickups>().AddItem(*table);
  }
  DESCRIBE_MORE(PicturedDrop)
};

// Carries a weapon and fires it once when it is touched. It stays, unseen, until what it has fired is gone,
// because that ends with its weapon.
class SkillItem : public DropBase {
  static constexpr float kSecondsToFire = 0.5f;

  void Init() override {
    picktype = PickType::Touch;
    leaving_ = false;
    curWeapon = nullptr;
    ShowOnly(IconList, table->ImgIndex);
    weaponCtrl->ClearEquipWeapon();
    weaponCtrl->SetEquipWeapon(table->Value, 0, {.type = WeaponActorType::Item}, [this](BaseWeapon* weapon) {
      curWeapon = weapon;
      if (!weapon) return;
      weapon->Disable = true;
      weapon->PassiveAddition = false;
      if (leaving_) weapon->CustomEmitter();  // a continued fight brings it back when it has been touched
    });
  }
  void ProcessEvent() override {
    if (leaving_) return;
    if (size_t(table->ImgIndex) < EffectRes.size())
      PlayEffect(EffectRes[table->ImgIndex], {.at = object().Position()});
    if (curWeapon) curWeapon->CustomEmitter();
  }
  void DestoryDropObj() override {
    if (!std::exchange(leaving_, true)) Spawn(Leave());
  }
  Task<> Leave() {
    ShowOnly(IconList, -1);
    co_await Delay(kSecondsToFire);
    while (curWeapon && curWeapon->EntitiesOut() > 0) co_await NextStep();
    weaponCtrl->ClearEquipWeapon();
    DropBase::DestoryDropObj();
  }

  StringList EffectRes;  // by Item.ImgIndex, like the looks
  std::vector<Ref<Object>> IconList;
  Ref<EquipWeaponsControler> weaponCtrl;
  Ref<BaseWeapon> curWeapon;
  bool leaving_ = false;
  DESCRIBE_MORE(DropBase, EffectRes, IconList, weaponCtrl)
};

}  // namespace

REGISTER(Gold);
REGISTER(ExpGem);
REGISTER(BottleHp);
REGISTER(Magnet);
REGISTER(Bomb);
REGISTER(Adrenaline);
REGISTER(TreasureChest);
REGISTER(KnifeExp);
REGISTER(NormalItem);
REGISTER(SkillItem);
