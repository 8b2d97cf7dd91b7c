// The pop-up that presents the level which the last victory has opened, or celebrates that there is none.
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"

struct DataUINewChapter {};
using ControllerUINewChapter = EmptyController<DataUINewChapter>;

class UINewChapter : public UIDisplay<DataUINewChapter> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override;

  Ref<Label> titleLabel, nameLabel, descLabel;
  Ref<Image> iconImg;
  Ref<Object> CloseTips;
  float DelayClick = 1.5f;  // seconds before a tap closes it
  DESCRIBE(titleLabel, nameLabel, descLabel, iconImg, CloseTips, DelayClick)
};
SCREEN(UINewChapter);

void UINewChapter::OnInitDisplay() {
  // Reading the id also resets it to 0. The pop-up is due only while NewLevelID is above 0, so one
  // victory is presented once.
  const int32_t id = std::exchange(Global<GameSession>().battleData->NewLevelID, 0);
  const int32_t last = Global<Levels>().LastPassLevelID();
  // With last = 60, id 61 is brought down to level 60 and gets the texts for all levels below; id
  // 0 loads level 60 too, but keeps the usual texts.
  const auto level = Utils::Table::Load<DRLevel>(id > 0 ? std::min(id, last) : last);
  const auto levels = Utils::Game::GetLevelTables(LevelType::Normal);
  const auto* first = *std::ranges::find(levels, level->Res, &DRLevel::Res);
  if (first->Id == level->Id) SetText(titleLabel, "Main_NewLand");
  SetText(nameLabel, level->Name);
  SetText(descLabel, level->Desc);
  // This has to follow the texts above, because it replaces them.
  if (id > last) {
    SetText(titleLabel, "Main_AllLevels");
    SetText(descLabel, "Main_AllLevels_Desc");
  }
  SetPicture(*iconImg, *level, "Icon");
  CallAfter(DelayClick, [this] { CloseTips->SetActive(true); });
}

// CloseTips doubles as the lock: until the delay has made it active, a tap does nothing.
void UINewChapter::OnClickBackGround() {
  if (CloseTips->Active()) CloseSelf();
}
