/*
 * Each reader hands its JSON text through Into to the one Held member that its template argument
 * names.
 */
#include "data/walls/readers.h"

#include "data/core/into.h"
#include "data/walls/wall_lords.h"
#include "data/walls/walls.h"
#include "inventory.pb.h"
#include "wall.pb.h"

void Readers::WallData(const std::string& json) { Into<&Walls::WallData>(json); }
void Readers::WallLords(const std::string& json) { Into<&WallLords::wallLords>(json); }
