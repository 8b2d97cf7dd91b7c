// A member's card: his hero, his figures and what he wears. The parameter is his user id.
#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "data/player/player_account.h"
#include "engine/core/text.h"
#include "guild.pb.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/widgets/member_slots.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/tabs.h"

struct DataUIGuildPlayerInfo {
  std::shared_ptr<const proto::guild::GuildMemberDetailInfo> member;  // null: an empty card
};

class ControllerUIGuildPlayerInfo : public IUIDisplayDataController<DataUIGuildPlayerInfo, std::string> {
  Task<> OnInitDisplayData(std::string userId) override {
    if (userId.empty()) co_return;
    DisplayData->member = co_await Global<Guild>().RpcGuildUserDetail(userId);
    if (DisplayData->member) co_return;
    Spawn(Global<Guild>().RpcGuildInfo());  // he may have left
    CallOff();
  }
  void OnDestory() override { *Global<Equipment>().ViewedMember = nullptr; }
};

class UIGuildPlayerInfo : public UIDisplay<DataUIGuildPlayerInfo> {
 public:
  void OnRefreshView(const std::any&) override {
    if (!DisplayData->member) return;
    const auto& member = *DisplayData->member;
    const bool self = member.id() == Global<PlayerAccount>().User->Id;
    SetTextEx(nameLabel, Plain(member.name()) + "  Lv." + std::to_string(member.role_level()));
    SetText(UserID, "Guild_Playerld", member.id());
    SetTextEx(FlowerLabel, std::to_string(member.recv_flower_num()));
    SetTextEx(atkLabel, std::to_string(self ? Global<Heroes>().heroModel->Atk() : member.atk()));
    SetTextEx(hpLabel, std::to_string(self ? Global<Heroes>().heroModel->Hp() : member.hp()));
    Spawn(role->LoadRoleUIModelASync(engine::ParseOr0(member.role_id()), member.role_skin()));
    tabs->SetTabs({{kGear, "Guild_Gear"}, {kRelics, "Guild_Relics"}, {kChips, "Guild_Chips"}},
                  {this, &UIGuildPlayerInfo::ShowTab});
  }

  Ref<Label> nameLabel, UserID, FlowerLabel, atkLabel, hpLabel;
  Ref<ModelHolder> role;
  Ref<Tabs> tabs;
  Ref<UIUpdateEquipSlot> EquRoot;
  Ref<UIUpdateAccSlot> AccRoot;
  Ref<UIUpdateChipSlot> ChipRoot;
  DESCRIBE(nameLabel, UserID, FlowerLabel, atkLabel, hpLabel, role, tabs, EquRoot, AccRoot, ChipRoot)

 private:
  enum { kGear, kRelics, kChips };
  void ShowTab(int32_t tab) {
    EquRoot->Hide();
    AccRoot->Hide();
    ChipRoot->Hide();
    if (tab == kGear) EquRoot->UpdateData(*DisplayData->member);
    if (tab == kRelics) AccRoot->UpdateData(*DisplayData->member);
    if (tab == kChips) ChipRoot->UpdateData(*DisplayData->member);
  }
};
SCREEN(UIGuildPlayerInfo);
