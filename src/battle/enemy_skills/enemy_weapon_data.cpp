/*
 * Registers the common enemy skill data and the projectile pattern as types.
 */
#include "battle/enemy_skills/enemy_weapon_data.h"

REGISTER(EnemyWeaponData);
REGISTER(EnemyBallisticData);
