#pragma once
// The sounds that code plays by name.

namespace Const::TableDefine::Audio {

// Ids of fixed sound events (DRAudio rows). Other sounds are named by a column or a template.
enum class AudioIDType {
  BeginMenuBgm = 1001,
  MainSceneBgm = 1002,
  WheelDrawBGM = 1014,
  BossBgm = 1105,
  RewardGetItem = 2002,
  GetRes = 2003,
  GetDiamond = 2004,
  PopUI = 2005,
  DrawCard = 2006,
  EquipmentSynthesis = 2007,
  PopText = 2008,
  TalentUnlock = 2009,
  TurntableShow = 2010,
  Turntableturning = 2011,
  TurntablePick = 2012,
  PickTreasureChest = 2013,
  PickMagnet = 2014,
  PickExp = 2015,
  PickItem = 2016,
  PickBomb = 2017,
  RestoreHP = 2018,
  BossWarning = 2019,
  HeroLevUp = 2020,
  BattleVictory = 2021,
  BattleFail = 2022,
  WaveWarning = 2023,
  LevelRules = 2024,
  WallHit = 2025,
  EnemyFall = 2026,
  BreakChest = 2027,
  PickAdrenaline = 2028,
  WheelDraw = 2032,
  WheelDrawBat = 2033,
  WheelDrawBat2 = 2034,
  GachaBGM = 5001,
  SRoleSound = 5002,
  ARoleSound = 5003,
  BRoleSound = 5004,
  Tap = 6001,
  Upgrade = 6024,
  GemMerge = 6025,
  Intensify = 6026,
  Intensified = 6027,
  QualityUp = 6028,
  GemRefine = 6031
};

}  // namespace Const::TableDefine::Audio
