// The entity pool and what comes out of it: effects, warnings, the bomb; and the floating numbers.
#include "battle/actors/hero_skill_data.h"
#include "battle/actors/range_detect.h"
#include "battle/actors/skeleton_base.h"
#include "battle/effects/bomb_effect.h"
#include "battle/effects/damage_text.h"
#include "battle/effects/warnings.h"
#include "battle/quiet_field.h"
#include "battle/units/wall.h"
#include "engine/assets/resources.h"
#include "tables/accessory_tables.h"

namespace {

using testing::IsEmpty;

constexpr std::string_view kPuff = "Explorer_Canon_召唤";

// Hands out a pooled object as a plain reference. The pool answers in a later frame, never within
// the call, which the check before Frame() confirms; a request that fails would leave the
// reference empty, so only valid names belong here.
template <class T = Effect>
T& Take(QuietField& field, std::string_view name = kPuff) {
  LifeRef<T> taken;
  BattleEntityPool::Get<T>(name, EntityType::Effect, field.ears, [&](T& entity) { taken = entity; });
  EXPECT_FALSE(taken);
  field.Frame();
  return *taken;
}

TEST(EntityPool, AReleasedObjectIsParkedOnceAndReusedWithoutItsTimers) {
  QuietField field;
  Effect& first = Take(field);
  // The reference follows one use of the object, not the object itself: it turns empty on release
  // although the memory stays and is reused.
  const LifeRef<Effect> firstLife = first;
  first.AutoReturnPool(1);
  first.Clear();
  first.Clear();
  EXPECT_FALSE(firstLife);
  EXPECT_TRUE(BattleEntityPool::InPool(&first.object()));
  // The first request gets the parked object back and the second must get another one. Had the
  // double Clear parked it twice, both would receive the same.
  EXPECT_EQ(&Take(field), &first);
  EXPECT_NE(&Take(field), &first);
  // Longer than the 1 second timer set in the earlier use; if that timer had survived, it would
  // send the object back to the pool now.
  field.Play(2);
  EXPECT_FALSE(first.poolState);
}

TEST(EntityPool, RequestsEndWithTheirOwnerAndBadOnesFail) {
  QuietField field;
  field.errors_expected = true;
  int arrived = 0, failed = 0;
  const auto ask = [&](std::string_view name, Owner owner) {
    BattleEntityPool::Get<BombEffect>(
        name, EntityType::Effect, owner, [&](BombEffect&) { ++arrived; }, [&] { ++failed; });
  };
  Living gone;
  // Four requests are made in all. The one whose owner ends before the frame gets neither
  // callback, so only the three bad names count as failed.
  ask("BombEffect", gone);
  gone.End();
  for (std::string_view name : {"", "NoSuchTemplate", "ShildEffect"}) ask(name, field.ears);
  field.Frame();
  EXPECT_EQ(arrived, 0);
  EXPECT_EQ(failed, 3);
  EXPECT_THAT(field.Shown<Effect>(), IsEmpty());
}

TEST(EntityPool, CreationIsSpreadOverFramesAndUnusedObjectsAreDeactivated) {
  QuietField field;
  // The loop includes its upper bound and so asks for one more than a frame may create; that last
  // one comes a frame later.
  for (int i = 0; i <= BattleEntityPool::kCreationsPerFrame; ++i) PlayEffect(kPuff, {});
  field.Frame();
  EXPECT_EQ(field.Shown<Effect>().size(), size_t(BattleEntityPool::kCreationsPerFrame));
  field.Frame();
  EXPECT_EQ(field.Shown<Effect>().size(), size_t(BattleEntityPool::kCreationsPerFrame + 1));

  Enemy& enemy = field.Dummy({0, 8});
  enemy.ImmediatelyDead();
  // After 29 seconds the parked enemy is still active, after 36 it is not. It is only switched
  // off, not destroyed, since the next request gets the same object.
  field.Play(29);
  EXPECT_TRUE(enemy.object().Active());
  field.Play(7);
  EXPECT_FALSE(enemy.object().Active());
  EXPECT_EQ(&field.Dummy({0, 8}), &enemy);
}

TEST(Effects, TheyCallBackOnceMirrorTheirArtAndReturnByThemselves) {
  QuietField field;
  // The template is written before it is asked for. Its two particle parts last differently, so
  // the test can tell which one decides the length.
  App::State<engine::Resources>().Write("Entity/Effect/Slash", R"(
+Effect DefaultOrient=Right
  - Art +Particles duration=1.5
  - Dust +Particles duration=0.8
)");
  Effect& slash = Take(field, "Slash");
  // The longer part, 1.5 seconds, plus 0.2 gives 1.7. The steps below close in on that: at 1.65
  // seconds the effect is still out, at 1.75 it is back in the pool.
  EXPECT_FLOAT_EQ(slash.SetEffect({2, 1}, {1, 1}, true, true), 1.7f);
  EXPECT_EQ(slash.object().Child("Art")->LocalScale().x, -1);
  int hits = 0;
  slash.SetHitEvent([&] { ++hits; });
  field.Play(0.45);
  EXPECT_EQ(hits, 0);
  field.Play(1.2);
  EXPECT_EQ(hits, 1);
  EXPECT_FALSE(slash.poolState);
  field.Play(0.1);
  EXPECT_TRUE(slash.poolState);
}

TEST(Effects, ABombHitsEachEnemyOnceAsItsCircleReachesIt) {
  QuietField field;
  const Enemy& near = field.Dummy({0, 3});
  const Enemy& far = field.Dummy({0, 12});
  auto& bomb = Take<BombEffect>(field, "BombEffect");
  bomb.InitBomb({0, 2});
  // The near enemy stands 1 unit from the centre and the far one 10, so there must be a moment
  // when only the first has been hit.
  ASSERT_TRUE(field.Until([&] { return near.Hp < field.kDummyHp; }, 0.2));
  EXPECT_EQ(far.Hp, field.kDummyHp);
  const int64_t afterHit = near.Hp;
  field.Play(0.15);
  field.Picture("bomb");
  field.Play(1);
  // The circle has gone on growing over the near enemy all this time; unchanged health means that
  // it was not hit again.
  EXPECT_EQ(near.Hp, afterHit);
  EXPECT_LT(far.Hp, field.kDummyHp);
  EXPECT_TRUE(bomb.poolState);
}

TEST(Warnings, EachShapeShowsAndARectangleFollowsTheHeroUntilItLocks) {
  QuietField field;
  const auto warn = [&](Vec2 at, AreaShape shape) -> RangeDetect& {
    RangeDetect& detector = field.Dummy(at).SkillRangeDetect();
    Vec2 aim;
    detector.ShowAreaWarning(shape, {.warningTime = 2, .unLockTargetTime = 1.5f}, aim);
    return detector;
  };
  warn({0, 30}, {.shapeX = 1});  // too far outside the view
  warn({-2, 10}, {.shapeX = 1.5f});
  warn({2, 10}, {AreaInstantType::Sector, 3, 70});
  RangeDetect& charger =
      warn({0, 6}, {.AreaType = AreaInstantType::Rect, .shapeX = 4, .shapeY = 1, .WarningFollow = true});
  // The lane stops following 1.5 seconds before its 2 seconds are over, at 0.5, so at 0.6 its
  // angle is final and still points at the hero's first position.
  field.Play(0.6);
  field.Picture("warnings");
  ASSERT_EQ(field.Shown<Warning>().size(), 3u);
  const Object& lane = field.Shown<RectWarning>().at(0)->object();
  const float locked = lane.Angle();
  EXPECT_NEAR(locked, engine::AngleOf(field.hero().WPosition() - Vec2{0, 6}), 0.1);
  field.hero().SetPosition({3, 0});
  field.Play(2);
  EXPECT_EQ(lane.Angle(), locked);
  charger.ClearCircle();
  // After 2.6 seconds the lane is cleared by hand, so the one left is the sector.
  EXPECT_EQ(field.Shown<Warning>().size(), 1u);  // the circle has ended by itself
}

TEST(Warnings, CirclesThinOutInACrowdUnlessTheyAreForced) {
  QuietField field;
  // A refusal also calls back, with a null pointer, which turns into false here.
  const auto granted = [&](bool force) {
    bool came = false;
    CircleWarning::LoadWarning(field.ears, [&](CircleWarning* circle) { came = circle; }, force);
    field.Frame();
    return came;
  };
  int asked = 0;
  // Counts requests until the limit is reached. More than five refusals on the way show that
  // circles are thinned out before the field is full; beyond the limit only a forced one comes.
  for (int shown = 0; shown < CircleWarning::CircleWarningMax; ++asked) shown += granted(false);
  EXPECT_GT(asked, CircleWarning::CircleWarningMax + 5);
  EXPECT_FALSE(granted(false));
  EXPECT_TRUE(granted(true));
}

TEST(Warnings, AreaHitsReachWhatLiesInTheirShape) {
  const Vec2 up{0, 1};
  // The lane is 4 long and 2 wide, so it reaches 1 to each side. The far end at 4 still counts,
  // but the side at exactly 1 and the starting line at 0 do not.
  EXPECT_TRUE(RangeDetect::RectAttack({}, up, {0.9f, 4}, 4, 2));
  EXPECT_FALSE(RangeDetect::RectAttack({}, up, {1, 2}, 4, 2));
  EXPECT_FALSE(RangeDetect::RectAttack({}, up, {0.5f, 0}, 4, 2));
  // Up is 90 degrees and the sector spans 60, so it covers 60 to 120: 61 is inside, 59 outside. A
  // target at exactly the radius is missed.
  EXPECT_TRUE(RangeDetect::SectorAttack({}, up, engine::Direction(61) * 2, 3, 60));
  EXPECT_FALSE(RangeDetect::SectorAttack({}, up, engine::Direction(59) * 2, 3, 60));
  EXPECT_FALSE(RangeDetect::SectorAttack({}, up, up * 3, 3, 60));
}

TEST(DamageNumbers, LargeOnesAreShortened) {
  // Numbers below 10,000 stay whole. Exact halves go both ways, 16500 down but 12500 and 17500 up,
  // so another way of rounding would fail here. 999500 would round to 1000K and therefore becomes
  // 1M, and the largest case stops at 999M.
  const std::pair<int64_t, const char*> cases[] = {{9999, "9999"}, {10000, "10K"},         {16500, "16K"},
                                                   {17500, "18K"}, {12500, "13K"},         {999499, "999K"},
                                                   {999500, "1M"}, {1'000'000'000, "999M"}};
  for (auto [number, text] : cases) EXPECT_EQ(DamageText::GetShowContent(number), text);
}

TEST(DamageNumbers, AReusedOneShowsItsNewContentAndThePoolNeverGrows) {
  QuietField field;
  DamageTextGenerate& pool = *TheBattle().damageTextGenerate;
  const std::pair<PopTextType, const char*> uses[] = {{PopTextType::Wall, "-1500"},
                                                      {PopTextType::NormalDmg, "1500"},
                                                      {PopTextType::Miss, "miss"},
                                                      {PopTextType::Seckill, ""}};
  for (auto [kind, text] : uses) {
    pool.PopText(kind, 1500, {0, 6});
    const DamageText& shown = *pool.object().FindBelow<DamageText>(false);
    EXPECT_EQ(shown.text(), text);
    // The text before it has faded out, so a reused one must get its opacity back as well as its
    // content.
    EXPECT_EQ(shown.object().alpha, 1);
    field.Play(0.7);
    EXPECT_EQ(pool.UseCount, 0);
  }
  // Asks for more than the pool holds, with types 1 to 11 in turn and values from 7 to 205,386,
  // laid out in three columns. The number in use must stop at the pool's size.
  for (int i = 0; i < 60; ++i)
    pool.PopText(PopTextType(i % 11 + 1), i * i * i + 7,
                 {float(i % 3) * 2.4f - 2.4f, float(i / 3) * 0.6f + 2});
  EXPECT_EQ(pool.UseCount, DamageTextGenerate::kTexts);
  field.Play(0.05);
  field.Picture("numbers");
}

TEST(DamageNumbers, ATemplateThatLeavesThePoolOutIsReported) {
  QuietField field;
  field.errors_expected = true;
  // Makes a text straight from the template instead of asking the pool for one.
  TheBattle().damageTextGenerate->TextPrefab.New();
  field.Play(1);
  EXPECT_GT(field.log.errors, 0);
}

TEST(SkeletalEntities, AnActEndsWithItsFirstRoundAndAShakeLeavesNoTrace) {
  QuietField field;
  App::State<engine::Resources>().Write("Entity/Effect/Statue", R"(
+SkeletonBase animNames=[idle walk walk die attack attack attack attack]
  SpineAnim <figure/Grunt
)");
  auto& statue = Take<SkeletonBase>(field, "Statue");
  statue.SetActionType(SkeletonBase::ActType::atk1);
  statue.HurtShake();
  field.Play(0.2);
  EXPECT_TRUE(statue.IsPlaying());
  EXPECT_LT(statue.SpineAnim->color.g, 100);
  // The second shake starts while the tint of the first is still on. If it took the current colour
  // or place as its normal state, the statue would keep them afterwards.
  statue.HurtShake();
  field.Play(1);
  EXPECT_FALSE(statue.IsPlaying());
  EXPECT_EQ(statue.SpineAnim->color, statue.defaultColor);
  EXPECT_EQ(statue.SpineAnim->object().LocalPosition(), Vec2{});
}

TEST(ChipSkills, TheTypeDecidesWhichWeaponsCount) {
  App app;
  ChipData chip(1);
  EXPECT_TRUE(chip.Invaild());
  DRChip row;
  row.ShiftStart = {1};
  row.ShiftMid = {2};
  row.SpeedStart = {3};
  // The row is set by hand and lives in this test, so the chip only points to it. Type 0 reads the
  // Shift lists, type 1 the Speed lists, of which only the start is filled, and type 2 neither.
  chip.Table = &row;
  for (auto [type, start, mid] : {std::tuple{0, IntList{1}, IntList{2}}, {1, {3}, {}}, {2, {}, {}}}) {
    row.Type = type;
    EXPECT_EQ(chip.StartWeapons(), start);
    EXPECT_EQ(chip.MidWeapons(), mid);
  }
}

}  // namespace
