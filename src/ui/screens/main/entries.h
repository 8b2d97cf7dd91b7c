#pragma once
// The ways from the main screen to the rest of the game. Each entry is a row in entries.cpp, which says what
// it opens, and a line in MainEntries.prefab, which gives its button a picture, a gate and red dots. Jumps
// and pop-ups use the same rows.
#include "framework/base.h"

ENUM(Entry, None,
     // Features
     Patrol, Talent, Challenge, Shelter, Handbook, Task, SignIn, ChapterBox, PreviewFunctions, Energy,
     // Offers
     RefillSkip, GiftBag, MonthCard, Fund, LevelPack, LimitGifts, BeginnerGifts, CoiledRecharge,
     NewbieRecharge, ManyDaysLimitPackage, VoidShop, TotalRecharge, AdCumulative,
     // Events
     SevenDayChallenge, NewbieSignIn, TargetTask, BlindBox, NewActivity, PayActivity, RechargeRebates,
     Festival, LuckyDraw, HalloweenActivity, DragonTreasure, RuinsMap, ResidentActivity,
     // The menu
     Setup, Email, FollowUs, Notice, GameRecruiter, BannerList, Share, Rank, GameCircle);

// Opens the entry's screen; `spinner` shows until it is there. If the entry's function is locked, the player
// is told why and false is returned.
bool OpenEntry(Entry entry, Ref<Object> spinner = {});
const char* ScreenOf(Entry entry);
