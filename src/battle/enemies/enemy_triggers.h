#pragma once
// The triggered skills of one enemy: which of its weapons fire when it is hit, has walked so far, falls below
// a share of its hit points, comes into view, dies, nears the wall or gets a buff.
#include <optional>

#include "battle/core/lasting.h"
#include "framework/base.h"

class Enemy;

enum class EnemyTriggerSkillType {
  None = 0,
  Attacked = 1,
  Move = 2,
  Hp = 3,
  Hurt = 4,
  AttributeHurt = 5,
  Emerge = 6,
  Dead = 7,
  WallDistance = 8,
  GetTargetBuff = 9
};

class EnemyTriggers : public Lasting {
 public:
  explicit EnemyTriggers(Enemy& enemy) : enemy_(enemy) {}

  void Clear();
  bool Empty() const { return triggers_.empty(); }
  bool Emerging() const { return emerges_; }  // it has not come into view yet
  // `conditions` has an entry "kind" or "kind:value" for each weapon, separated by ';'.
  void Add(const IntList& weapons, std::string_view conditions);
  void SetValue(int32_t weapon, float value);  // only of one that has a value

  void Update();                                               // the kinds that are tested every frame
  void Fire(EnemyTriggerSkillType kind);                       // all of the kind
  void FireMatching(EnemyTriggerSkillType kind, int32_t key);  // those whose value is the key

 private:
  struct Trigger {
    EnemyTriggerSkillType kind;
    int32_t weapon;
    std::optional<float> value;
    bool fired = false;      // of the kinds that fire once in a life
    float walked = 0;        // since a Move trigger last fired
    DESCRIBE(fired, walked)  // all that lasts: the rest is the row's
  };
  bool IsDue(Trigger& trigger, float step) const;
  void UpdateEmerge();
  void Launch(EnemyTriggerSkillType kind, int32_t weapon);

  Enemy& enemy_;
  std::vector<Trigger> triggers_;  // in the order added
  std::optional<Vec2> lastHead_;
  float EmergeInterval = 0;
  bool emerges_ = false;  // Emerge triggers are still waiting
  LASTS(triggers_, emerges_)
  void Restored() override;
};
