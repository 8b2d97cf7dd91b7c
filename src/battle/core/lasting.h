#pragma once
// What somebody in a battle keeps when the game is closed. He names it beside DESCRIBE, and FightSave writes
// it:
//
//   class EnemyDevourWeapon : public EnemySkill<EnemyDevourData> {
//     int32_t curKillCount = 0, curGrowUpCount = 0;
//     LASTS_MORE(EnemyBaseWeapon, curKillCount, curGrowUpCount)
//   };
//
// In a continued fight everybody first gets what his rows, cards and effects give him. Then these fields are
// read, and Restored() does what follows from them. A test compares every member of everybody on the field
// before and after (tests/battle/continued_fight_test.cpp), so one that was forgotten is found.
#include <string>

#include "engine/core/describe.h"

struct LastingFields {
  const engine::Type* type = nullptr;  // a record; null: there are none
  void* object = nullptr;
};

class Lasting {
 public:
  virtual LastingFields Lasts() { return {}; }
  virtual void Gather() {}    // before the fields are written: fills those that are only there for the save
  virtual void Restored() {}  // the fields have been read

 protected:
  ~Lasting() = default;
};

std::string WriteLasting(Lasting& one);  // empty when it has no such fields
// An empty text changes nothing, as in saves that are older than the fields. Damage is logged.
void ReadLasting(Lasting& one, const std::string& text);

template <class T>
const engine::Type& LastingType() {
  static constexpr engine::Type type{
      .kind = engine::Type::kRecord, .id = typeid(T), .fields = []() -> const std::vector<engine::Field>& {
        static const std::vector<engine::Field> fields = [] {
          engine::FieldList<T> list;
          T::template Lasts_<T>(list);
          return std::move(list.fields);
        }();
        return fields;
      }};
  return type;
}

// Last in the class, like DESCRIBE. LASTS_MORE adds to those of a base.
#define LASTS_FIELDS_ \
 public:              \
  LastingFields Lasts() override { return {&LastingType<std::remove_cvref_t<decltype(*this)>>(), this}; }
#define LASTS(...)                                    \
  LASTS_FIELDS_                                       \
  template <class Self_, class List_>                 \
  static void Lasts_([[maybe_unused]] List_& list_) { \
    ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)            \
  }
#define LASTS_MORE(Base, ...)              \
  LASTS_FIELDS_                            \
  template <class Self_, class List_>      \
  static void Lasts_(List_& list_) {       \
    Base::template Lasts_<Self_>(list_);   \
    ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__) \
  }
