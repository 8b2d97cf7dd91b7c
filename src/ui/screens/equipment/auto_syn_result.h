#pragma once
// Lists what a merge has given, one cell after another.
#include "engine/assets/template.h"
#include "framework/objects/component_base.h"

class AutoSynResult : public ComponentBase {
 public:
  // The merged pieces, then the items that the last merge gave back; these are listed only once.
  void SetData(const IntList& results);
  void SetData(const IntMap& goods);

  engine::Prefab prefab;  // an ItemCommonPrefab
  Ref<Object> root;
  DESCRIBE(prefab, root)

 private:
  using Entries = std::vector<std::pair<int32_t, int32_t>>;  // id and count
  Task<> ShowOneByOne(Entries entries);
};
