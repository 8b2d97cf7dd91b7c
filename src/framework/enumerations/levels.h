#pragma once
// The types of levels, and what numbers in their tables stand for.

namespace Const::TableDefine {

enum class LevelMode { Common = 0, Elite = 1, Nightmare = 2 };

}  // namespace Const::TableDefine

namespace Const::TableDefine::Level {

enum class LevelType {
  Test = -1,
  Normal = 0,
  Challenge = 1,
  DailyChallenge = 2,
  DailyActivity = 3,
  Chip = 4,
  HeroDebris = 5,
  Pet = 6,
  Trial = 7,
  Christmas = 8,
  NewYear = 9,
  Guild = 10,
  Gold = 21,
  Tower = 22,
  Ruins = 23
};

// The rule by which a level is passed.
enum class PassType { Clear = 0, KillAmount = 1, KillBoss = 2, Survival = 3 };

// What passing a level often enough gives: the column LevelEffect.Type.
enum class EffectType { BattleSpeed = 1, Items = 2, PickRange = 3, WeakerEnemies = 4 };

}  // namespace Const::TableDefine::Level
