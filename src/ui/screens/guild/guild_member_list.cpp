/*
 * Fills a guild list as soon as its adapter is ready, and draws the row for one member or one
 * applicant. The row reads its model on every update, shows the root whose record is set, and
 * passes clicks back through the model's callbacks, so it sends no request itself.
 */
#include "ui/screens/guild/guild_member_list.h"

#include "guild.pb.h"
#include "util/short_text.h"
#include "util/text.h"
#include "util/time_help.h"

void UIGuildMemberBase::UpdateMemberList() {
  memberList->WhenReady(*this, [this] { UpdateMemberData(); });
}

class GuildMemberApplyItem : public OSAItem<GuildMemberApplyModel> {
 public:
  void UpdateViews() override {
    SetObjActive(normalRoot, data->memberInfo != nullptr);
    SetObjActive(ApplyRoot, data->applyInfo != nullptr);
    if (data->applyInfo) ShowPlayer(*data->applyInfo);
    // An applicant's row ends here: job, score and login time are read from the member record
    // alone.
    if (!data->memberInfo) return;
    const auto& member = *data->memberInfo;
    ShowPlayer(member);
    SetText(jobLabel,
            member.job() == int32_t(Const::GuildJob::Leader) ? "Guild_Leader" : "Guild_NormalMember");
    SetTextEx(scoreLabel, Utils::String::Fraction(member.guild_day_exp(), member.guild_exp()));
    SetTextEx(timeLabel, Utils::TimeHelp::LastLoginTime(member.last_login_time()));
  }
  void OnClickPlayerInfo() {
    if (data->memberInfo) data->callBackInfo(data->memberInfo->id());
  }
  void OnClickAgree() { Decide(true); }
  void OnClickReject() { Decide(false); }

  Ref<GuildHeroIcon> heroIcon;
  Ref<Label> nameLabel, lvLabel, jobLabel, FightValue_text, timeLabel, scoreLabel;
  Ref<Object> normalRoot, ApplyRoot;
  DESCRIBE(heroIcon, nameLabel, lvLabel, jobLabel, FightValue_text, timeLabel, scoreLabel, normalRoot,
           ApplyRoot)
  ACTIONS(OnClickPlayerInfo, OnClickAgree, OnClickReject)

 private:
  // Member and applicant are separate message types. The template needs from both just icon, name,
  // level and fight.
  template <class Player>
  void ShowPlayer(const Player& player) {
    heroIcon->SetHeadData(player.icon());
    SetTextEx(nameLabel, Plain(player.name()));
    SetTextEx(lvLabel, Utils::Text::LevelText(player.level()));
    SetTextEx(FightValue_text, std::to_string(player.fight()));
  }
  void Decide(bool agree) {
    // On a member's row applyInfo is null, and the click does nothing.
    if (data->applyInfo) data->callBackApply(data->applyInfo->id(), agree);
  }
};
CELL(GuildMemberApplyModel, GuildMemberApplyItem);
