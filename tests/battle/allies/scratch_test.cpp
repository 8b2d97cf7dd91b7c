#include "battle/allies/ally_run.h"
#include "battle/units/hero_move.h"
#include "battle/units/hero_animation.h"
#include "battle/units/wall.h"
#include "battle/units/equip_weapons_controler.h"
#include "data/walls/walls.h"
#include "data/heroes/heroes.h"
#include "data/heroes/hero_model.h"
TEST(Scratch, Stroll) {
  AllyRun run; run.Begin();
  Object& node = Object::New("n", &App::State<engine::Scene>().world()); node.SetPosition({3,-0.3f});
  run.hero().object().Add<HeroAutoMove>().InitPath(run.hero(), {node});
  run.Play(9);
  EXPECT_NEAR(run.hero().WPosition().x, 3, 0.35);
}
TEST(Scratch, Wall) {
  AllyRun run; Global<Walls>().wallModel->UseWallUnLockSkills = {{2,1},{12,1}}; run.Begin();
  Wall& w=*TheBattle().wall; Enemy& e=run.Dummy({0,5});
  EXPECT_FLOAT_EQ(w.EnemyunderAttackPro,0.15f);
  w.SetWallMaxHp(1000); w.WallRecoveryHp(5000);
  w.EscapeInjuryCount=2.5; w.DmgDownAmount=10;
  auto hit=[&](int d){return w.TakeDamage(e,d,nullptr,PopTextType::None);};
  EXPECT_EQ(hit(50),0); EXPECT_EQ(hit(50),0); EXPECT_EQ(hit(10),0); EXPECT_EQ(hit(11),1); EXPECT_EQ(hit(-5),0);
  EXPECT_TRUE(e.buff.IsBleeding());
  w.DmgZeroDuration=3; hit(770); run.Play(0.1); EXPECT_EQ(hit(100),0); run.Play(3.1); EXPECT_EQ(hit(100),90); run.Play(.1); EXPECT_EQ(hit(20),10);
}
TEST(Scratch, Hero) {
  AllyRun run; run.Begin(); Hero& h=run.hero(); Enemy& e=run.Dummy({0,5});
  int hurts=0; h.OnHurt.Add(run,[&](int){++hurts;});
  h.TakeDamage(e,10,nullptr,PopTextType::None); EXPECT_EQ(hurts,1);
  h.PickAdrenaline(10); run.Play(5); h.PickAdrenaline(10); run.Play(9.8); EXPECT_EQ(h.TempCritProb,1000); run.Play(.4); EXPECT_EQ(h.TempCritProb,0); EXPECT_FALSE(h.God());
  h.SetData(ActorAttribute::DyingInvincible, ActorBase::Origin::Base, 2);
  for(int i=0;i<2;++i){h.KillSelf(); EXPECT_EQ(h.Hp,1); h.KillSelf(); EXPECT_FALSE(h.IsDead); run.Play(2.2);}
  h.UnLockEquipEff(7520); h.KillSelf(); EXPECT_EQ(h.Hp,50000); run.Play(6); EXPECT_EQ(h.heroAnim->Action(), HeroAction::Idle);
  for(int i=0;i<3;++i) h.weaponControl->UpdateWeapon(Utils::Table::Load<DRWeapon>(8301),false);
  run.Play(.2); EXPECT_EQ(h.GetWeaponLevel(8301),2); EXPECT_EQ(h.GetAddtionData(PassiveType::DamageUp),18);
  h.PassiveLvUp({},PassiveType::HpUp,10);h.PassiveLvUp({},PassiveType::HpUp,10); EXPECT_NEAR(h._maxHp,131998,2); h.UpdateHeroData(false); EXPECT_NEAR(h._maxHp,131998,2);
}
