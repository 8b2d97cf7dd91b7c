#pragma once
// One attribute of an actor or model, stored per origin (equipment, talents, a buff, ...). Its value is the
// sum of the origins, so a source that changes rewrites only its own share. The sum is cached; nothing here
// allocates.
#include <array>
#include <cstdint>

class AttriOriginType {
 public:
  enum class Type : int32_t {
    All,  // never stored: asks for the total
    Base,
    Equip,
    Accssory,
    Talent,
    LevelCopy,
    EquipEff,
    Pet,
    PetEffect,
    PetSupport,
    ADLevel,
    Passive,
    Hero,
    HeroSupport,
    Chip,
    Skin,
    BondTalent,
    Lab,
    WallLord,
    Gem,
    Wall
  };

  void SetValue(Type origin, float value);
  // Adds to an origin, not going below 0. Only the first write of an origin can make it negative.
  void UpdateValue(Type origin, float addValue);
  void Reset();  // every origin back to 0

  float GetValue() const { return dirty_ ? Sum() : total_; }
  float GetOriginValue(Type origin) const { return values_.at(size_t(origin)); }
  AttriOriginType Clone() const { return *this; }

 private:
  static constexpr size_t kOrigins = size_t(Type::Wall) + 1;

  bool IsWritten(Type origin) const;
  float Sum() const;

  std::array<float, kOrigins> values_{};
  std::array<uint8_t, kOrigins> written_{};  // origins in the order of their first write
  uint8_t written_count_ = 0;
  mutable bool dirty_ = true;
  mutable float total_ = 0;
};
