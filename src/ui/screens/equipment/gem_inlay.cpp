#include "ui/screens/equipment/gem_inlay.h"

#include "data/equipment/equip_slots.h"
#include "data/equipment/gem_rules.h"
#include "data/equipment/gems.h"
#include "framework/tips.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_page.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/gem_icon.h"
#include "ui/screens/equipment/samples.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "util/contains.h"
#include "util/text.h"

using Utils::Table::Load;
using Utils::UI::OpenUITips;

// A hero whom the gem suits.
class UIGemInlayHeroItem : public ComponentBase {
 public:
  void SetView(const DRRole& role) {
    SetPicture(*icon, role, "Icon");
    SetQualityFrame(Frame, role.Quality);
  }

  Ref<Image> icon, Frame;
  DESCRIBE(icon, Frame)
};
REGISTER(UIGemInlayHeroItem);

struct DataUIGemInlay : Utils::UIParameter::UIGemInlay {};
using ControllerUIGemInlay = CopyController<DataUIGemInlay, Utils::UIParameter::UIGemInlay>;

// Opened from the bag it leaves the bag uncovered, so that a tap on another gem shows that one.
class UIGemInlay : public UIDisplay<DataUIGemInlay> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickPuton();
  Task<> OnClickSocket(int32_t socket);
  Task<> OnClickLock();
  void OnClickReset();
  void OnClickCloseSelecct() { AskWhich(false); }

  Ref<GemIcon> tipsGemIcon;
  Ref<Label> tipsName, tipsPartName, tipsQualityName, tipsSkillEffect;
  Ref<Image> tipsTitleImg;
  Ref<Object> tipsHeroRoot, tipsHeroItemRoot;
  Prefab tipsHeroTemplate;
  Ref<Object> lockButton, tipsLock, tipsUnlock, tipsResetButton;
  Ref<Object> tipsBkClose;  // covers the bag too
  Ref<Object> gemSlotRoot, buttonRoot;
  Ref<Object> worseRoot;      // says why neither shows
  Ref<Object> gemSlotSelect;  // asks which gem to replace
  std::vector<Ref<GemSocketView>> gemList;
  DESCRIBE(tipsGemIcon, tipsName, tipsPartName, tipsQualityName, tipsSkillEffect, tipsTitleImg, tipsHeroRoot,
           tipsHeroItemRoot, tipsHeroTemplate, lockButton, tipsLock, tipsUnlock, tipsResetButton, tipsBkClose,
           gemSlotRoot, buttonRoot, worseRoot, gemSlotSelect, gemList)
  ACTIONS(OnClickPuton, OnClickSocket, OnClickLock, OnClickReset, OnClickCloseSelecct)

 private:
  const DRItem& Gem() const { return *Load<DRItem>(DisplayData->tid); }
  void SetTips();
  void AskWhich(bool asked);
  Task<> Inlay(int32_t replaced);
};
SCREEN(UIGemInlay, [] { return Utils::UIParameter::UIGemInlay{.tid = SampleGem(), .isCanEquip = true}; });

void UIGemInlay::OnInitDisplay() {
  const auto changed = [this](auto&&...) { RefreshView(); };
  Global<EquipSlots>().Changed.Add(Owner(*this), changed);
  Global<Gems>().gemExtData.Changed.Add(Owner(*this), changed);
}

void UIGemInlay::OnRefreshView(const std::any&) {
  const bool owned = !DisplayData->isTipsUI;
  const bool inlayable = owned && DisplayData->isCanEquip;
  const auto group = Load<DRGemType>(Gem().GemType);
  tipsBkClose->SetActive(!owned);
  lockButton->SetActive(owned);
  tipsResetButton->SetActive(owned && group && !group->ResetNum.empty());
  gemSlotRoot->SetActive(inlayable);
  buttonRoot->SetActive(inlayable);
  worseRoot->SetActive(owned && !inlayable);
  AskWhich(false);
  SetTips();
  const IntList sockets = Global<Gems>().GetSockets(Gem().Part);
  for (size_t i = 0; i < gemList.size(); ++i) gemList[i]->SetupView(sockets.at(i));
}

void UIGemInlay::SetTips() {
  const DRItem& gem = Gem();
  tipsGemIcon->SetView(gem, 0);
  SetCardQuality(tipsTitleImg, gem.Quality);
  SetText(tipsName, gem.Name);
  SetText(tipsPartName, PartNameKey(gem.Part));
  SetText(tipsQualityName, "Quality_" + std::to_string(gem.Quality));
  SetTextEx(tipsSkillEffect, GemEffectText(gem));
  const bool locked = Global<Gems>().GemIsLock(gem.Id);
  tipsLock->SetActive(locked);
  tipsUnlock->SetActive(!locked);

  IntList heroes = gem.Role;
  std::erase(heroes, 0);
  tipsHeroRoot->SetActive(!heroes.empty());
  FillFrom<UIGemInlayHeroItem>(*tipsHeroItemRoot, tipsHeroTemplate, heroes,
                               [](auto& item, int32_t hero) { item.SetView(*Load<DRRole>(hero)); });
}

void UIGemInlay::OnDestoryDisplay() {
  if (const auto page = EquipPage::Inst(); page && page->bag) page->bag->SelectGem(0);
}

// A worse gem of the same kind gives way without a question.
Task<> UIGemInlay::OnClickPuton() {
  const auto rival = Global<Gems>().GetInlaidOfSameKind(Gem());
  const bool has_room = Contains(Global<Gems>().GetSockets(Gem().Part), 0);
  if (rival && !IsBetterGem(Gem(), *rival))
    OpenUITips("Gem_Tips_Less", true);
  else if (rival || has_room)
    co_await Inlay(rival ? rival->Id : 0);
  else
    AskWhich(true);
}

// Asks which gem to replace. The player answers with a tap on a socket, which can be pressed only then.
void UIGemInlay::AskWhich(bool asked) {
  gemSlotSelect->SetActive(asked);
  for (const auto& socket : gemList) socket->object().Get<engine::Button>().enabled = asked;
}

Task<> UIGemInlay::OnClickSocket(int32_t socket) {
  const auto replaced = gemList.at(size_t(socket))->item;
  AskWhich(false);
  if (replaced) co_await Inlay(replaced->Id);
}

Task<> UIGemInlay::Inlay(int32_t replaced) {
  const bool done = co_await Global<Gems>().rpc_gems_use(Gems::ActiveSet() + 1, Gem().Id, replaced, false);
  if (!done) co_return;
  OpenUITips(Utils::Text::GetLanguageText("GemTips", tipsSkillEffect->text), false);
  CloseSelf();
}

Task<> UIGemInlay::OnClickLock() {
  co_await Global<Gems>().rpc_gems_lock(Gem().Id, !Global<Gems>().GemIsLock(Gem().Id));
}

void UIGemInlay::OnClickReset() {
  if (Global<Gems>().GetGemSlotUse0_4(Gem(), -1, true) != -1) return OpenUITips("Gem_Tips_1", true);
  if (Global<Gems>().GetFreeCount(Gem().Id) == 0) return OpenUITips("Gem_Tips_Locked", true);
  Utils::UI::OpenUI("UIGemReset", Load<DRItem>(Gem().Id));
}
