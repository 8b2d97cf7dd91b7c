// Constants that the whole game shares.
#pragma once

#include <cstdint>

namespace Const {

inline constexpr int32_t MaxWeaponLevel = 5;
inline constexpr int32_t MaxPassiveWeaponLevel = 5;
inline constexpr int32_t MaxLimitPassiveWeaponLevel = 11;
inline constexpr int32_t MaxSuperWeaponLevel = 1;
inline constexpr int32_t MaxEquipAmount = 6;
inline constexpr int32_t MaxWallSkillLevel = 4;
inline constexpr float WarningTime = 3.0;
inline constexpr float HpPotion1 = 0.02;
inline constexpr float HpPotion2 = 0.08;
inline constexpr float HpPotion3 = 0.12;
inline constexpr int32_t GoldID = 204001;
inline constexpr int32_t DiamondID = 203001;
inline constexpr int32_t ExpID = 202001;
inline constexpr int32_t CoinID = 211001;
inline constexpr int32_t VoidItemId = 229001;
inline constexpr int32_t VoidDebrisID = 229001;
inline constexpr int32_t CrystalItemId = 229002;
inline constexpr int32_t SecretKeyId = 209005;
inline constexpr int32_t CommonShopCostId = 210009;
inline constexpr int32_t GuildShopCostId = 209007;
inline constexpr int32_t GuildCoinID = 209007;
inline constexpr int32_t GuildGuildContribute = 224;
inline constexpr int32_t DemonCrystalID = 209001;
inline constexpr int32_t FoodId = 209002;
inline constexpr int32_t PlacementItemId = 209006;
inline constexpr int32_t GoldKeyID = 210001;
inline constexpr int32_t SliveryKeyID = 210002;
inline constexpr int32_t DiamondKeyID = 210003;
inline constexpr int32_t DiamondKeyId = 210003;
inline constexpr int32_t PetRecruitCoid = 210004;
inline constexpr int32_t RecruitCard = 210005;
inline constexpr int32_t SoulCoinID = 210006;
inline constexpr int32_t BlindBoxCard = 210008;
inline constexpr int32_t DropGold1ID = 204002;
inline constexpr int32_t DropGold2ID = 204003;
inline constexpr int32_t DropGold3ID = 204004;
inline constexpr int32_t DropExp1ID = 205002;
inline constexpr int32_t DropExp2ID = 205003;
inline constexpr int32_t DropExp3ID = 205004;
inline constexpr int32_t DropPotion = 206001;
inline constexpr int32_t DropMagnet = 207001;
inline constexpr int32_t Dropbomb = 208001;
inline constexpr int32_t DropDope = 225002;
inline constexpr int32_t MarqueeGold = 204008;
inline constexpr int32_t MarqueePotion = 204009;
inline constexpr int32_t TapjoyID = 227001;
inline constexpr int32_t DefaultRoleID = 501001;
inline constexpr int32_t RechargeSignInId = 1001;
inline constexpr int32_t ManyDaysLimitsPackageId = 2001;

enum class LocalSettingKey {
  Voice = 0,
  Sound = 1,
  Music = 2,
  VoiceMute = 3,
  SoundMute = 4,
  MusicMute = 5,
  Vibrate = 6,
  EffectFadeout = 7,
  VirtualJoystick = 8,
  DmgText = 9,
  GraphicsQuality = 10,
  UserPrivacy = 11,
  HotLaunch = 12,
  LastAnnouncementTime = 13,
  UIRefillSkipTime = 14,
  UIBlindOpenTime = 15,
  VerSion = 16,
  HidePass = 17,
  ManyDaysLimitsPackge = 18
};

enum class GraphicsQuality { Middle = 0, High = 1 };

enum class JoinGuildResult { AppliedFor = 1, Joined = 2 };

enum class GuildJob { Leader = 0, Admin = 1, Member = 2 };

enum class GuildApplyType { Free = 0, ApplyFor = 1 };

enum class GuildFlagType { Banner = 1, Icon = 2 };

enum class GuildUpdateType { All = 0, Base = 1, Member = 2, Request = 3, Main = 4 };

}  // namespace Const
