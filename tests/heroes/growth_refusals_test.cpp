// What the server refuses to raise, merge or wear, and that a refusal changes nothing.
#include "data/equipment/equipment.h"
#include "data/machines/mecha_chips.h"
#include "heroes/growth_run.h"
#include "user.pb.h"
#include "wall.pb.h"

namespace {

using namespace proto::inventory;
using localserver::Pieces;

template <class... Records>
std::string JsonOf(localserver::Player& player) {
  return (ToJson(player.Get<Records>()) + ...);
}

std::string Belongings(PlayerRun& run) {
  std::string all;
  run.Change([&](localserver::CallContext& call) {
    auto& player = call.player;
    all = JsonOf<RoleList, ResEquipPartData, InventoryGemInfo, MechaList, RpcAllWallLord, HandBookList,
                 BondDatas, PlacementDatas, RspPetAction, proto::user::EvolveData, proto::wall::WallData>(
        player);
    all += engine::WriteRecord(player.Get<localserver::Wallet>());
    for (auto& [uid, piece] : player.Get<Pieces<InventoryEquip>>().all) all += ToJson(piece);
    for (auto& [uid, chip] : player.Get<Pieces<MechaChip>>().all) all += ToJson(chip);
  });
  return all;
}

TEST_F(GrowthRun, RefusalsLeaveThePlayersStateUnchanged) {
  Start();
  run->Grant({{301101, 1}, {301113, 1}, {410101, 2}, {1000002, 2}, {247011, 1}, {247012, 1}, {213001, 1}});
  auto& gear = Global<Equipment>();
  const auto chips = Global<MechaChips>().MechaChipList();
  const TextMap uids{{"WORN", gear.GetWearPartEquipData(Const::TableDefine::EquipPart::Helmet)->uid},
                     {"SPARE", gear.GetNoWearAllEquipData().at(0)->uid},
                     {"TOP", gear.GetEquipment(301113)->uid},
                     {"RING1", gear.AccessoryList().at(0)->uid},
                     {"RING2", gear.AccessoryList().at(1)->uid},
                     {"CHIP1", chips.at(0)->uid()},
                     {"CHIP2", chips.at(1)->uid()}};
  run->Change([&](localserver::CallContext& call) {
    call.player.Change<Pieces<InventoryEquip>>().all[uids.Get("TOP")].set_lvl(60);
    (*call.player.Change<ResEquipPartData>().mutable_parts())[2].set_islv(59);
    call.player.Change<proto::wall::WallData>().set_level(30);
  });
  ASSERT_EQ(Refusal("rpc_gems_use", R"({"planId":1,"useId":"247011"})"), "");

  const struct {
    const char *call, *payload, *error;
  } cases[] = {
      // Too poor.
      {"rpc_up_level_equip", R"(["WORN","True"])", "GoldNotEnough"},
      {"rpc_intensify_equip", R"({"parts":[1,2,3],"auto":true})", "GoldNotEnough"},
      {"rpc_upgrade_quality_equip", R"({"uid":"WORN"})", "CostNotEnough"},
      {"rpc_merge_equip", R"(["WORN","SPARE"])", "CostNotEnough"},
      {"rpc_merge_equip", R"(["WORN","SPARE","212001"])", "CostNotEnough"},
      {"rpc_merge_equip", R"(["WORN","SPARE","TOP"])", "CostNotEnough"},
      {"rpc_gems_use", R"({"planId":1,"useId":"247013","unuseId":"247011"})", "CostNotEnough"},
      {"rpc_gems_merge", "{}", "CostNotEnough"},
      {"rpc_up_evolve", R"({"evolve":"1","active":"1"})", "GoldNotEnough"},
      {"rpc_role_action", R"({"action":"ROLE_ACTIVE","roleId":"501002"})", "CostNotEnough"},
      {"rpc_role_action", R"({"action":"ROLE_UPGRADE","roleId":"501001"})", "CostNotEnough"},
      {"rpc_wall_lord_up_class_lv", R"({"id":1})", "CostNotEnough"},
      {"rpc_use_wall", R"({"id":2})", "CostNotEnough"},
      {"rpc_mecha_star_up", R"({"id":801})", "CostNotEnough"},
      {"rpc_placement_action", R"({"action":"PLACEMENT_UNLOCK","id":102})", "CostNotEnough"},
      {"rpc_handbook", R"({"action":"HANDBOOK_SEAL","id":"10600"})", "CostNotEnough"},
      // At the top, or not yet there.
      {"rpc_up_level_equip", R"(["TOP","False"])", "TimesMaxLimit"},
      {"rpc_upgrade_quality_equip", R"({"uid":"TOP"})", "TimesMaxLimit"},
      {"rpc_intensify_equip", R"({"parts":[2]})", "TimesMaxLimit"},
      {"rpc_down_grade_equip", "WORN", "TimesMaxLimit"},
      {"rpc_wall_upgrade", R"({"id":1})", "TimesMaxLimit"},
      {"rpc_up_evolve", R"({"evolve":"2","active":"1"})", "PreNotFinish"},
      {"rpc_up_evolve", R"({"evolve":"12","active":"0"})", "PreNotFinish"},
      {"rpc_mecha_skill_up", R"({"id":801,"skillId":80102})", "PreNotFinish"},
      {"rpc_bond_reward", R"({"id":1})", "PreNotFinish"},
      {"rpc_handbook", R"({"action":"HANDBOOK_ACTIVE","id":"1001"})", "PreNotFinish"},
      {"rpc_role_action", R"({"action":"ROLE_BATTLE_DOWN","argsList":["501001"]})", "NotAllowed"},
      // Foreign, of the wrong kind, in use, or named twice.
      {"rpc_use_equip", R"({"use":"77","unuse":"WORN"})", "BadInput"},
      {"rpc_replace_equip", R"({"uid":"RING1"})", "BadInput"},
      {"rpc_up_level_equip", R"(["WORN","WORN","True"])", "BadInput"},
      {"rpc_merge_equip", R"(["WORN","SPARE","SPARE"])", "BadInput"},
      {"rpc_merge_accessory", R"(["RING1","RING2","RING1"])", "BadInput"},
      {"rpc_decompose_equip", R"({"uids":["SPARE","SPARE"]})", "BadInput"},
      {"rpc_decompose_equip", R"({"uids":["SPARE","WORN"]})", "NotAllowed"},
      {"rpc_use_accessory", R"({"RING1":1,"RING2":2})", "BadInput"},
      {"rpc_gems_use", R"({"planId":1,"useId":"247012"})", "NotAllowed"},
      {"rpc_role_action", R"({"action":"ROLE_BATTLE","roleId":"501002"})", "BadInput"},
      {"rpc_mecha_battle", R"({"ids":[801,801]})", "BadInput"},
      {"rpc_mecha_chip_upgrade", R"({"uid":"CHIP1","consumeUids":["CHIP2","CHIP2"]})", "BadInput"},
      {"rpc_mecha_chip_upgrade", R"({"uid":"CHIP1","consumeUids":["CHIP1"]})", "BadInput"},
      {"rpc_pet_action", R"({"action":"PET_UPLEVEL","petId":"77"})", "BadInput"},
      {"rpc_add_equip", R"({"301101":1})", "NotAllowed"},
      // Negative or huge.
      {"rpc_merge_equip_ex", R"({"base":"WORN","commonMaterials":{"212001":"-2"}})", "BadInput"},
      {"rpc_merge_equip_ex", R"({"base":"WORN","commonMaterials":{"212001":"4294967298"}})", "BadInput"},
      {"rpc_use_accessory", R"({"RING1":-1})", "BadInput"},
      {"rpc_gems_use", R"({"planId":2147483647,"useId":"247012"})", "BadInput"},
      {"rpc_mecha_chip_install", R"({"mechaId":801,"useChipUid":"CHIP1","slotIndex":-1})", "BadInput"},
      {"rpc_role_action", R"({"action":"ROLE_PROFICIENCY","roleId":"501001","extra":"-1"})", "BadInput"},
      {"rpc_intensify_equip", R"({"parts":[-1]})", "BadInput"},
  };
  run->Play(3);  // the bonds follow what he owns
  const std::string before = Belongings(*run);
  for (const auto& [call, payload, error] : cases) {
    std::string filled = payload;
    for (const auto& [name, uid] : uids) filled = engine::Replace(filled, name, uid);
    EXPECT_EQ(Refusal(call, filled), error) << call << " " << payload;
    ASSERT_EQ(Belongings(*run), before) << call << " " << payload;
  }
}

}  // namespace
