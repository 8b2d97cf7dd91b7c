/*
 * Fills a card from the tables and from the state of the run. UpdateViews drives the work: texts
 * first, then the face, the art and last the lines of further cards, so an exception on the way
 * leaves the earlier parts filled. What has been taken comes from ChooseSkillMgr, the level step
 * from the hero on the field, and reach from the player's own heroes. A tap hands the card's id
 * and the item itself to the callback in the model.
 */
#include "ui/screens/battle/cards/weapon_select_item.h"

#include "battle/battle.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/party.h"
#include "battle/units/hero.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "framework/error_upload.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/text.h"

CELL(WeaponSelectModel, WeaponSelectItem);

// A card that another one leads to. Each of its prerequisites has a point: lit when it is owned, blinking
// when it is the card on offer.
class WeaponUnLockSkill : public GameComponent {
 public:
  // Sockets beyond the list of prerequisites are hidden through the point's parent: with two
  // prerequisites and three points, the third socket disappears whole. Prerequisites beyond the
  // number of points are not shown.
  void InitData(const DRSkill& offered, const DRSkill& unlocked, const DRWeapon& weapon) {
    SetText(SkillName, unlocked.Name);
    SetPicture(*AttributeIcon, weapon, "Icon");
    for (size_t i = 0; i < SkillPoints.size(); ++i) {
      const bool needed = i < unlocked.PreSkillId.size();
      SkillPoints[i]->parent()->SetActive(needed);
      if (needed) CheckPointVisible(*SkillPoints[i], unlocked.PreSkillId[i], offered.Id);
    }
  }

  Ref<Image> AttributeIcon;
  Ref<Label> SkillName;
  std::vector<Ref<Object>> SkillPoints;  // each on a socket of its own
  DESCRIBE(AttributeIcon, SkillName, SkillPoints)

 private:
  static void CheckPointVisible(Object& point, int32_t prerequisite, int32_t offered) {
    constexpr float kBlinkTime = 0.5f, kFaintest = 0.2f;
    const bool owned = ChooseSkillMgr::Instance().GetSkillCountById(prerequisite) > 0;
    // A prerequisite that is neither owned nor on offer keeps its socket with the point dark. An
    // owned one stays steady even if it is also the card on offer.
    point.SetActive(owned || prerequisite == offered);
    if (owned || prerequisite != offered) return;
    engine::TweenFade(point, kFaintest, kBlinkTime, {.times = -1, .back_and_forth = true, .real_time = true});
  }
};
REGISTER(WeaponUnLockSkill);

namespace {

constexpr std::string_view kNumberColor = "#d8380c";

// The player owns the card's hero, at the level that the card needs.
bool WithinReach(int32_t skill_id) {
  // An unknown card and a hero whom the player lacks both count as out of reach.
  const auto card = Utils::Table::Load<DRSkill>(skill_id);
  if (!card) return false;
  const auto role = Global<Heroes>().GetRole(card->roleid);
  return role && role->level() >= card->UnlockLevel;
}

// The table's flag alone is enough for a card that leads nowhere; otherwise at least one of the
// cards it leads to must be within reach.
bool IsRecommended(const DRSkill& card) {
  return card.RecommendSkill > 0 &&
         (card.UnlockSkill.empty() || std::ranges::any_of(card.UnlockSkill, WithinReach));
}

bool IsTaken(int32_t skill_id) { return ChooseSkillMgr::Instance().GetSkillCountById(skill_id) > 0; }

// Those of the cards that the player can get next, without the ones that another of them replaces.
IntList getCanShowUnLockSkill(const IntList& unlocked) {
  IntList shown;
  IntList replaced;
  for (const int32_t id : unlocked) {
    if (IsTaken(id) || !WithinReach(id)) continue;
    // WithinReach has already found this row, so it needs no check of its own.
    const auto card = Utils::Table::Load<DRSkill>(id);
    if (std::ranges::any_of(card->MutexSkillId, IsTaken)) continue;  // it can never be offered
    shown.push_back(id);
    replaced.push_back(card->ReplaceId);
  }
  // Done after the loop, since a card may come before the one that replaces it. Only shown cards
  // replace others: if 12 replaces 11 and both pass, 12 remains; if 12 is out of reach, 11 stays.
  std::erase_if(shown, [&](int32_t id) { return Contains(replaced, id); });
  return shown;
}

Hero* FieldedHero(int32_t role_id) {
  return Battle::Instance() ? InBattle<Party>().FindHero(role_id) : nullptr;
}

}  // namespace

std::string CardText(const DRSkill& card) {
  const std::string text = Utils::Text::GetLanguageText(card.Desc);
  if (text.find('<') != text.npos) return text;  // its author has chosen the colours
  constexpr std::string_view kDigits = "0123456789";
  std::string marked;
  size_t done = 0;
  // Each round copies the plain text before a number, then the number in colour. "Deals +12.5% for
  // 3." yields the coloured pieces "+12.5%" and "3". A number at the very end makes the search
  // return npos, which min turns into the text's length.
  for (size_t begin = 0; (begin = text.find_first_of(kDigits, done)) != text.npos;) {
    size_t end = std::min(text.find_first_not_of("0123456789.%", begin), text.size());
    // A full stop that ends the sentence is not part of the number.
    if (text[end - 1] == '.') --end;
    // The first test also keeps the look back from reading before the start of a text that opens
    // with a digit.
    if (begin > done && (text[begin - 1] == '+' || text[begin - 1] == '-')) --begin;
    marked += text.substr(done, begin - done);
    marked += Utils::String::GetColorString(text.substr(begin, end - begin), kNumberColor);
    done = end;
  }
  return marked + text.substr(done);
}

Row<DRWeapon> WeaponOfHero(const DRRole& role) { return Utils::Table::Load<DRWeapon>(MainWeaponOf(role)); }

void WeaponSelectItem::UpdateViews() {
  const auto card = Utils::Table::Load<DRSkill>(data->skillID);
  try {
    ErrorUpload::UtilsLogOnError("sd0");
    SetText(NameLabel, card->Name);
    SetTextEx(Desc, CardText(*card));
    SetObjActive(RecommendLabel, !taken && IsRecommended(*card));
    ShowFace(*card);
    ShowArt(*card, *Utils::Table::Load<DRRole>(card->roleid));
    RefreshCanUnLockSkill(*card);
    ErrorUpload::UtilsLogOnError("sd8");
  } catch (const std::exception& error) {
    // True in the log means that the card has no row or its hero is not on the field, which
    // includes every card shown outside a battle.
    const bool hero_missing = !card || !FieldedHero(card->roleid);
    LogError("WeaponSelectItem.SetData skill_id:" + std::to_string(data->skillID) + "=" +
             (hero_missing ? "True" : "False") + "=" + error.what());
  }
}

void WeaponSelectItem::ShowFace(const DRSkill& card) {
  const auto face = CardFace(card.BgType);
  SetObjActive(normalImg, face == CardFace::Skill);
  SetObjActive(passiveImg, face == CardFace::SuperSkill);
  SetObjActive(superImg, face == CardFace::Hero);

  // A hero's own card raises no level, so it has no step, and neither has a card whose hero is not
  // fielded. For a hero at level 4 the labels read 4 and 5.
  const Hero* hero = taken || face == CardFace::Hero ? nullptr : FieldedHero(card.roleid);
  SetObjActive(LevelStep, hero != nullptr);
  if (!hero) return;
  SetTextEx(LevelNow, std::to_string(hero->tower_hero_level));
  SetTextEx(LevelNext, std::to_string(hero->tower_hero_level + 1));
}

void WeaponSelectItem::ShowArt(const DRSkill& card, const DRRole& role) {
  const bool hero_face = CardFace(card.BgType) == CardFace::Hero;
  const auto effect = Utils::Table::Load<DRSkillValue>(card.Id);
  SetObjActive(Portrait, hero_face);
  SetObjActive(WeaponIcon, !hero_face);
  SetObjActive(EffectIcon, effect && !effect->Icon.empty());
  if (effect && !effect->Icon.empty()) SetPicture(*EffectIcon, *effect, "Icon");

  const auto skin = Global<Heroes>().GetRoleSkin(&role);
  // A skin takes the place of the role's own pictures; both tables are read by the same column
  // names.
  const AnyRow looks = skin ? AnyRow(*skin) : AnyRow(role);
  SetPicture(*Icon, looks, "Head");
  if (hero_face) SetPicture(*Portrait, looks, "StaticPortrait");

  const DRWeapon& weapon = *WeaponOfHero(role);
  SetPicture(*WeaponIcon, weapon, "Icon");
  SetPicture(*AttributeBg, weapon, "AttributeBg");
}

void WeaponSelectItem::RefreshCanUnLockSkill(const DRSkill& card) {
  if (taken || !CanUnLockSkillTemp || !SkillTempPatent) return;
  // A second fill would otherwise add its lines below those of the card before.
  SkillTempPatent->DestroyChildren();
  for (const int32_t id : getCanShowUnLockSkill(card.UnlockSkill)) {
    const DRSkill& unlocked = *Utils::Table::Load<DRSkill>(id);
    const auto role = Utils::Table::Load<DRRole>(unlocked.roleid);
    // A line shows the weapon's picture, so a card whose hero has no row or no weapon gets none.
    if (!role || !WeaponOfHero(*role)) continue;
    CanUnLockSkillTemp.New(SkillTempPatent.Get())
        .Get<WeaponUnLockSkill>()
        .InitData(card, unlocked, *WeaponOfHero(*role));
  }
}

void WeaponSelectItem::OnClickSelect() {
  const bool face_up = object().Turned() == 0;  // or a hasty tap takes a card that nobody has seen
  if (data && face_up) data->ClickBack(data->skillID, this);
}

void WeaponSelectItem::TurnFaceUp(size_t place) {
  constexpr float kTime = 0.3f, kGap = 0.08f, kFirstAngle = 80;
  Object& card = object();
  // A turn still running from an earlier offer would fight the new one over the same angle and
  // alpha.
  engine::KillTweens(card);
  const auto turn = [&card](float share) {
    // The angle goes from 80 to 0, and the card is opaque from halfway on, at 40. Only the final 0
    // lets OnClickSelect through.
    card.SetTurned(kFirstAngle * (1 - share));
    card.alpha = std::min(1.0f, 2 * share);
  };
  // Applied at once, because the tween waits for its delay and the card would lie face up until
  // then. The card at place 3 starts after 0.24 s and ends at 0.54 s.
  turn(0);
  engine::Tween(card, 0, 1, kTime, turn, {.delay = kGap * float(place), .real_time = true});
}

bool WeaponSelectItem::IsNewhero() const { return data && IsHeroCard(data->skillID); }
