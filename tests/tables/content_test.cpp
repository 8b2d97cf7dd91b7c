// Reads every table of the content folder and lists all that is wrong, with file, line and column:
//   ./check 'Content*'
#include "engine/core/content.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "engine/assets/resources.h"
#include "engine/render/gallery.h"
#include "engine/services/data_table.h"
#include "engine/ui/graphic.h"
#include "framework/enumerations/levels.h"
#include "framework/loading/logic_config.h"
#include "tables/accessory_tables.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/skill_tables.h"
#include "tables/wave_tables.h"
#include "util/table.h"

using namespace engine;

namespace {

// Columns whose texts have parts.
struct Parts {
  // Spelled as Table.Column. CheckIds compares it with its own path letter by letter, so a
  // wildcard such as *.Content never picks up an entry of kParts.
  const char* column;
  // A function and not the type itself: it is called when a cell is checked, not while the static
  // lists of this file are being built.
  const Type& (*type)();
  PartForm form;
};
template <class P>
Parts PartsOf(const char* column, PartForm form = P::kForm) {
  return {column, &TypeOf<P>, form};
}
// A kIds path that names a part, such as Waves.NormalEnemyGroup:Enemy, needs its column here, or
// CheckIds would read the cell as a plain value, list or map. A new column with parts belongs here
// even if it holds no ids, since Run tests for each entry whether its texts read.
const std::vector<Parts> kParts = {
    PartsOf<SpawnEntry>("Waves.NormalEnemyGroup"),
    PartsOf<EliteEntry>("Waves.EliteEnemyGroup"),
    PartsOf<BossEntry>("Waves.BOSSGroup"),
    PartsOf<BossEntry>("Waves.BOSSGroup2"),
    PartsOf<FieldDrop>("Waves.NatureDrops"),
    PartsOf<FieldDrop>("Waves.EventDrops"),
    PartsOf<IntList>("Waves.ParkourDrops", {.brackets = true}),
    PartsOf<DropEntry>("Drop.DropWeight"),
    PartsOf<DropChoice>("Drop.DropIDWeight"),
    PartsOf<TriggerCondition>("Enemy.TriggerSkillValue"),
    PartsOf<TriggerCondition>("ChallengeMonsterEffect.TriggerSkillValue"),
    PartsOf<AttributeChange>("Buff.PowerChange"),
    PartsOf<AttributeChange>("Buff.FixedPowerChange"),
    PartsOf<TalentGain>("Evolved.Strength"),
    PartsOf<BoxNumber>("Level.DiamondBoxNumber"),
    PartsOf<BoxNumber>("Level.CoinBoxNumber"),
    PartsOf<BoxGear>("Level.DiamondBoxGear"),
    PartsOf<BoxGear>("Level.CoinBoxGear"),
    PartsOf<IntList>("Level.LevelSkill", {}),
    PartsOf<ItemCount>("GiftBag.AwardDisplay"),
    PartsOf<ItemCount>("LimitGift.Content", {.by = ','}),
    PartsOf<ItemCount>("Role.Proficiency"),
    PartsOf<ItemCount>("ActivityGacha.CardsPrize"),
    PartsOf<IntList>("GuideListEx.EffList", {.by = '_'}),
    PartsOf<WeightedItem>("LuckyDrawData.ShowDropWeight"),
    PartsOf<WeightedItem>("DragonTreasureData.DropWeight"),
};

// Where the ids of a column lead: to rows of a table, to rows with that value in a column (Table.Column), or
// to anything that a player can own (Goods). *.Column means this column of every table. Of maps the keys
// count, or the values (:value); of texts with parts one part (:Enemy); of lists all, or one place ([1]). 0
// leads nowhere.
const std::pair<const char*, const char*> kIds[] = {
    // rewards and prices
    {"*.Award", "Goods"},
    {"*.Award2", "Goods"},
    {"*.Reward", "Goods"},
    {"*.Rewards", "Goods"},
    {"*.FreePresents", "Goods"},
    {"*.T1Presents", "Goods"},
    {"*.T2Presents", "Goods"},
    {"*.PurchaseCost", "Goods"},
    {"*.UnlockItem", "Goods"},
    {"*.CostItem", "Goods"},
    {"*.DrawCost", "Goods"},
    {"*.ItemId", "Goods"},
    {"*.Item", "Goods"},
    {"*.JoinReward", "Goods"},
    {"*.VictoryReward", "Goods"},
    {"*.Content2", "Goods"},
    {"*.Day2Content", "Goods"},
    {"*.Day3Content", "Goods"},
    {"Award.Content", "Goods"},
    {"AwardBB.Content", "Goods"},
    {"RewardSet.Content", "Goods"},
    {"ActivityReward.Content", "Goods"},
    {"Shop.Content", "Goods|Drop"},  // of boxes and draws: what they yield
    {"LimitGift.Content:Item", "Goods"},
    {"GiftBag.AwardDisplay:Item", "Goods"},
    {"Month.PurchaseReward", "Goods"},
    {"Month.DailyReward", "Goods"},
    {"Patrol.QuickOfflineReward", "Goods"},
    {"IdleAward.Display1", "Goods"},
    {"IdleAward.Display2", "Goods"},
    {"IdleAward.Display3", "Goods"},
    {"LevelType.Price", "Goods"},
    {"LevelSpecialTime.Type", "LevelType"},
    {"BoxPrivilege.ExtraItem", "Goods"},
    {"BoxPrivilege.HighExtraItem", "Goods"},
    {"Energy.ItemNum", "Goods"},
    {"ActivityVote.VoteItem", "Goods"},
    {"ActivityVote.VotePrize", "Goods"},
    {"ActivityVote.WinningPrize", "Goods"},
    {"ActivityGoods.CoinId", "Goods"},
    {"ActivityShop.ShowCost", "Goods"},
    {"ActivityGacha.Cost", "Goods"},
    {"ActivityGacha.CardsPrize:Item", "Goods"},
    {"ActivityGacha.Content", "Drop"},
    {"GachaRank.RankAward", "Goods"},
    {"GachaTrail.FirstReward", "Goods"},
    {"LuckyDrawData.ShowDropWeight:Item", "Goods"},
    {"DragonTreasureData.DropWeight:Item", "Goods"},
    {"DragonTreasureData.BigRewardID", "Goods"},
    {"WheelDraw.LowPoolItem", "Goods"},
    {"WheelDraw.Display", "Goods"},
    {"WheelDraw.LowPool", "WheelDrawPool.Group"},
    {"WheelDraw.HighPool", "WheelDrawPool.Group"},
    // battles
    {"Level.EnemyWaves", "Waves"},
    {"Level.InitialBox", "Goods"},
    {"Level.InitialBox1", "Goods"},
    {"Level.InitialExp[0]", "Goods"},
    {"Level.DiamondBoxGear:Item", "Goods"},
    {"Level.CoinBoxGear:Item", "Goods"},
    {"Level.ChallengeRewardBox1", "Goods"},
    {"Level.ChallengeRewardBox2", "Goods"},
    {"Level.ChallengeRewardBox3", "Goods"},
    {"Level.RewardReview", "Goods"},
    {"Level.DisableDropItem", "Goods"},
    {"Level.Term", "LeveBuff"},
    {"Level.RandomEnemys", "Enemy"},
    {"Level.LevelBgm", "Audio"},
    {"Level.DisableEvent", "LevelEvent"},
    {"Level.PassTimeReward:value", "LevelEffect"},
    {"Level.UnlockWeapon", "Weapon"},
    {"Level.RoundReward:value", "Drop"},
    {"Level.RecommendHero", "Role"},
    {"LevelSpecialTime.Term", "LeveBuff"},
    {"LevelSpecialTime.LevelID", "Level"},
    {"LevelSpecialTime.EnemyBuffs", "ChallengeMonsterEffect"},
    {"LevelEvent.WeaponID", "Weapon"},
    {"ChallengeData.LevelGroups", "Level"},
    {"ChallengeMonsterEffect.TriggerSkill", "Weapon"},
    {"Waves.NormalEnemyGroup:Enemy", "Enemy"},
    {"Waves.EliteEnemyGroup:Enemy", "Enemy"},
    {"Waves.BOSSGroup:Enemy", "Enemy"},
    {"Waves.BOSSGroup2:Enemy", "Enemy"},
    {"Waves.NatureDrops:Id", "Drop"},
    {"Waves.EventDrops:Id", "LevelEvent"},
    {"Waves.ParkourDrops", "ParkourDrops"},
    {"Waves.NormalEnemyDrops", "Drop"},
    {"Waves.EliteEnemyDrops", "Drop"},
    {"Waves.BOSSDrops", "Drop"},
    {"Waves.SkillAid", "Skill"},
    {"Enemy.GuideListId", "GuideList"},
    {"Enemy.ComboSkill", "Weapon"},
    {"Enemy.Skill", "Weapon"},
    {"Enemy.TriggerSkill", "Weapon"},
    {"Enemy.ChangingTime[1]", "Enemy"},
    {"Enemy.Drop", "Drop"},
    {"Enemy.BuffImmune", "Buff"},
    {"Enemy.Sound:value", "Audio"},
    {"Drop.DropWeight:Item", "Goods"},
    {"Drop.DropIDWeight:Drop", "Drop"},
    {"Drop.DropWeight1", "Goods"},
    {"Weapon.Target", "Target"},
    {"Weapon.Compose", "Weapon"},
    {"Weapon.CompositeResults", "Weapon"},
    {"Weapon.MergeWeapon", "Weapon"},
    {"Weapon.Summon", "SkillSummon"},
    {"Weapon.EquipmentEff:value", "EquipmentEff"},
    {"Weapon.HitSound", "Audio"},
    {"Weapon.SkillBeginSound", "Audio"},
    {"Weapon.Role", "Role"},
    {"SkillSummon.Weapon", "Weapon"},
    {"Skill.roleid", "Role"},
    {"Skill.PreSkillId", "Skill"},
    {"Skill.PreAttribute", "Attribute"},
    {"Skill.ReplaceId", "Skill"},
    {"Skill.MutexSkillId", "Skill"},
    {"Skill.UnlockSkill", "Skill"},
    {"SkillValue.SkillBeginSound", "Audio"},
    // heroes, walls and what they wear
    {"Role.SkillStar", "Weapon"},
    {"Role.SkillStar", "Skill"},             // the card that brings the hero
    {"Role.SkillStar", "GuideList.MainId"},  // his weapon in the handbook
    {"Role.PassiveStar", "Weapon"},
    {"Role.StudyId:value", "SkillValue"},
    {"Role.Proficiency:Item", "Goods"},
    {"Role.LvCost", "Goods"},
    {"Role.RoleLvGroup", "RoleLv.RankGroup"},
    {"Role.Skin", "RoleSkin"},
    {"Role.PassiveEffect", "SkillValue"},
    {"RoleLv.SkillValue", "SkillValue"},
    {"RoleSkin.WeaponId", "Weapon"},
    {"RoleSkin.SkinAttribute", "EquipmentEff"},
    {"RoleSkin.Role", "Role"},
    {"RoleCultivate.Roleid", "Role"},
    {"Wall.UnlockItemCost", "Goods"},
    {"Wall.SkillId", "WallSkill"},
    {"WallLevel.Costs", "Goods"},
    {"WallLevel.WallSkill", "WallSkill"},
    {"WallSkill.WeaponId", "Weapon"},
    {"WallSkill.SkillUpgrade:value", "SkillValue"},
    {"WallSkill.UpgradeItem", "Goods"},
    {"CityLord.CityLordSkill:value", "CityLordLv"},
    {"CityLord.Skill", "SkillValue"},
    {"CityLordLv.CityLordSkill", "SkillValue"},
    {"Evolved.EVOPoint", "Goods"},
    {"Evolved.Strength:Id", "KeyEvolved"},
    {"Evolved.KeyEVO", "KeyEvolved"},
    {"Evolved.KeyEVOPoint[0]", "Goods"},
    {"Evolved.KeyEVOCondition", "Evolved"},
    {"KeyEvolved.SkillValue", "SkillValue"},
    {"Equipment.DamageGet", "Goods"},
    {"Equipment.DamageReturn", "Goods"},
    {"Equipment.UpQualityLevelItem", "Goods"},
    {"Equipment.UpQualityLevel", "Equipment"},
    {"Equipment.WeaponID", "Weapon"},
    {"Equipment.CompositeResults", "Equipment"},
    {"Equipment.FastMergeResults", "Equipment"},
    {"Equipment.EquipmentEff", "EquipmentEff"},
    {"EquipmentEff.BuffList", "Buff"},
    {"EquipmentEff.WeaponList", "Weapon"},
    {"EquipPart.Drawing", "Goods"},
    {"EquipQualitySets.SkillValueId", "SkillValue"},
    {"EquipComposite.SameEquip[0]", "Goods"},
    {"EquipComposite.CompositeMaterial:value", "Goods"},
    {"Accessory.WeaponID", "Weapon"},
    {"Accessory.CompositeResults", "Accessory"},
    {"Accessory.EquipmentEff", "EquipmentEff"},
    {"Chip.CompositeResults", "Chip"},
    {"Chip.EquipmentEff", "EquipmentEff"},
    {"Pet.GuiseId", "PetGuise"},
    {"Pet.WeaponID", "Weapon"},
    {"Pet.ActiveSkill", "Weapon"},
    {"Pet.PetEffect", "PetEffect"},
    {"Pet.QualityEffect:value", "PetEffect"},
    {"Pet.CompositeResults", "Pet"},
    {"Pet.FastMergeResult", "Pet"},
    {"PetEffect.WeaponID", "Weapon"},
    {"PetEffect.BuffList", "Buff"},
    {"WarMachine.SkillGroup", "WarMachineSkillLv.Group"},
    {"WarMachine.Weapon", "Weapon"},
    {"WarMachineLv.Group", "WarMachine.Group"},
    {"WarMachineSkillLv.SkillValueId", "SkillValue"},
    {"WarChip.SetEffect_1", "SkillValue"},
    {"WarChip.SetEffect_2", "SkillValue"},
    // items, shops, activities
    {"Item.DropId", "Drop"},
    {"Item.GetWay", "GetWayConfig"},
    {"Item.ItemPointing", "Goods"},
    {"Item.RoleId", "Role"},
    {"Item.RoleSkin", "RoleSkin"},
    {"Item.GemType", "GemType"},
    {"Item.SkillId", "SkillValue"},
    {"Item.Role", "Role"},
    {"GemType.SynthesisNum", "GemType"},
    {"GemType.ResetNum", "Goods"},
    {"*.T1ShopId", "Shop"},
    {"*.T2ShopId", "Shop"},
    {"Bank.ShopID", "Shop"},
    {"LimitGift.ShopID", "Shop"},
    {"IdlePlacement.ShopID", "Shop"},
    {"SeasonSchedule.ShopID", "Shop"},
    {"SeveralDaysReward.ShopID", "Shop"},
    {"GachaSchedule.ShopId", "Shop"},
    {"RandomGacha.GachaID", "GachaSchedule"},
    {"GiftBag.Price", "Shop"},
    {"Award.BTestShopId", "Shop"},
    {"AwardBB.BTestShopId", "Shop"},
    {"LimitGift.ShowSkill", "Role"},
    {"Month.FrontID", "Month"},
    {"AdCumulative.Privilege", "KeyEvolved"},
    {"IdlePlacement.AwardId", "IdleAward.Group"},
    {"GachaSchedule.TimesRewardID", "GachaTimesReward.Group"},
    {"GachaTrail.LevelID", "Level"},
    {"GachaTrail.PresetRole", "Role"},
    {"GuildBossData.LevelID", "Level"},
    {"GuildBossData.BossID", "Enemy"},
    {"GuildBossData.EnemyBuffPool", "GuildBossEffect"},
    {"AssociationLv.DropId", "Drop"},
    {"Neighbour.GuildId", "NeighbourGuild"},
    {"Neighbour.HeadId", "HeadIcon"},
    {"Newcomer.HeadId", "HeadIcon"},
    {"Neighbour.RoleId", "Role"},
    {"Neighbour.Gear", "Equipment"},
    {"Neighbour.Relics", "Accessory"},
    {"Neighbour.Gems", "Item"},
    {"ExploreCapsule.SkillValueID", "SkillValue"},
    {"SeveralDaysReward.Group", "ActivitySignIn.Group"},
    {"Task.Next", "Task"},
    {"Guide.Prev", "Guide"},
    {"Guide.Next", "Guide"},
    {"GuideList.DynamicParameter", "Weapon"},
    {"GuideListEx.Next", "GuideListEx"},
    {"GuideListEx.EffList", "GuideListEff"},
    {"GuideListEx.SkillValueId", "SkillValue"},
    {"GetWayConfig.functionID", "FunctionCfg"},
};

// Columns that hold keys of texts.
const char* const kTexts[] = {
    "*.Name",
    "*.name",
    "*.Desc",
    "*.GiftName",
    "*.GroupName",
    "*.Language",
    "*.Effect",
    "*.EffectDesc",
    "*.Story",
    "*.Tips",
    "*.TipsDesc",
    "*.PassiveDesc",
    "*.WeaponDesc",
    "*.ReqTypeDesc",
    "*.ShowPrivilege",
    "*.Slogan",
    "*.Title_1",
    "*.Title_2",
    "*.Desc_1",
    "*.RechargeNum",
    "*.Tittle",
    "*.GaranteeDesc",
    "*.DifficultyDesc",
    "Award.Discount",
    "AwardBB.Discount",
    "Role.GetWay",
    "RoleSkin.GetWay",
    "Role.StudyIdDesc",
    "CityLord.Line",
    "NeighbourGuild.Motto",
    "NeighbourGuild.Board",
};
// Those that look like it and hold something else, or what nobody reads.
const std::set<std::string> kNoTexts = {"Const.Desc",        "Buff.Name",         "LevelSpecialTime.Name",
                                        "UIImg.Name",        "HeadIcon.Name",     "LevelEvent.Name",
                                        "ServerConfig.Name", "ParkourDrops.Name", "AdvertiseLimit.Name"};

// Columns that name templates, and the folder where these lie.
const std::pair<const char*, const char*> kTemplates[] = {
    {"Award.Animation", "UISpine"},
    {"AwardBB.Animation", "UISpine"},
    {"Buff.EffectRes", "Buff"},
    {"CityLord.Portrait", "UISpine"},
    {"Enemy.Model", "Entity/Enemy"},
    {"EquipmentEff.EffectRes", "WeaponEffect"},
    {"Guide.GuidePrefab", "Guide"},
    {"GuildBossData.Spine", "UISpine"},
    {"Level.Res", "ArtScenes"},
    {"LevelEvent.Prefab", "LevelEvent"},
    {"Pet.Model", "UISpine"},
    {"PetEffect.EffectRes", "Effect"},
    {"Role.Portrait", "UISpine"},
    {"RoleSkin.Portrait", "UISpine"},
    {"SkillSummon.Model", "Summon"},
    {"Waves.BattleWalls", "Fence"},
    {"Weapon.WeaponObj", "Weapon"},
    {"Weapon.WeaponResOther", "WeaponEffect"},
    {"Weapon.EnemyWeaponData", "EnemyWeaponData"},
};

// No code reads these; every other table has rows.
constexpr std::string_view kUnread[] = {"AdvertiseLimit", "ColorDamage", "GuildLevel", "GuildLevelDamage",
                                        "Knife",          "PetStarAttr", "TrialShop"};

// Factors and steps that stop the game, or a whole table, when they are 0.
const char* const kAboveZero[] = {
    "Level.Atk", "Level.Hp",   "Waves.AtkGrow", "Waves.HpGrow",     "Waves.SpeedGrow",   "Waves.EnemyMax",
    "Enemy.Hp",  "Enemy.Size", "Drop.Count",    "Role.Coefficient", "FightLevelExp.Exp", "PlayerLevel.Exp"};

// Lists that belong together place by place.
const std::pair<const char*, const char*> kEquallyLong[] = {{"Level.WavesTime", "Level.EnemyWaves"},
                                                            {"WallLevel.Costs", "WallLevel.CostsNum"}};

// Collects what is wrong instead of stopping at the first fault. Run drives it: Read fills the
// tables, Each walks the cells of a column, EachText and Part take a cell to pieces, and Leads
// says whether an id has a row. Mistakes in the content go into faults; a list above that names no
// table or column throws, because then the check itself would test nothing. CheckIds leaves behind
// which ids it met, and CheckSounds builds on that, so the order of the steps matters.
class Checker {
 public:
  std::vector<std::string> faults;

  void Run() {
    // All tables have to be loaded before the first check, since ids lead from one table to others
    // that may come later.
    for (auto& table : GameTables()) Read(table);
    for (auto& parts : kParts)
      Each(parts.column, [&](const Place& p) {
        EachText(p, [&](const std::string& text) {
          if (!Part(parts, text)) Fault(p, "'" + text + "' does not read");
        });
      });
    // Must come before CheckSounds, which takes the sounds named by columns from led_to_.
    for (auto [column, target] : kIds) CheckIds(column, target);
    CheckSounds();
    CheckTexts();
    CheckPictures();
    for (auto [column, folder] : kTemplates) CheckTemplates(column, folder);
    // An empty table would pass every check on its cells, as there are none, so emptiness is a
    // fault of its own.
    for (auto& table : GameTables())
      if (table.rows().size() == 0 && std::ranges::count(kUnread, table.name) == 0)
        faults.push_back(File(table.name) + ": needs a row");
    for (auto* column : kAboveZero)
      Each(column, [&](const Place& p) {
        if (Number(p) <= 0) Fault(p, "must be above 0");
      });
    for (auto [one, other] : kEquallyLong)
      Each(one, [&](const Place& p) {
        // Only the part after the dot counts, as in EnemyWaves from Level.EnemyWaves, and it is
        // looked up in the table of the first column. Both columns of a pair must therefore belong
        // to one table.
        const Field& second = Column(*p.table, std::string(other).substr(std::string(other).find('.') + 1));
        if (p.field->type().count(p.value) != second.type().count(second.In(p.row)))
          Fault(p, "is not as long as " + std::string(second.name));
      });
    CheckLevelBonuses();
    // A hero has his head picture when some HeadIcon row has his Id as its Parameter; the Id of
    // that row does not matter.
    for (const DRRole& hero : Utils::Table::LoadAll<DRRole>())
      if (Utils::Table::Group(&DRHeadIcon::Parameter, hero.Id).empty())
        faults.push_back(File("HeadIcon") + ": needs a row for hero " + std::to_string(hero.Id));
    // The first number of a random reward is what it finds. If SingleFixedReward has it too, the
    // row is at fault; an empty reward is passed over before find[0] would read past its end.
    for (const DRPatrol& patrol : Utils::Table::LoadAll<DRPatrol>())
      for (const IntList& find : {patrol.SingleRandomReward1, patrol.SingleRandomReward2})
        if (!find.empty() && patrol.SingleFixedReward.Has(find[0]))
          faults.push_back(File("Patrol") + ": row " + std::to_string(patrol.Id) + " finds a fixed reward");
    for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>()) {
      const std::string name = "card " + std::to_string(card.Id);
      if (!card.PreSkillId.empty() && !Utils::Table::Load<DRSkillValue>(card.Id))
        faults.push_back(File("SkillValue") + ": needs a row for " + name);
      // A card may not open before its prerequisites: with a prerequisite at UnlockLevel 5 a card
      // at 3 is at fault, one at 5 is not.
      for (const int32_t id : card.PreSkillId)
        if (Utils::Table::Load<DRSkill>(id)->UnlockLevel > card.UnlockLevel)
          faults.push_back(File("Skill") + ": " + name + " needs the hero level of its prerequisites");
    }
  }

 private:
  // One cell, as Each hands it to the checks. The pointers lead into the loaded tables and own
  // nothing, so a Place is good only until its table is loaded again.
  struct Place {
    const GameTable* table;
    size_t index;
    const void* row;
    const Field* field;
    const void* value;
  };

  static std::string File(std::string_view table) {
    return "content/Index/Tables/" + std::string(table) + ".txt";
  }
  // Yields for instance content/Index/Tables/Level.txt:12: Hp must be above 0, so the text in what
  // must go on from the name of the column.
  void Fault(const Place& p, const std::string& what) {
    faults.push_back(File(p.table->name) + ":" + std::to_string(p.table->rows().LineOf(p.index)) + ": " +
                     std::string(p.field->name) + " " + what);
  }

  // Fills one table from its file. A missing file ends the work on this table alone, and Run goes
  // on with the next.
  void Read(const GameTable& table) {
    auto text = ReadFile(ContentPath("Index/Tables/" + table.name + ".txt"));
    if (!text) return faults.push_back(File(table.name) + ": is missing");
    std::vector<TableProblem> notes;
    table.rows().Load(*text, &notes);
    for (auto& n : notes)
      faults.push_back(File(table.name) + ":" + std::to_string(n.line) + ": " +
                       (n.column.empty() ? "" : n.column + " ") + n.what);
    // The expected line is built from the columns of the row class, so a column added or moved in
    // the code asks for the same change in the file.
    std::string header = "\tId";
    for (auto& field : table.rows().row_class().columns()) header += "\t" + std::string(field.name);
    bool named = false;
    // Any line that starts with # may be the header, and what stands between # and the first tab
    // is ignored. For a line without a tab find gives npos, which min turns into the size of the
    // line; substr then returns an empty text instead of throwing.
    for (std::string_view line : Split(*text, '\n'))
      named |=
          line.starts_with('#') && Trim(line.substr(std::min(line.find('\t'), line.size()))) == Trim(header);
    if (!named) faults.push_back(File(table.name) + ": needs a line that names the columns: #" + header);
  }

  // Finds a table by the name used in the lists above. Throws rather than adding a fault, because
  // an unknown name is a slip in this test and not in the content. Column follows the same rule.
  static const GameTable& Table(std::string_view name) {
    for (auto& table : GameTables())
      if (table.name == name) return table;
    throw std::runtime_error("no table " + std::string(name));
  }
  static const Field& Column(const GameTable& table, std::string_view name) {
    for (auto& field : table.rows().row_class().columns())
      if (field.name == name) return field;
    throw std::runtime_error("no column " + std::string(name) + " in " + table.name);
  }

  // Every cell of a column, given as Table.Column or *.Column.
  template <class F>
  void Each(std::string_view path, F f) {
    // Splits at the first dot: Level.Hp gives the table Level and the column Hp. With *.Award the
    // first character lets every table in, and the column name alone decides.
    size_t dot = path.find('.');
    std::string_view name = path.substr(dot + 1);
    bool found = false;
    for (auto& table : GameTables()) {
      if (path[0] != '*' && table.name != path.substr(0, dot)) continue;
      for (auto& field : table.rows().row_class().columns()) {
        if (field.name != name) continue;
        // Set for the column, not for a cell: a table without rows still counts, but a path that
        // matches no column at all throws below. An entry whose column has gone from the tables
        // thus cannot drop out of the checks unnoticed.
        found = true;
        for (size_t i = 0; i < table.rows().size(); ++i) {
          const void* row = table.rows().At(i);
          f(Place{&table, i, row, &field, field.In(row)});
        }
      }
    }
    if (!found) throw std::runtime_error("no column " + std::string(path));
  }

  static double Number(const Place& p) {
    const Type& type = p.field->type();
    return type.kind == Type::kReal ? GetReal(type, p.value) : double(GetInt(type, p.value));
  }

  // Calls f for each text in a cell. A text cell is cut at semicolons, so 'a;b' gives two calls,
  // and an empty one gives none; a list gives one call for each element, uncut. Other kinds must
  // not come here, because elements are cast to std::string without a check.
  template <class F>
  static void EachText(const Place& p, F f) {
    const Type& type = p.field->type();
    auto* value = const_cast<void*>(p.value);
    if (type.kind == Type::kText) {
      if (auto& text = *static_cast<std::string*>(value); !text.empty())
        for (auto piece : Split(text, ';')) f(std::string(piece));
      return;
    }
    for (size_t i = 0; i < type.count(value); ++i) f(*static_cast<std::string*>(type.at(value, i)));
  }
  // The parts of a text, by name; of a list all have the name "".
  using Values = std::multimap<std::string, int64_t>;
  // Returns no value when the text does not read: Run makes that a fault, while CheckIds passes
  // over it so that it is not reported twice.
  static std::optional<Values> Part(const Parts& parts, const std::string& text) {
    const Type& type = parts.type();
    Values values;
    if (type.kind == Type::kList) {
      IntList list;
      if (!ReadPart(type, &list, text, parts.form)) return {};
      for (int32_t id : list) values.emplace("", id);
      return values;
    }
    // The type of the part is known only at run time, so it is read into raw memory. Zeroed bytes
    // can stand for a record as long as its fields are plain numbers and it fits into 256 bytes; a
    // part with a std::string would need real construction, a larger one more room. The deleter is
    // given because shared_ptr<void> cannot delete by itself.
    auto record = std::shared_ptr<void>(::operator new(256), [](void* p) { ::operator delete(p); });
    std::memset(record.get(), 0, 256);  // parts are plain numbers
    if (!ReadPart(type, record.get(), text, parts.form)) return {};
    // Only whole numbers can be ids, so other fields are left out of the result.
    for (auto& field : type.fields())
      if (field.type().kind == Type::kInt)
        values.emplace(field.name, GetInt(field.type(), field.In(record.get())));
    return values;
  }

  // Takes path by value, as it cuts the suffixes off. Level.PassTimeReward:value becomes
  // Level.PassTimeReward with the part 'value'; Enemy.ChangingTime[1] becomes Enemy.ChangingTime
  // with place 1. What remains is a path for Each.
  void CheckIds(std::string path, const std::string& target) {
    std::string part;
    size_t place = SIZE_MAX;
    if (size_t colon = path.find(':'); colon != path.npos) {
      part = path.substr(colon + 1);
      path.resize(colon);
    }
    // Reads a single digit, so places 0 to 9 can be named.
    if (size_t open = path.find('['); open != path.npos)
      place = size_t(path[open + 1] - '0'), path.resize(open);
    const Parts* parts = nullptr;
    for (auto& p : kParts)
      if (path == p.column) parts = &p;

    Each(path, [&](const Place& p) {
      // Ids of 0 or less lead nowhere and pass. Each id is noted in led_to_, even one that has
      // just been reported.
      auto check = [&](int64_t id) {
        if (id > 0 && !Leads(id, target)) Fault(p, std::to_string(id) + " is no row of " + target);
        led_to_[target].insert(id);
      };
      const Type& type = p.field->type();
      auto* value = const_cast<void*>(p.value);
      if (parts) {
        EachText(p, [&](const std::string& text) {
          // Without a suffix part is empty, which is the very name that Part gives to the numbers
          // of a list, so Waves.ParkourDrops needs none.
          auto values = Part(*parts, text);
          if (values)
            for (auto [from, to] = values->equal_range(part); from != to; ++from) check(from->second);
        });
      } else if (type.kind == Type::kMap) {
        // Keys are checked unless the path ends in :value; the other suffixes only apply to texts
        // with parts.
        for (size_t i = 0; i < type.count(value); ++i)
          check(part == "value" ? GetInt(type.element(), type.at(value, i))
                                : GetInt(type.key(), type.key_at(value, i)));
      } else if (type.kind == Type::kList) {
        // With a place given, the other entries are passed over: of Enemy.ChangingTime[1] only the
        // second number is an id. Elements written as text go through ParseOr0, where one that is
        // no number counts as 0 and so passes.
        for (size_t i = 0; i < type.count(value); ++i)
          if (place == SIZE_MAX || place == i)
            check(type.element().kind == Type::kText ? ParseOr0(*static_cast<std::string*>(type.at(value, i)))
                                                     : GetInt(type.element(), type.at(value, i)));
      } else {
        check(GetInt(type, value));
      }
    });
  }

  // Columns name sounds by id, and code by AudioIDType or by key.
  void CheckSounds() {
    // Checks both directions: a sound named by the enum needs a row, and a row needs someone who
    // plays it. Only .cpp files are gathered, so that the enum's own header does not count as use.
    std::string code;
    for (const auto& file : std::filesystem::recursive_directory_iterator(ContentPath("../src")))
      if (file.path().extension() == ".cpp") code += ReadFile(file.path()).value();
    std::string ids = ReadFile(ContentPath("../src/framework/enumerations/sounds.h")).value();
    // Cuts the header down to the body of AudioIDType, from its declaration to the first closing
    // brace, so that numbers of other enums do not match.
    ids.erase(0, ids.find("enum class AudioIDType"));
    ids.resize(ids.find('}'));
    auto& played = led_to_["Audio"];
    // Matches entries such as Click = 12, with the name in group 1 and the number in group 2.
    // Entries without a written number do not match.
    const std::regex id(R"((\w+) = (\d+))");
    for (std::sregex_iterator i(ids.begin(), ids.end(), id), end; i != end; ++i) {
      const int32_t row = ParseOr0((*i)[2].str());
      if (!Leads(row, "Audio")) faults.push_back(File("Audio") + ": needs a row " + i->str());
      if (code.find("AudioIDType::" + (*i)[1].str()) != code.npos) played.insert(row);
    }
    for (const DRAudio& row : Utils::Table::LoadAll<DRAudio>())
      if (!played.contains(row.Id) && code.find('"' + row.Key + '"') == code.npos)
        faults.push_back(File("Audio") + ": nothing plays " + row.Key);
  }

  // A level bonus has the id of the weapon that it strengthens, and two more digits.
  void CheckLevelBonuses() {
    // For a bonus of 120305, the division 120305 / 100 = 1203 drops the last two digits, and 1203
    // must be in SkillStar of the hero.
    for (const DRRole& hero : Utils::Table::LoadAll<DRRole>())
      for (const DRRoleLv* level : Utils::Table::Group(&DRRoleLv::RankGroup, hero.RoleLvGroup))
        for (const int32_t bonus : level->SkillValue)
          if (!hero.SkillStar.Has(bonus / 100)) {
            faults.push_back(File("Role") + ": the levels of RoleLvGroup " +
                             std::to_string(hero.RoleLvGroup) + " do not strengthen the weapon of hero " +
                             std::to_string(hero.Id));
            // Ends at the first mismatch: a wrong RoleLvGroup can fail for bonus after bonus, each
            // time with the same message.
            return;
          }
  }

  // In English: the dictionaries of all languages have the same keys.
  void CheckTexts() {
    // Starts with the empty key, so that a cell without a text passes. The transparent std::less<>
    // allows a search by string_view without building a string.
    std::set<std::string, std::less<>> known = {""};
    const auto dictionary = ReadFile(ContentPath("Index/Localization/English/Dictionaries/Default.txt"));
    for (auto line : Split(dictionary.value(), '\n'))
      if (auto cells = Split(line, '*'); cells.size() > 2) known.emplace(cells[1]);
    for (auto* column : kTexts)
      Each(column, [&](const Place& p) {
        // These write "1,,key".
        const bool formats = p.table->name == "SkillValue" || p.table->name.starts_with("Explore");
        // Asked for each table in turn, since *.Name reaches all tables with such a column and
        // kNoTexts takes out single ones like Buff.Name.
        if (kNoTexts.contains(p.table->name + "." + std::string(p.field->name))) return;
        EachText(p, [&](std::string_view key) {
          // In '1,,key' the last comma is at 2, so 3 characters go and 'key' is left. Without a
          // comma rfind gives npos, and npos + 1 wraps to 0, which removes nothing.
          if (formats) key.remove_prefix(key.rfind(',') + 1);
          if (!known.contains(key)) Fault(p, "'" + std::string(key) + "' has no text");
        });
      });
  }

  // Names are given without their folder, so 'Wolf' in Enemy.Model asks for Entity/Enemy/Wolf.
  // Empty names ask for nothing.
  void CheckTemplates(const char* column, const std::string& folder) {
    Each(column, [&](const Place& p) {
      EachText(p, [&](const std::string& name) {
        if (!name.empty() && !App::State<Resources>().Has(folder + "/" + name))
          Fault(p, "'" + name + "' has no template in " + folder + "/");
      });
    });
  }

  void CheckPictures() {
    LogicConfigComponent config;
    config.ParseTableResource(ReadFile(ContentPath("Index/Config/ConfigTableResource.json")).value());
    auto& store = App::State<Resources>();
    // The outer keys are names of row classes, so two letters are cut off: DRItem leads to the
    // table Item.
    for (auto& [type, folders] : config.TableResource)
      for (auto& [column, folder] : folders)
        Each(type.substr(2) + "." + column, [&](const Place& p) {
          EachText(p, [&](const std::string& name) {
            const std::string path = folder + "/" + name;
            // A name may lead to a template in place of a picture. If that has an Image, the
            // sprite of the Image is looked for; otherwise the name itself.
            auto* borrows = store.Has(path) ? store.Get(path).root->Find<Image>() : nullptr;
            const std::string picture = borrows ? borrows->sprite.name : name;
            if (App::State<Gallery>().Find(picture).kind == Gallery::Entry::kMissing)
              Fault(p, "'" + path + "' has no picture");
          });
        });
  }

  bool Leads(int64_t id, const std::string& target) {
    // The first alternative is split off and the rest asked again, so Goods|Drop is settled by
    // Goods if the id is there, else by Drop.
    if (size_t bar = target.find('|'); bar != target.npos)
      return Leads(id, target.substr(0, bar)) || Leads(id, target.substr(bar + 1));
    if (target == "Goods") {
      // Goods have no table of their own; the size of the id tells which table to ask. The ranges
      // must run from high to low, as the first whose start is not above the id decides: 450123
      // goes to Accessory, and 150000, below every start, is no goods.
      static constexpr struct {
        int64_t from;
        const char* table;
      } kRanges[] = {{1000000, "WarChip"}, {800000, "Pet"},       {700000, "RoleSkin"},  {600000, "Chip"},
                     {500000, "Role"},     {400000, "Accessory"}, {300000, "Equipment"}, {200000, "Item"}};
      for (auto& range : kRanges)
        if (id >= range.from) return Table(range.table).rows().Find(int32_t(id));
      return false;
    }
    size_t dot = target.find('.');
    if (dot == target.npos) return Table(target).rows().Find(int32_t(id));
    auto& known = groups_[target];
    if (known.empty()) {
      // Keeps the set from being empty when the column has no rows, or it would be gathered again
      // at each question.
      known.insert(0);
      Each(target, [&](const Place& p) { known.insert(GetInt(p.field->type(), p.value)); });
    }
    return known.contains(id);
  }

  // Both are keyed by target. groups_ keeps the values that exist in a target column, so that it
  // is read once for many ids; led_to_ holds the ids that other columns point with.
  std::map<std::string, std::set<int64_t>> groups_, led_to_;
};

}  // namespace

TEST(Content, AllTablesReadAndEveryIdLeadsSomewhere) {
  // The App has to live before and throughout the checks, since templates and pictures are looked
  // up in its state.
  App app;
  Checker checker;
  checker.Run();
  std::string all;
  for (auto& fault : checker.faults) all += fault + "\n";
  EXPECT_EQ(checker.faults.size(), 0u) << all;
}

TEST(Content, TheLastLevelPromisesNothingForTheNext) {
  const App app;
  LoadAllTables();
  const DRLevel* last =
      Utils::Table::Group(&DRLevel::Type, int32_t(Const::TableDefine::Level::LevelType::Normal)).back();
  // The number of victories does not matter here; each value is the Id of a LevelEffect row. An
  // effect of type WeakerEnemies would be a promise for a level that does not come.
  for (const auto& [victories, effect] : last->PassTimeReward)
    EXPECT_NE(Utils::Table::Load<DRLevelEffect>(effect)->Type,
              int32_t(Const::TableDefine::Level::EffectType::WeakerEnemies));
}
