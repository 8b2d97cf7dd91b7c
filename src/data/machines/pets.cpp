/*
 * Keeps the server's record of the player's pets and passes its changes on to the pet model, the
 * pages and the red dots. An action's answer and the login answer both replace PetInfo and then
 * run AfterAction, which rebuilds the model before it raises any event. A push takes a shorter
 * path: it replaces the record and raises the events with false, without touching the model or the
 * red dots.
 */
#include "data/machines/pets.h"

#include "data/core/ask_into.h"
#include "data/equipment/synthesis.h"
#include "data/offers/limited_gifts.h"
#include "data/player/analytics_events.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "inventory.pb.h"
#include "protocol/flat_json.h"
#include "tables/equipment_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pet_tables.h"
#include "tables/saturate.h"
#include "user.pb.h"
#include "util/debugger.h"
#include "util/random.h"
#include "util/time_help.h"

using namespace proto::inventory;
using Const::TableDefine::PetAttAdd;
using proto::user::LimitGift;
using Utils::Table::Load;

namespace {

Shared<const LimitGift> RandomGiftFor(const DRPet& pet) {
  const auto& record = Global<LimitedGifts>().LimitGiftInfo;
  std::vector<const LimitGift*> offers;
  for (const auto& [key, gift] : InOrder(record->limit_gifts())) {
    const auto row = Load<DRLimitGift>(gift.gift_id());
    // The gift's EquipType is matched against the pet's table id.
    if (!row || row->EquipType != pet.Id) continue;
    if (IsOnOffer(gift, Utils::TimeHelp::CurTime())) offers.push_back(&gift);
  }
  return record.Part(Utils::RandomList(offers, App::Current().show));
}

}  // namespace

int64_t Pets::PetFood() { return Global<Wallet>()->food; }

Shared<const LimitGift> Pets::GetSPetLimitGift() const {
  for (const auto& [uid, pet] : InOrder(PetInfo->pets()))
    if (const auto row = Load<DRPet>(pet.pet_id()); row && row->Special) return RandomGiftFor(*row);
  return nullptr;
}

Pets::Rates Pets::GetPetEquipEffect(int32_t effectId, bool isOwnEffect) {
  const auto effect = Load<DREquipmentEff>(effectId);
  // An effect that is not IsAllEffective counts only when the caller says it is the pet's own. At
  // most one of the two rates is set; the other stays 0.
  if (!effect || !(effect->IsAllEffective || isOwnEffect) || !IsAttributeEffect(*effect)) return {};
  const auto attribute = ActorAttribute(Saturate(effect->Param1));
  if (attribute == ActorAttribute::PetAtkRate) return {.atk = effect->Param2};
  if (attribute == ActorAttribute::PetHpRate) return {.hp = effect->Param2};
  return {};
}

int32_t Pets::PetAttr(PetAttAdd kind, int32_t oldValue, Rates rates) {
  const float rate = kind == PetAttAdd::Attack ? rates.atk : kind == PetAttAdd::Hp ? rates.hp : 0;
  // The rate is a fraction added to 1: 0.5 turns 200 into 300. A rate of 0 or less, or a kind
  // other than attack and hp, leaves the value unchanged.
  return rate > 0 ? Saturate((rate + 1) * float(oldValue)) : oldValue;
}

// The request is taken by value because it is read again after the co_await, when a caller's
// object might be gone.
Task<bool> Pets::ReqGetPetInfo(ReqPetAction request, bool refreshPage) {
  const bool answered = co_await AskInto({"rpc_pet_action", request, true}, PetInfo);
  if (answered) AfterAction(request, refreshPage);
  co_return answered;
}

void Pets::TakeLoginAnswer(const std::string& json) {
  PetInfo.Store(FromJson<RspPetAction>(json));
  ReqPetAction request;
  // Login is handled as a plain PET_GET. The request has no pet id, so AfterAction reports no
  // analytics event.
  request.set_action(PET_GET);
  AfterAction(request, false);
}

void Pets::AfterAction(const ReqPetAction& request, bool refreshPage) {
  const InventoryAction action = request.action();
  if (!request.pet_id().empty()) MDEvent_Pet(CodeName(action), request.pet_id(), *PetInfo);
  // Comes before the events below, since PetDataUpdate with true tells listeners that the model is
  // already rebuilt.
  UpdatePetModel();
  if (action == PET_MERGE) {
    IntMap& returned = Global<GameSession>().gameData->EquipReturnItem;
    // Emptied first, so that the map holds only what this merge gave back.
    returned.clear();
    AddReturnedItems(returned, PetInfo->change_wallets());
    // Once copied, the returned items are taken out of the stored record, which would otherwise go
    // on carrying them.
    PetInfo.Change([](RspPetAction& info) { info.clear_change_wallets(); });
  }
  if (refreshPage) UpdatePetInfoPage.Raise(action == PET_BATTLE);
  PetDataUpdate.Raise(true);
  if (action == PET_UPLEVEL) Global<Wallet>().RefreshWalle();
  if (action == PET_SUPPORT) UpdateRedHot(RedDotType::PetSupport);
  // The merge checks go by table rows, item counts and the support flag, not by a pet's level, so
  // levelling up skips this dot.
  if (action != PET_UPLEVEL) UpdateRedHot(RedDotType::PetSyn);
  UpdateRedHot(RedDotType::PetInfo);
}

void Pets::UpdatePetInfo(const std::string& content) {
  Utils::Debugger::Log("UpdatePetInfo:" + content);
  for (const std::string& json : PushMessages(PushForm::Content, content))
    PetInfo.Store(FromJson<RspPetAction>(json));
  PetDataUpdate.Raise(false);
  UpdatePetInfoPage.Raise(false);
}

void Pets::UpdatePetModel() {
  const Pet& fielded = PetInfo->battle_pet();
  // Without a fielded pet, battle_pet() yields a default message whose flag is false, which leads
  // to ClearData.
  if (fielded.battle())
    petModel->UpdateData(fielded.pet_id(), fielded.level());
  else
    petModel->ClearData();
}
