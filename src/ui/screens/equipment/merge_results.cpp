// The pop-ups that present a finished merge: UISynthesisInfor after an ordinary one, UIFastSynInfo after a
// fast one. Their close button first lists what came back, if anything did.
#include "data/player/game_session.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/auto_syn_result.h"
#include "ui/screens/equipment/merge_widgets.h"
#include "ui/screens/equipment/samples.h"
#include "ui/screens/equipment/syn_animation.h"

using Const::TableDefine::SynthesisType;

template <class Data>
class MergeResultScreen : public UIDisplay<Data> {
 public:
  void OnDestoryDisplay() override { this->DisplayData->RefreshData(); }

  Ref<SynAnimation> synani;
  Ref<AutoSynResult> result;
  DESCRIBE(synani, result)
};

struct DataUISynthesisInfor : Utils::UIParameter::UISynthesisInfor {};
using ControllerUISynthesisInfor = CopyController<DataUISynthesisInfor, Utils::UIParameter::UISynthesisInfor>;

class UISynthesisInfor : public MergeResultScreen<DataUISynthesisInfor> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickCloseBtn();

  DESCRIBE_MORE(MergeResultScreen)
  ACTIONS(OnClickCloseBtn)

 private:
  Task<> MergeAccessories();

  int32_t result_id_ = 0;  // of a merge that can give items back
};
SCREEN(UISynthesisInfor, [] {
  Global<Synthesis>().ClearCurSynEquip();
  Global<Synthesis>().AddCurSynList({.equip = SamplePiece(301103)});
  return Utils::UIParameter::UISynthesisInfor();
});

struct DataUIFastSynInfo : Utils::UIParameter::UIFastSynInfo {};
using ControllerUIFastSynInfo = CopyController<DataUIFastSynInfo, Utils::UIParameter::UIFastSynInfo>;

class UIFastSynInfo : public MergeResultScreen<DataUIFastSynInfo> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickCloseBtn();

  DESCRIBE_MORE(MergeResultScreen)
  ACTIONS(OnClickCloseBtn)
};
SCREEN(UIFastSynInfo,
       [] { return Utils::UIParameter::UIFastSynInfo{.equipSynList = {SynModel{SamplePiece()}}}; });

void UISynthesisInfor::OnInitDisplay() {
  const SynthesisType type = DisplayData->Type;
  if (type == SynthesisType::Accessory) {
    Spawn(MergeAccessories());
  } else if (type == SynthesisType::Chip) {
    Spawn(synani->PlayChips(DisplayData->chipSynList));
  } else if (type == SynthesisType::Pet && !DisplayData->petSynList.empty()) {
    result_id_ = PetMergeResult(DisplayData->petSynList.front(), false);
    Spawn(synani->PlayPets(DisplayData->petSynList, false));
  } else if (!MergeSelection::Main()) {
    CloseSelf();  // a tap has emptied the slots since the request; the merge itself is done
  } else {
    result_id_ = MergeSelection::Main().value().equip->Table->CompositeResults;
    Spawn(synani->PlayEquipment(MergeSelection::Slots(), false));
  }
}

// The show starts only once the server has accepted. A refusal leaves the slots as they are.
Task<> UISynthesisInfor::MergeAccessories() {
  const MergeSlots slots = MergeSelection::Slots();
  const auto merged = co_await Global<Synthesis>().RpcMergeAccessory(MergeSelection::Uids());
  const Action<> refresh = std::exchange(DisplayData->RefreshData, {});
  if (!merged) {
    Utils::UI::OpenUITips("Tips_CombineError", true);
    co_return CloseSelf();
  }
  Global<Synthesis>().ClearCurSynEquip();
  refresh();
  co_await synani->PlayAccessories(slots);
}

void UISynthesisInfor::OnClickCloseBtn() {
  if (result_id_ == 0 || Global<GameSession>().gameData->EquipReturnItem.empty()) return CloseSelf();
  SetObjActive(synani, false);
  result->SetData(IntList{result_id_});
}

void UIFastSynInfo::OnInitDisplay() {
  if (DisplayData->Type == SynthesisType::Pet)
    Spawn(synani->PlayPets(DisplayData->petSynList, true));
  else
    Spawn(synani->PlayEquipment(DisplayData->equipSynList, true));
}

void UIFastSynInfo::OnClickCloseBtn() {
  if (DisplayData->retruebData.empty()) return CloseSelf();
  SetObjActive(synani, false);
  result->SetData(DisplayData->retruebData);
}
