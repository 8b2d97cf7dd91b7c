#pragma once
// The analytics payloads of a finished level. The battle fills ShuShuGameLevelfinishData and hands it to
// MDEvent_LevelFinish (data/player/analytics_events.h), which picks the event for the level's type.
#include <cmath>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/ordered_map.h"

namespace ShuShuEvent {

struct WeaponData {
  int32_t level_weapon_id = 0;
  std::string level_weapon_name;
  int32_t level_weapon_star = 0;
  DESCRIBE(level_weapon_id, level_weapon_name, level_weapon_star)
};

// The wall's health at one moment of the fight.
struct LevelHpState {
  double time = 0, hpRate = 0;
  LevelHpState() = default;
  LevelHpState(float seconds, float rate) : time(seconds), hpRate(std::nearbyint(double(rate) * 100) / 100) {}
  DESCRIBE(time, hpRate)
};

// One hero and the cards that he has taken.
struct LevelEndData {
  std::string RoleName;
  IntList Skills;
  DESCRIBE(RoleName, Skills)
};

struct ShuShuGameLevelfinishData {
  static constexpr const char* kEvent = "Game_Level_Finish";
  int32_t level_id = 0;  // these three are filled by MDEvent_LevelFinish
  std::string level_name;
  bool is_first_enter = false;
  bool if_clearance = false, if_initiative_leave = false;
  int32_t skill_refresh = 0, level_exp = 0, level_revive_num = 0, level_revive_exp = 0;
  int32_t level_time = 0, level_double_time = 0;  // seconds
  std::string level_role;
  std::vector<WeaponData> level_weapon_dict;
  bool level_pet_type = false;
  IntList level_pet_id;
  std::vector<WeaponData> level_Artifact_dict;
  std::vector<LevelHpState> level_hp_dict;
  std::vector<LevelEndData> level_end_info;
  DESCRIBE(level_id, level_name, is_first_enter, if_clearance, if_initiative_leave, skill_refresh, level_exp,
           level_revive_num, level_revive_exp, level_time, level_double_time, level_role, level_weapon_dict,
           level_pet_type, level_pet_id, level_Artifact_dict, level_hp_dict, level_end_info)
};

struct Challenge_level_finishData {
  static constexpr const char* kEvent = "Challenge_level_finish";
  int32_t level_id = 0;
  std::string level_name;
  bool is_first_enter = false, if_clearance = false;
  int32_t level_time = 0, level_double_time = 0;
  DESCRIBE(level_id, level_name, is_first_enter, if_clearance, level_time, level_double_time)
};

struct TrialLevelFinish {
  static constexpr const char* kEvent = "TrialLevel_Finish";
  int32_t level_id = 0;
  std::string role_name;
  int32_t role_lv = 0;
  bool if_clearance = false;
  int32_t level_time = 0;
  DESCRIBE(level_id, role_name, role_lv, if_clearance, level_time)
};

struct chip_data {
  static constexpr const char* kEvent = "chip";
  std::string reason;
  int32_t chip_id = 0;
  std::string chip_name;
  DESCRIBE(reason, chip_id, chip_name)
};

}  // namespace ShuShuEvent
