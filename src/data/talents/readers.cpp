/*
 * Hands the JSON of a talent record over to the holder in Talents.
 */
#include "data/talents/readers.h"

#include "data/core/into.h"
#include "data/talents/talents.h"
#include "user.pb.h"

void Readers::EvolveInfo(const std::string& json) { Into<&Talents::EvolveInfo>(json); }
