#pragma once
// Numbers, names and colours that the whole game shares. Paths of assets are in paths.h, what table columns
// stand for in enumerations/, the skills that code asks for in skill_ids.h.
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

#include "engine/core/describe.h"
#include "engine/core/math.h"

namespace Const {

inline constexpr int32_t MaxWeaponLevel = 5;
inline constexpr int32_t MaxPassiveWeaponLevel = 5;
inline constexpr int32_t MaxLimitPassiveWeaponLevel = 11;
inline constexpr int32_t MaxSuperWeaponLevel = 1;
inline constexpr int32_t MaxEquipAmount = 6;
inline constexpr int32_t MaxWallSkillLevel = 4;
inline constexpr float WarningTime = 3.0f;  // seconds
// Share of the hit points that a potion restores.
inline constexpr float HpPotion1 = 0.02f;
inline constexpr float HpPotion2 = 0.08f;
inline constexpr float HpPotion3 = 0.12f;

// Items. Some have two names.
inline constexpr int32_t GoldID = 204001;
inline constexpr int32_t DiamondID = 203001;
inline constexpr int32_t ExpID = 202001;
inline constexpr int32_t EnergyID = 201001;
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

inline constexpr int32_t DefaultRoleID = 501001;  // fights when the player has no hero
inline constexpr int32_t RechargeSignInId = 1001;
inline constexpr int32_t ManyDaysLimitsPackageId = 2001;

// Groups, objects and tags of the battlefield.
inline constexpr std::string_view EG_Effect = "Effect", EG_Enemy = "Enemy";
inline constexpr std::string_view LogicRoot = "LogicRoot", AudioListener = "AudioListener",
                                  SurvivorGroup = "SurvivorGroup";
inline constexpr std::string_view BornPointTag = "BornPoint", WorldTag = "World", EnemyTag = "Enemy",
                                  BlockTag = "Block", HeroTag = "Hero", EnemyWeapon = "EnemyWeapon",
                                  HeroWeapon = "HeroWeapon", ItemTag = "Item", StuckTag = "Stuck",
                                  PathTag = "Path";

// The number of a row in the table Const; 0 when there is none. Ids of the protocol work too.
int32_t GetTableConst(int32_t id);  // cut to a whole number
float GetTableFloatConst(int32_t id);
namespace TableDefine {
enum class ConstType;
}
inline int32_t GetTableConst(TableDefine::ConstType id) { return GetTableConst(int32_t(id)); }
inline float GetTableFloatConst(TableDefine::ConstType id) { return GetTableFloatConst(int32_t(id)); }

namespace Common {

// An integer without a value.
inline constexpr int32_t NullInt = std::numeric_limits<int32_t>::min();
inline constexpr int64_t NullLong = std::numeric_limits<int64_t>::min();
inline constexpr float DefaultVolume = 1;

// Colours inside texts: <color=...>.
inline constexpr std::string_view QualityColor_N = "#C9C5BE";
inline constexpr std::string_view QualityColor_R = "#3EC626";
inline constexpr std::string_view QualityColor_SR = "#3799ED";
inline constexpr std::string_view QualityColor_SSR = "#ED46EF";
inline constexpr std::string_view QualityColor_UR = "#FF9000";
inline constexpr std::string_view RoleColor_B = "#EADCCA";
inline constexpr std::string_view RoleColor_A = "#9BDC54";
inline constexpr std::string_view RoleColor_S = "#4C90D5";
inline constexpr std::string_view RoleColor_SS = "#BD5AF6";
inline constexpr std::string_view RoleColor_SSS = "#FFAC11";
inline constexpr std::string_view RedColor = "#FE5E3E";
inline constexpr std::string_view EmphasizeColor = "#FFFF61";
inline constexpr std::string_view GreenColor = "#B3FF69";
inline constexpr std::string_view CloseColor = "#808080";

// Grades: texts and their outlines.
inline constexpr std::string_view Color_B = "#E1EAF1";
inline constexpr std::string_view Color_A = "#9BDC54";
inline constexpr std::string_view Color_S = "#62DCFF";
inline constexpr std::string_view Color_SS = "#FF90EE";
inline constexpr std::string_view Color_SSS = "#FFEF83";
inline constexpr std::string_view OutColor_B = "#1E1F21";
inline constexpr std::string_view OutColor_A = "#10360C";
inline constexpr std::string_view OutColor_S = "#003663";
inline constexpr std::string_view OutColor_SS = "#42095F";
inline constexpr std::string_view OutColor_SSS = "#6D1212";

// Qualities 1 to 5.
inline constexpr engine::Color QualityColor_White{0xc9, 0xc5, 0xbe};
inline constexpr engine::Color QualityColor_Green{0x3e, 0xc6, 0x26};
inline constexpr engine::Color QualityColor_Blue{0x37, 0x99, 0xed};
inline constexpr engine::Color QualityColor_Purple{0xed, 0x46, 0xef};
inline constexpr engine::Color QualityColor_Orange{0xff, 0x90, 0x00};

}  // namespace Common

// Physics layers. A mask has the bit of each of its layers. Weapons name Hero and Enemy by their bits.
namespace Layer {

inline constexpr int UILayer = 5, HeroLayer = 8, EnemyLayer = 9, BlockLayer = 10, WeaponLayer = 11,
                     EnemyWeaponLayer = 12, FenceLayer = 13, ItemLayer = 14, SceneLayer = 15, PoolsLayer = 16,
                     EffectAreaLayer = 17, TriggerWeaponLayer = 18, PickLayer = 19, BossLayer = 20;
struct Named {
  int layer;
  const char* name;
};
inline constexpr Named Names[] = {{UILayer, "UI"},
                                  {HeroLayer, "Hero"},
                                  {EnemyLayer, "Enemy"},
                                  {BlockLayer, "Block"},
                                  {WeaponLayer, "Weapon"},
                                  {EnemyWeaponLayer, "EnemyWeapon"},
                                  {FenceLayer, "Fence"},
                                  {ItemLayer, "Item"},
                                  {SceneLayer, "Scene"},
                                  {PoolsLayer, "Pools"},
                                  {EffectAreaLayer, "EffectArea"},
                                  {TriggerWeaponLayer, "TriggerWeapon"},
                                  {PickLayer, "Pick"},
                                  {BossLayer, "Boss"}};

inline constexpr uint32_t UILayerMask = 1 << UILayer;
inline constexpr uint32_t EnemyLayerMask = 1 << EnemyLayer;
inline constexpr uint32_t HeroLayerMask = 1 << HeroLayer;
inline constexpr uint32_t EnemyWeaponLayerMask = 1 << EnemyWeaponLayer;
inline constexpr uint32_t EnemyAndWeaponLayerMask = EnemyWeaponLayerMask | EnemyLayerMask;
inline constexpr uint32_t FenceLayerMask = 1 << FenceLayer;
inline constexpr uint32_t EnemyBlockLayerMask = FenceLayerMask | 1 << SceneLayer;
inline constexpr uint32_t BlockLayerMask = EnemyBlockLayerMask | 1 << BlockLayer;
inline constexpr uint32_t ItemLayerMask = 1 << ItemLayer;
inline constexpr uint32_t EffectAreaMask = 1 << EffectAreaLayer;

}  // namespace Layer

// Where the loading bar ends, in percent.
namespace ProcedureProgressNums {
inline constexpr int32_t LoadTable = 60, LoadScene = 100;
}

namespace SettingKey {
inline constexpr std::string_view TipsTitle = "提示", Language = "Language";
}

// Settings kept on the device, each under its name here.
ENUM(LocalSettingKey, Voice, Sound, Music, VoiceMute, SoundMute, MusicMute, Vibrate, EffectFadeout,
     VirtualJoystick, DmgText, GraphicsQuality, UserPrivacy, HotLaunch, LastAnnouncementTime,
     UIRefillSkipTime, UIBlindOpenTime, VerSion, HidePass, ManyDaysLimitsPackge);

enum class GraphicsQuality { Middle = 0, High = 1 };

enum class JoinGuildResult { AppliedFor = 1, Joined = 2 };

enum class GuildJob { Leader = 0, Admin = 1, Member = 2 };

enum class GuildApplyType { Free = 0, ApplyFor = 1 };

enum class GuildFlagType { Banner = 1, Icon = 2 };

enum class GuildUpdateType { All = 0, Base = 1, Member = 2, Request = 3, Main = 4 };

// Effects that code creates by name.
namespace ResName {
inline constexpr std::string_view WarningRect = "WarningRect", WarningCircle = "WarningCircle",
                                  WarningSector = "WarningSector",
                                  WarningBigAreaCircle = "WarningBigAreaCircle", ShildEffect = "ShildEffect",
                                  AdrenalineEffect = "Enemy_Impact_无敌特效", BombEffect = "BombEffect";
}

// Variables of behaviour trees.
namespace AIVariables {
inline constexpr std::string_view HitTarget = "HitTarget", EnterBattle = "EnterBattle";
namespace MiniBattle {
inline constexpr std::string_view EventType = "EventType";
}
}  // namespace AIVariables

// The community pages for speakers of a language, named as in LanguageSupport ("Japanese").
struct CommunityLinks {
  std::string_view CountryCode;  // tw, jp, kr or us
  std::string_view DiscordUrl;
  std::string_view FaceBookUrl;  // may be empty
  std::string_view OfficialWebsite;
};
CommunityLinks LinksFor(std::string_view language);
inline constexpr std::string_view SocializeUrl = "https://social.example/wall";
inline constexpr std::string_view RecruitShare = "https://links.example/recruit";
// Where the account is joined to the chat.
std::string RealDiscordUrl(std::string_view user_id, std::string_view language);

}  // namespace Const
