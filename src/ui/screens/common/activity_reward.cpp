#include "ui/screens/common/activity_reward.h"

#include "tables/activity_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/reward_row.h"
#include "util/table.h"

using Parameter = Utils::UIParameter::UIActivityReward;

struct DataUIActivityReward : Parameter {};
using ControllerUIActivityReward = CopyController<DataUIActivityReward, Parameter>;

class UIActivityReward : public UIDisplay<DataUIActivityReward> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> title;
  Ref<RewardRow> List;
  DESCRIBE(title, List)
};
SCREEN(UIActivityReward, [] { return Parameter{1}; });

void UIActivityReward::OnRefreshView(const std::any&) {
  const auto row = Utils::Table::Load<DRActivityReward>(DisplayData->tableID);
  if (!row) return;
  SetText(title, row->Tittle);
  List->Show(row->Content);
}
