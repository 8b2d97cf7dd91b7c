#include "data/tutorial/readers.h"

#include "data/core/into.h"
#include "data/tutorial/guide_progress.h"

// Passes the JSON text to IntoOwn, with GuideProgress::guideData as the target.
void Readers::GuideData(const std::string& json) { IntoOwn<&GuideProgress::guideData>(json); }
