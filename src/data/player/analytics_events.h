#pragma once
// One function for each analytics event that features and screens send. Each gathers what it needs from the
// player's data and sends nothing when that is missing. Milestones are in analytics_milestones.h.
#include "platform/analytics_payloads.h"
#include "platform/level_payloads.h"
#include "platform/store_products.h"

struct DRChip;

// ---- levels; the level is the running one

bool MDisFirstEnterLevel(int32_t level);
void MDEvent_ExpLevelUP(int32_t heroLevel);
void MDEvent_LevelFinish(ShuShuEvent::ShuShuGameLevelfinishData run);
void MDEvent_TrialLevelFinish(bool victory, int32_t fightTime, int32_t heroId, int32_t heroLevel);
// Unused: the settlement of a guild's fight sends this event itself (battle/result/result_report.h).
void MDEvent_GuildChallengeFinish(int32_t level, int64_t damage, int32_t fightTime);

// ---- purchases; Purchases::Buy sends all but the first. Nothing is sent for what the store does not sell.

void MDEvent_PurchasesShow(const StoreProduct& product);  // ChannelLogic::ProductOf(row)
void MDEvent_PurchasesClick(const StoreProduct& product);
void MDEvent_PurchasesSucess(const StoreProduct& product, const std::string& orderId,
                             const std::string& serverOrderId);
void MDEvent_PurchasesSucessSupplement(const std::string& productId, const std::string& orderId);
void MDEvent_PurchasesFailed(const StoreProduct& product, const std::string& orderId,
                             const std::string& reason);

// ---- draws; `costType` is the kind of price, `extra` came on top

void MDEvent_DrawCard(int32_t count, int32_t costItemId, ShuShuEvent::CardBoxType box,
                      ShuShuEvent::OpenBoxType open, const IntList& rewards);
void MDEvent_RoleRecruit(int32_t storeType, const std::string& costType, int32_t count,
                         const ShuShuEvent::Draws& rewards, const IntMap& extra);
void MDEvent_PetRecruit(const std::string& costType, int32_t count, const ShuShuEvent::Draws& rewards,
                        const IntMap& extra);
void MDEvent_CommonRecruitActivity(const DRShop& shop, const std::string& costType, int32_t count,
                                   const ShuShuEvent::Draws& rewards, const IntMap& extra);
void MDEvent_DailyDiscountDraw_refresh(int32_t randomGachaId, double discount, int32_t id, int32_t itemId,
                                       int32_t itemNum);

// ---- things owned

void MDEvent_Equipment(const DREquipment& row, int32_t level, ShuShuEvent::AttributeAddData adds,
                       const std::string& reason);
void MDEvent_holyRelic(const DRAccessory& row, ShuShuEvent::AttributeAddData adds, const std::string& reason);
void MDEvent_Chip(const DRChip& row, const std::string& reason);
void MDEvent_ItemChange(const std::string& reason, const DRItem& row, int32_t change);
void MDEvent_Pet(const std::string& reason, const std::string& id,
                 const proto::inventory::RspPetAction& answer);
void MDEvent_IdlePlacement(const proto::inventory::PlacementReq& request,
                           const proto::inventory::PlacementRes& before,
                           const proto::inventory::PlacementRes& after);
void MDEvent_Lab(const proto::inventory::LabReq& request, const proto::inventory::LabDatas& answer);

// ---- activities and other players

// These numbers are stored on the device.
enum class Participation { MonthCard = 0, Fund = 1, DailyDeals = 2, SevenDays = 4, Tasks, SignIn, Wheel };
void Participate(Participation kind);  // "activity_participate", once ever for each kind on this device
void MDEvent_ActivityLuckyCardGacha(const proto::activity::ActivityCardRoundReward& reward);
void MDEvent_ActivityVote_start(const ShuShuEvent::ActivityVote_start_Data& vote);
void MDEvent_ActivityVote_Finish(const ShuShuEvent::ActivityVote_finish_Data& vote);
void MDEvent_Payback_Trigger(const IntMap& times);
void MDEvent_Payback_drew(int32_t gachaId, int32_t num, const std::string& id, int32_t returnNum);
void MDEvent_Mail(const proto::mail::mail& mail);
void MDEvent_Guild();
void MDEvent_GuildLeave();
void MDEvent_GameRecruiter_task_award(const ShuShuEvent::GameRecruiter_task_award& task);
void MDEvent_GameRecruiter_bindcode(const ShuShuEvent::GameRecruiter_bindcode& code);
