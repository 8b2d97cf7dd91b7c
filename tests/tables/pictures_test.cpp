// What a script can see in the pictures of the content folder.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/render/pixels.h"
#include "tables/hero_tables.h"
#include "tables/load.h"
#include "util/table.h"

using namespace engine;

namespace {

// Whether the picture goes on where its file ends.
bool IsCut(const Pixels& picture) {
  const auto drawn = [&](int x, int y) { return picture.At(x, y) >> 24 > 150; };
  for (int i = 0; i < picture.w; ++i)
    if (drawn(i, 0) || drawn(i, picture.h - 1) || drawn(0, i) || drawn(picture.w - 1, i)) return true;
  return false;
}

}  // namespace

TEST(ContentPictures, IconsEndInsideTheirFiles) {
  std::string cut;
  for (const auto& file : std::filesystem::recursive_directory_iterator(ContentPath("art"))) {
    if (file.path().extension() != ".svg") continue;
    const Pixels picture = LoadPixels(file.path(), 100, 100);
    const bool isIcon = picture.w == picture.h;  // others, such as views and garlands, fill their frames
    if (picture.w == 0 || (isIcon && IsCut(picture))) cut += file.path().filename().string() + "\n";
  }
  EXPECT_EQ(cut, "");
}

// A skin changes clothes and hair. Colours of skin, cheeks and noses stay.
TEST(ContentPictures, SkinsKeepTheFaceOfTheirHero) {
  App app;
  ASSERT_TRUE(LoadAllTables());
  const auto has = [](const std::string& drawing, const char* colour) {
    return ReadFile(ContentPath(drawing + ".svg")).value().find(colour) != std::string::npos;
  };
  for (const DRRoleSkin& skin : Utils::Table::LoadAll<DRRoleSkin>()) {
    const auto hero = Utils::Table::Load<DRRole>(skin.Role);
    for (const auto& [own, changed] :
         {std::pair{"art/heroes/" + hero->StaticPortrait, "art/heroes/" + skin.StaticPortrait},
          {"figure/" + hero->Model + "/Head", "figure/" + skin.Model + "/Head"}})
      for (const char* colour :
           {R"(stop-color="#ffe3c4")", R"(stop-color="#f6bd90")", R"(stop-color="#9a6242")",
            R"(stop-color="#5f3826")", R"(fill="#e89a70")", R"(fill="#ff8a7a")"})
        if (has(own, colour)) EXPECT_TRUE(has(changed, colour)) << changed << " lacks " << colour;
  }
}
