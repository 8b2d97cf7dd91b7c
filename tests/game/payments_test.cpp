// All that costs something, on every screen: a price is what is taken, what is listed is what arrives, a lost
// answer costs nothing, and neither does a second press.
//
// Calls that cost something and are not reached here:
//   rpc_level_start (most modes), rpc_level_revive  end the walk in a battle; LostAnswers pays for them
//   rpc_guild_create, rpc_guild_rename              need a player without a guild, or its leader
//   rpc_day_challenge_gems, rpc_level_sweep         need challenges that were won, and used up, today
//   rpc_ruins_reset                                 needs a way through the ruins that has begun
//   rpc_merge_equip and its kin                     need a bench full of fitting pieces
//   rpc_shop_buy, rpc_shop_level_buy, rpc_shop_daily_gold, rpc_daily_shop_buy, rpc_vacuity_shop,
//   rpc_crystal_shop, rpc_lab_action, rpc_pet_action   no screen sends them
#include <regex>

#include "data/core/loads.h"
#include "engine/core/scene.h"
#include "engine/ui/graphic.h"
#include "engine/ui/press.h"
#include "framework/locks/game_wait_lock.h"
#include "game/every_screen.h"
#include "game/goods_watch.h"
#include "game/price_watch.h"
#include "ui/framework/item_common_prefab.h"
#include "util/contains.h"

namespace {

// He would have less to pay for afterwards.
constexpr std::string_view kNeverConfirmed = "OnClickQuitGuild";

// Where something must be chosen or typed before the last press, which pays; or what another press would use
// up. Steps are patterns for Widget::Is, or a text to type.
const std::vector<StringList> kWays = {
    {"UIChangeName*input", "'Marigold", "UIChangeName*OnClickChangeName"},
    {"UIDailyDiscounts*OnClickRefreshBtn"},
    {"UIEquipInfor*OnClickUpgrade", "UIEquipUpgrade*OnClickType(Equip)",
     "UIEquipUpgrade*OnClickUpgreadStage"},
    {"UIGuildShop*OnClickExChange", "UIGuildShop*OnClickExchange", "UIGuildShop*OnClickGoods",
     "UIGuildShop*OnClickExchageOK"},
    {"UIGuildShopExchange*/Items/*OnClickGoods", "UIGuildShopExchange*/ItemsOut/*OnClickGoods",
     "UIGuildShopExchange*OnClickSend"},
    {"UIMain*/Equip:OnClickButton", "UIMain*OnClickView(Lord)", "UIMain*WallLordItem*OnClickItem",
     "UIMain*OnClickActive"},
    {"UISkillSeal*SkillSealItem*OnClickIconBtn", "UISkillSeal*OnClickOkBtn"},
    {"UIWall*OnClickPage(Skin)", "UIWall*WallSkinItem*OnClickItem", "UIWall*OnClickActive"},
    {"UIWheelDraw*isEmptyObj*OnClickCell", "UIWheelDraw*SelectAwardCell*OnClickCell",
     "UIWheelDraw*OnClickConfirm", "UIWheelDraw*TurnOnce"},
    {"UIWheelDraw*isEmptyObj*OnClickCell", "UIWheelDraw*SelectAwardCell*OnClickCell",
     "UIWheelDraw*OnClickConfirm", "UIWheelDraw*TurnRound"},
};

// What comes is chosen by chance among what is listed, or is the reward of a whole day's tasks.
constexpr std::string_view kBringOther[] = {"UILuckyDraw*OnClickTurnTen", "UIWheelDraw*TurnRound",
                                            "UISevenDayChallenge*OnClickTask"};

// Its figures take turns, so it is not compared with the screen opened anew.
constexpr std::string_view kNotCompared = "UIWheelDraw";

class Payments : public EveryScreen {
 protected:
  // So long a screen shows its lists to the end.
  Payments() { game.Resize({.name = "", .width = 540, .height = 3000}); }

  static constexpr double kGivenUp = 120;  // seconds without an answer, after which no call waits any more
  static inline const std::string kFirst = "first ";
  static constexpr size_t kMostGoods = 12;  // of a list
  using Way = StringList;  // what is pressed, one after the other, on a screen that was opened anew

  void Look(const std::string& name) override {
    game.Refill();
    if (name == "UIMain") ClosePopUps();
    game.Play(0.5, kStep);  // the screen follows
    for (const Way& way : kWays)
      if (tabs_.empty() && Utils::UI::IsOpen(way.front().substr(0, way.front().find('*')))) {
        PayAgain(way, {0, kGivenUp, 1, 10, 60});
        Reopen();
      }
  }

  // Each list of a screen may sell something else.
  std::string NameOnce(const Widget& widget) const override {
    return widget.Path() + (IsTab(widget) ? widget.Words() : "");
  }

  bool MayBeSoldOut(std::string_view screen) const override {
    const auto next = tried_.lower_bound(std::string(screen) + "/");
    return next != tried_.end() && next->starts_with(screen);
  }

  // Most cells only tell about the item.
  static bool IsLeftAlone(const Widget& widget) {
    const auto* cell = widget.object()->FindAbove<ItemCommonPrefab>();
    return IsNeverPressed(widget) || (cell && !cell->CustomCallback);
  }

  void PressAndReturn(const Widget& widget, const std::string&) override {
    if (IsLeftAlone(widget)) return;
    const auto screens = OpenScreens();
    const auto exits = Exits();
    const std::string once = NameOnce(widget);
    tried_.insert(once);
    const bool inList =
        std::ranges::count(ReachableWidgets(), once, [&](auto& w) { return NameOnce(w); }) > 1;
    prices_.Begin();
    bool paid = Explore({once}, widget);
    // Of a list it was the last, which may not be for sale yet.
    if (const auto first = !paid && inList ? Follow({kFirst + once}) : std::nullopt)
      paid = Explore({kFirst + once}, *first);
    ComeBack(screens);
    if (paid || Exits() != exits) Reopen();  // what was bought, or a panel, may lie over it
  }

  // Presses the last widget of the way, and then all that has come into view by that.
  bool Explore(const Way& way, const Widget& widget) {
    constexpr size_t kLongestWay = 4;
    std::set<std::string> before;
    for (const Widget& each : ReachableWidgets()) before.insert(NameOnce(each));
    bool paid = Pay(widget, 0);
    StringList opened;
    if (game.InMainScene() && way.size() < kLongestWay && !way.back().ends_with(kNeverConfirmed))
      for (const Widget& each : ReachableWidgets())
        if (const std::string once = NameOnce(each);
            !before.contains(once) && !IsExit(each) && !IsLeftAlone(each) && tried_.insert(once).second)
          opened.push_back(once);
    const bool sells = sold_;
    if (paid && isNewCall_) PayAgain(way, {kGivenUp, 1, 10, 60});
    if (sells) PayForEach(way);
    for (const std::string& once : opened) {
      Way on = way;
      on.push_back(once);
      if (const auto next = Follow(on)) paid |= Explore(on, *next);
      if (once.starts_with("UIMessageBox")) tried_.erase(once);  // the next question is another one
    }
    return paid;
  }

  // Each of a list's goods is another row of its table.
  void PayForEach(const Way& way) {
    for (size_t place = 0, goods = 1; place < std::min(goods, kMostGoods); ++place) {
      if (!Follow(way)) return;
      auto all = ReachableWidgets();
      std::erase_if(all, [&](const Widget& widget) { return NameOnce(widget) != way.back(); });
      goods = all.size();
      if (goods > 1 && place < goods) Pay(all[place], 0);
    }
  }

  void PayAgain(const Way& way, std::initializer_list<double> outages) {
    PressTwice(way);
    for (const double outage : outages) {
      const auto last = Follow(way);
      if (!last) return;
      const std::string name = last->Name();
      const auto screens = OpenScreens();
      if (!Pay(*last, outage) && outage == 0) return;
      const bool compared = !name.starts_with(kNotCompared);
      if (outage == kGivenUp && compared && game.InMainScene()) CompareWithNew(way, name, screens);
    }
  }

  // He has seen the call fail, although it was executed. What he looks at must have followed.
  void CompareWithNew(const Way& way, const std::string& name, const std::multiset<std::string>& screens) {
    for (int taps = 0; taps < 6 && OpenScreens().size() > screens.size(); ++taps) {
      PressBackKey();
      game.Play(0.6, kStep);
    }
    if (OpenScreens() != screens) return;  // it has closed itself
    const auto now = Said();
    if (!Follow(way) || OpenScreens() != screens) return;
    const auto anew = Said();
    std::vector<std::string> stale;
    std::ranges::set_difference(now, anew, std::back_inserter(stale));
    if (!stale.empty()) Note(name + " is given up, and the screen goes on saying \"" + stale.front() + "\"");
  }

  // The texts of all screens but clocks ("0:59", "7h 56m") and the mark of a new gem, which is seen only
  // once.
  static std::set<std::string> Said() {
    static const std::regex kPassing(":[0-9]|[0-9][dhms]\\b|^NEW$");
    std::set<std::string> texts;
    for (const auto* label : App::State<engine::Scene>().interface().AllBelow<engine::Label>(false))
      if (!std::regex_search(label->text, kPassing)) texts.insert(label->text);
    return texts;
  }

  // With nothing to stop him, while the line breaks and comes back.
  void PressTwice(const Way& way) {
    const auto last = Follow(way);
    if (!last) return;
    const std::string name = last->Name();
    game.link->sent.clear();
    game.link->dead = true;
    last->Tap();
    game.link->CloseLines();
    App::State<engine::Scene>().interface().FindBelow<GameWaitLock>()->object().SetActive(false);
    game.Play(0.7, kStep);
    if (last->object()) last->Tap();
    game.Play(1.5, kStep);
    game.link->dead = false;
    game.Play(12, kStep);
    if (const std::string call = SentTwice(); !call.empty())
      Note(name + " pays twice when it is pressed twice: " + call);
  }

  // A call that changes something. When a request is repeated it keeps its number.
  std::string SentTwice() const {
    std::map<std::string, int64_t> numbers;
    for (const auto& [name, token, body, number] : game.link->sent)
      if (name.starts_with("rpc/") && !name.ends_with("rankings") &&
          !Global<Loads>().Has({name.substr(4), body}) &&
          numbers.emplace(name + body, number).first->second != number)
        return name;
    return "";
  }

  std::optional<Widget> At(const std::string& step) const {
    const bool first = step.starts_with(kFirst), pattern = step.find('*') != step.npos;
    if (!first && !pattern) return Find(step);
    std::optional<Widget> found;
    for (const Widget& widget : ReachableWidgets())
      if (pattern ? widget.Is(step) : !found && NameOnce(widget) == step.substr(kFirst.size()))
        found = widget;
    return found;
  }

  // Goes all but the last step, and returns that.
  std::optional<Widget> Follow(const Way& way) {
    if (!game.InMainScene()) LeaveBattle();
    Reopen();
    if (OpenScreens().contains("UIMain") && OpenScreens().size() > 1) ClosePopUps();
    prices_.Begin();
    for (size_t step = 0;; ++step) {
      if (way[step].starts_with('\'')) {
        TypeText(way[step].substr(1));
        game.Play(0.5, kStep);
        continue;
      }
      const auto widget = At(way[step]);
      if (!widget || step + 1 == way.size()) return widget;
      prices_.Look();
      widget->Tap();
      game.Play(1, kStep);
    }
  }

  // Presses it, while no answer arrives for so many seconds. Returns whether it has cost something.
  bool Pay(const Widget& widget, double outage) {
    std::string name = widget.Name();
    const std::string screen = widget.Screen();
    if (outage > 0) name += ", answered after " + std::to_string(int(outage)) + " s,";
    const bool bringsOther = std::ranges::any_of(kBringOther, [&](auto path) { return widget.Is(path); });
    prices_.Unsaid();
    prices_.Look();
    goods_.Look(widget);
    game.link->sent.clear();
    if (outage > 0) game.link->lose_answers = INT32_MAX;
    widget.Tap();
    game.Play(0.5 + outage, kStep);
    game.link->lose_answers = 0;
    game.Play(outage == kGivenUp ? 45 : outage > 0 ? 2 : 0.5, kStep);  // all is read again within 30 s
    sold_ = Utils::UI::IsOpen("UITestPurchase");                       // for real money
    if (sold_) {
      engine::Press("OnClickTestBuy");
      game.Play(1, kStep);
    }
    const bool paid = !prices_.Paid().empty();
    sold_ |= paid;
    isNewCall_ = false;
    if (paid)
      for (const auto& request : game.link->sent) isNewCall_ |= calls_.insert(screen + request.Name).second;
    const std::string unlisted = goods_.Unlisted(prices_.Paid());
    if (!unlisted.empty() && !bringsOther) Note(name + " " + unlisted);
    if (std::getenv("TRACE")) {
      std::printf("%s:", name.c_str());
      for (const auto& request : game.link->sent) std::printf(" %s", request.Name.substr(4).c_str());
      if (auto* tips = Utils::UI::FindUI("UITips"))
        for (const auto* label : tips->object().AllBelow<engine::Label>(false))
          std::printf(" [%s]", label->text.c_str());
      std::printf(paid ? " PAID\n" : "\n");
    }
    for (const std::string& fault : prices_.Unsaid()) Note(name + " " + fault);
    if (!game.InMainScene()) return false;
    const Object& overlay = App::State<engine::Scene>().interface().FindBelow<GameWaitLock>()->object();
    if (overlay.Active()) game.Play(2, kStep);  // what has come, or midnight, may just have asked for more
    if (overlay.Active()) Note(name + " leaves the screen covered");
    if (const std::string difference = game.Disagreement(); !difference.empty())
      Note(name + " leaves the player with wrong goods:" + difference);
    return paid;
  }

  PriceWatch prices_;
  GoodsWatch goods_{game};
  std::set<std::string> tried_;
  std::set<std::string> calls_;  // with their screens, sent by presses that have cost something
  bool isNewCall_ = false;       // the last press has added to them
  bool sold_ = false;            // the last press has cost something, goods or money
};

TEST_P(Payments, TakeWhatTheyShowAndSurviveLostAnswers) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, Payments, testing::Values(engine::Language::English));

}  // namespace
