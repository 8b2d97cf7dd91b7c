#pragma once
// The card page of the guild fight, the gold mine, the tower and the ruins. It runs a series of turns; each
// offers four cards, of which the player takes two. Its other face shows the level's enemies and the effects
// that strengthen them, and it also fills the HUD's strip of those effects. The panel that hosts it holds the
// pause.
#include "battle/battle.h"
#include "ui/screens/battle/cards/enemy_buff_item.h"
#include "ui/screens/battle/cards/weapon_select_item.h"

class GetWeaponSelect;

// How far the player has come in a series. The cards on offer are in ChooseSkillMgr.
class PickSeries : public LastingFeature<PickSeries> {
 public:
  int32_t turn = 0;  // from 0
  int32_t refreshes = 0;
  LASTS(turn, refreshes)
};

class GoldLevelSelect : public GameComponent {
 public:
  void InitData(GetWeaponSelect& page);                 // begins a series of turns
  void ShowGoldLevelSelectPage(GetWeaponSelect& page);  // only shows the enemies and their effects
  void ContinueFightRefrshBuff(GetWeaponSelect& page);  // fills in the effects without opening
  void RefreshTowerFury();                              // restarts the countdown on a floor without turns

  void OnClickRefesh();
  void OnClickYes();
  void OnClickBuffYes();

  std::vector<Ref<WeaponSelectItem>> selectList;
  std::vector<Ref<Object>> CountSelectedNodes;  // marks the current turn; its parent is the turn's slot
  std::vector<Ref<Label>> CountTexts;           // the number in each slot
  std::vector<Ref<Object>> ArrowNodes;          // lit once its turn has begun; its parent is the unlit arrow
  Ref<Label> RefreshCountText, SkillChooseCountText;
  Prefab monsterTemplage, EnemyBuffTemp;
  Ref<Object> monsterRoot, BuffTempParent;
  Ref<Object> EffectList;                  // hidden where nothing strengthens the enemies
  Ref<Object> Root4_2Node, EnemyBuffNode;  // the two faces
  Ref<Object> TowerBuffNode;               // on the HUD
  std::vector<Ref<EnemyBuffItem>> TowerBuffs;
  DESCRIBE(selectList, CountSelectedNodes, CountTexts, ArrowNodes, RefreshCountText, SkillChooseCountText,
           monsterTemplage, EnemyBuffTemp, monsterRoot, BuffTempParent, EffectList, Root4_2Node,
           EnemyBuffNode, TowerBuffNode, TowerBuffs)
  ACTIONS(OnClickRefesh, OnClickYes, OnClickBuffYes)

 private:
  void Update() override;
  void ShowFace(bool enemies);
  void InitCountSelected();
  void RefreshCountSelected();
  void LevelEnemyPreview();
  void RefreshBuff();
  void RefreshGuildBuff();
  void SaveBattleData(bool open);
  void RefreshSkill();
  void ShowCounts();
  void OnSelectSkill(int32_t skill_id, Ref<WeaponSelectItem> item);
  void SkillComplete();
  void EndSeries();

  Ref<GetWeaponSelect> ParentPenel;
  int32_t MaxSelectCount = 0;  // turns
  IntList CurSelectedSkills;
  size_t picks_wanted_ = 0;       // fewer than two when the cards run out; 0 while none are on offer
  int32_t picks_unfinished_ = 0;  // confirmed, and not applied yet: a hero has to load
  bool turn_due_ = false;         // the next turn begins once the party is complete
  bool IsTowerBuffOpenPage = false;
};
