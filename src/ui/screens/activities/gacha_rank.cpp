/*
 * Draws one ranking row in one of four forms: a range of places with rewards, a ranked player, the
 * player himself without a rank, or a vacant place. List rows arrive through UpdateViews, the
 * player's own row through UpdateInfo directly, and both share the same choice of form.
 * ShowRankedPlayer also serves callers outside the row.
 */
#include "ui/screens/activities/gacha_rank.h"

#include "activity.pb.h"
#include "data/activities/gacha_ranking.h"
#include "data/heroes/heroes.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "ui/framework/player_face.h"
#include "ui/widgets/portraits.h"
#include "util/short_text.h"

CELL(GachaRankModel, GachaRankPrefab);

namespace {

constexpr int32_t kMedalPlaces = 3;

// Returns false outside a mini-game, where the player has no picture of his own.
bool ShowHostAvatar(const Ref<Image>& icon) {
  const std::string url = HostAvatarUrl();
  if (icon && !url.empty()) Utils::Game::DownloadAvatar(icon, url);
  return !url.empty();
}

}  // namespace

void ShowRankedPlayer(const proto::activity::ActivityGachaRankRecord& record, const Ref<Label>& name,
                      const Ref<Image>& icon) {
  // The player is recognised by comparing user ids with the self record; his name then comes from
  // the local data instead of the record.
  const auto& ranking = *Global<GachaRanking>().GachaRankInfo;
  const bool own = ranking.has_self_record() && ranking.self_record().user_id() == record.user_id();
  SetTextEx(name, Plain(own ? ShownPlayerName() : record.user_name()));
  // Without a host avatar the player gets the hero icon of his record, like everyone else.
  if (own && ShowHostAvatar(icon)) return;
  Utils::Game::SetRoleIcon(icon, engine::ParseOr0(record.role_id()), record.role_skin());
}

void GachaRankPrefab::UpdateViews() { UpdateInfo(data->rankInfo, data->table, false); }

void GachaRankPrefab::UpdateInfo(const GachaRankRecord& record, Row<DRGachaRank> band, bool isSelf) {
  // A band takes precedence over a record, and isSelf matters only when both are missing.
  const bool player = !band && (record || isSelf);
  SetObjActive(awardObj, bool(band));
  SetObjActive(detailObj, player);
  SetObjActive(nullObj, !band && !player);
  // Hidden first so that a reused row does not keep an old medal; ShowBand turns it on again where
  // needed.
  SetObjActive(rankIcon, false);
  if (band) {
    ShowBand(*band);
  } else if (record) {
    ShowRankedPlayer(*record, playerName, icon);
    ShowScore(record->level(), record->value());
    SetTextEx(rankTxt, std::to_string(record->rank()));
  } else if (isSelf) {
    ShowUnrankedSelf();
  } else {
    // A row filled directly by the page may have no model, hence the check and the empty text.
    SetTextEx(rankTxt, data ? std::to_string(data->index) : "");
  }
}

void GachaRankPrefab::ShowBand(const DRGachaRank& band) {
  const int32_t first = band.Rank.at(0);
  const bool medal = first <= kMedalPlaces;
  SetObjActive(rankIcon, medal);
  if (medal) SetPicture(*rankIcon, rankIconSprite, first - 1);
  // A band of 4 to 10 reads "4-10". One that starts at place 2 reads just "2" and takes the second
  // medal sprite.
  SetTextEx(rankTxt, std::to_string(first) + (medal ? "" : "-" + std::to_string(band.Rank.back())));
  itemlist->Show(band.RankAward);
}

void GachaRankPrefab::ShowUnrankedSelf() {
  if (!ShowHostAvatar(icon)) Utils::Game::SetRoleIcon(icon, Global<Heroes>().GetBattleRole());
  SetTextEx(playerName, Plain(ShownPlayerName()));
  ShowScore(Global<Wallet>()->level, 0);
  SetText(rankTxt, "ActivityRank_onethousandAfter");
}

void GachaRankPrefab::ShowScore(int64_t level, int32_t score) {
  SetTextEx(playerLevel, Utils::Text::LevelText(int32_t(level)));
  SetTextEx(playerIntegral, std::to_string(score));
}
