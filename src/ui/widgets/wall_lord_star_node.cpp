/*
 * Applies each count to its own list; a count beyond the end shows the whole list.
 */
#include "ui/widgets/wall_lord_star_node.h"

REGISTER(WallLordStarNode);

void WallLordStarNode::SetStar(int32_t curStar, int32_t TotalStar) {
  for (int i = 0; i < std::ssize(Stars); ++i) Stars[size_t(i)]->SetActive(i < TotalStar);
  for (int i = 0; i < std::ssize(StarShows); ++i) StarShows[size_t(i)]->SetActive(i < curStar);
}
