/*
 * Hands each JSON text to its feature; bonds go through TakeBondInfo instead of being written to
 * bondDatas directly.
 */
#include "data/handbook/readers.h"

#include "data/core/into.h"
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "inventory.pb.h"

void Readers::HandbookInfo(const std::string& json) { Into<&Handbooks::HandbookInfo>(json); }
void Readers::BondDatas(const std::string& json) { Global<Bonds>().TakeBondInfo(json); }
