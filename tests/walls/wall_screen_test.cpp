// The wall screen, played by pressing its widgets.
#include "data/walls/walls.h"
#include "heroes/screen_run.h"
#include "tables/wall_tables.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/screens/walls/wall_skills.h"
#include "ui/screens/walls/wall_skin.h"
#include "wall.pb.h"

namespace {

using WallScreen = ScreenRun;
// Stones pay for wall and skill levels; the kit pays for the second wall.
constexpr int32_t kStone = 209003, kCandyKit = 248001;

TEST_F(WallScreen, LevelsUnlockASkillThatIsRaisedToItsTop) {
  // Exactly enough for two levels, from 1 to 3, so no stone is left and the red dots must go out.
  StartWith({{kStone, 3 + 4}});
  Open("UIWall");
  // Looks the cell up afresh at each use, so no pointer is kept while the list changes.
  const auto first_skill = [] { return &Widget<OSAGridAdapter>("UIWall").CellOf(0)->Get<WallSkillItem>(); };
  EXPECT_TRUE(CheckRedDot(RedDotType::Shelter_WallCanUp));
  EXPECT_TRUE(first_skill()->LockNode->Active());
  Press("OnClickGrow");
  Press("OnClickGrow");
  EXPECT_EQ(Global<Walls>().wallModel->WallInfo->level(), 3);
  EXPECT_FALSE(CheckRedDot(RedDotType::Shelter_WallCanUp));
  EXPECT_FALSE(first_skill()->dot->Shown());

  run->Grant({{kStone, 20 + 50 + 100}});
  // Runs the red dot check by hand, so that the new stones show without waiting.
  Global<RedDotManage>().ChcekActive1S();
  EXPECT_TRUE(first_skill()->dot->Shown());
  PressBelow(first_skill()->object(), "OnClickSkillLevelUp");
  Object& panel = Widget<WallSkillLevelUP>("UIWall").object();
  // Three steps use up the 170 stones and take the skill from 1 to 4, its top, at which the panel
  // closes itself.
  for (int step = 0; step < 3; ++step) PressBelow(panel, "OnClickGrow");
  EXPECT_EQ(Utils::Game::GetWallSkillLevel(1), 4);
  EXPECT_EQ(Owned(kStone), 0);
  EXPECT_FALSE(panel.Active());
  EXPECT_FALSE(first_skill()->LevelUnLockNode->Active());
}

TEST_F(WallScreen, OpensAtTheLatestSkill) {
  StartWith({});
  // The level is written to the player's data before Start, so the screen finds it when it opens.
  run->Change([](auto& call) { call.player.template Change<proto::wall::WallData>().set_level(30); });
  Start();
  Open("UIWall");
  const auto& skills = Widget<OSAGridAdapter>("UIWall");
  // A row out of view has no cell, so a missing first cell and a present last one show that the
  // list has scrolled to its end.
  EXPECT_FALSE(skills.CellOf(0));
  EXPECT_TRUE(skills.CellOf(skills.Count() - 1));
}

TEST_F(WallScreen, AKitBuildsAnotherWall) {
  StartWith({{kCandyKit, 1}});
  Open("UIWall");
  Press("OnClickPage", "Skin");
  const auto in_use = [] { return Global<Walls>().wallModel->WallTable->Id; };
  EXPECT_TRUE(CheckRedDot(RedDotType::WallSkin));
  const auto cards = WidgetsOn<WallSkinItem>("UIWall");
  // Cards count from 0: the kit fits the second wall, and the third has no dot.
  EXPECT_TRUE(cards.at(1)->dot->Shown() && !cards.at(2)->dot->Shown());
  Press("OnClickRight");
  Press("OnClickActive");
  EXPECT_EQ(in_use(), 2);
  EXPECT_FALSE(CheckRedDot(RedDotType::WallSkin));
  Press("OnClickRight");
  EXPECT_FALSE(Widget<WallSkin>("UIWall").RightButton->Active());
  Press("OnClickActive");
  EXPECT_EQ(in_use(), 2) << "the third needs a kit of its own";
  // The failed attempt opened this window, which is closed before the screen is used again.
  Utils::UI::DeleteUI("UIMaterialDeficiency");
  Press("OnClickLeft");
  Press("OnClickLeft");
  // Going back to the first wall costs no kit; the only one was spent on the second.
  Press("OnClickWallUse");
  EXPECT_EQ(in_use(), 1);
}

}  // namespace
