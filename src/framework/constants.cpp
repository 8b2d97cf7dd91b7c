/*
 * Reads shared numbers from a table and picks community links by language, falling back to a
 * default where nothing matches.
 */
#include "framework/constants.h"

#include <algorithm>

#include "tables/constant_tables.h"
#include "tables/saturate.h"
#include "util/table.h"

namespace Const {

float GetTableFloatConst(int32_t id) {
  auto row = Utils::Table::Load<DRConst>(id);
  return row ? row->Data : 0;
}
// The value passes through a float, so whole numbers above 16777216 may be rounded: 16777217 comes
// back as 16777216.
int32_t GetTableConst(int32_t id) { return Saturate(GetTableFloatConst(id)); }

// The views point at string literals, so the result stays valid for the whole run. The match is
// exact, including case.
CommunityLinks LinksFor(std::string_view language) {
  static constexpr std::string_view kChat = "https://chat.example/invite";
  static constexpr struct {
    std::string_view language;
    CommunityLinks links;
  } kLinks[] = {
      {"ChineseTraditional", {"tw", kChat, "", "https://tw.wall.example"}},
      {"Japanese",
       {"jp", "https://chat.example/invite-jp", "https://social.example/wall-jp", "https://jp.wall.example"}},
      {"Korean", {"kr", kChat, "", "https://kr.wall.example"}},
  };
  for (auto& row : kLinks)
    if (row.language == language) return row.links;
  return {"us", kChat, "", "https://wall.example"};
}

// For "Japanese" the address ends in "&group=jp", for an unlisted language in "&group=us".
std::string RealDiscordUrl(std::string_view user_id, std::string_view language) {
  return "https://wall.example/community?uuid=" + std::string(user_id) +
         "&group=" + std::string(LinksFor(language).CountryCode);
}

}  // namespace Const
