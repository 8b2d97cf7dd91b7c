// The developer console (./play --set GM=true): one row for each entry of console_commands.h. A running
// battle pauses while it is open.
#include "battle/battle.h"
#include "battle/weapons/weapon_types.h"
#include "engine/core/text.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "framework/build_settings.h"
#include "framework/tips.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/settings/console_commands.h"
#include "util/sound.h"
#include "util/text.h"

namespace {

// Tells the developer why not.
bool Allowed(bool needs_battle) {
  // The permission is tested first, so without GM that refusal appears even when no battle is
  // running either. Null means nothing stands in the way.
  const char* refusal = !App::State<BuildSettings>().GM       ? "没有权限使用!"
                        : needs_battle && !Battle::Instance() ? "仅可在战斗中使用!"
                                                              : nullptr;
  if (refusal) Utils::UI::OpenUITips(refusal, false);
  return !refusal;
}

}  // namespace

// Keeps a pointer to its entry, so the entry must outlive the row.
class ConsoleCommandRow : public ComponentBase {
 public:
  void Show(const ConsoleCommand& command);
  Task<> OnClickRun();

  Ref<Label> title;
  std::vector<Ref<engine::InputField>> inputs;
  DESCRIBE(title, inputs)
  ACTIONS(OnClickRun)

 private:
  const ConsoleCommand* command_ = nullptr;
};
REGISTER(ConsoleCommandRow);

void ConsoleCommandRow::Show(const ConsoleCommand& command) {
  command_ = &command;
  // The object's name is also how OnDropDownSelect finds a row.
  object().name = command.name;
  title->text = command.name;
  for (size_t i = 0; i < inputs.size(); ++i) {
    // A null hint means the command takes no such number, and its field is hidden.
    SetObjActive(inputs[i], command.inputs[i]);
    if (command.inputs[i]) inputs[i]->hint->Get<Label>().text = command.inputs[i];
  }
}

Task<> ConsoleCommandRow::OnClickRun() {
  // Checked at each tap and not when the row is made, since a battle can end while the row exists.
  if (!Allowed(command_->needs != ConsoleCommand::kAnywhere)) co_return;
  // Numbers a command does not ask for stay 0: a command with one input, given 500, runs with
  // (500, 0).
  int32_t numbers[2] = {};
  // Stops at the first null hint, so a command must fill its inputs from the front. An empty field
  // ends the run silently, a malformed one with a toast.
  for (size_t i = 0; i < inputs.size() && command_->inputs[i]; ++i) {
    const std::string& text = inputs[i]->Text();
    if (text.empty()) co_return;
    if (!engine::Parse(text, numbers[i])) co_return Utils::UI::OpenUITips(Plain(text) + " 格式错误", false);
  }
  co_await command_->run(numbers[0], numbers[1]);
  // Comes last, after the command has finished, because the row itself belongs to the window
  // deleted here.
  if (command_->needs == ConsoleCommand::kBattleAndCloses) Utils::UI::DeleteUI("UIGM");
}

class ConsoleSwitchRow : public ComponentBase {
 public:
  void Show(const ConsoleSwitch& entry) {
    entry_ = &entry;
    object().name = title->text = entry.name;
    // The getter of a battle switch reads the battle's state, so it is not called without one.
    if (!entry.needs_battle || Battle::Instance()) toggle->SetSilently(entry.get());
  }
  // A refused switch is put back to its old position, silently, so that this does not count as
  // another switching.
  void OnSwitched(bool on) {
    if (Allowed(entry_->needs_battle))
      entry_->set(on);
    else
      toggle->SetSilently(!on);
  }

  Ref<Label> title;
  Ref<Toggle> toggle;
  DESCRIBE(title, toggle)
  ACTIONS(OnSwitched)

 private:
  const ConsoleSwitch* entry_ = nullptr;
};
REGISTER(ConsoleSwitchRow);

class ConsoleSliderRow : public ComponentBase {
 public:
  void Show(const ConsoleSlider& entry) {
    object().name = title->text = entry.name;
    // The range is set while entry_ is still null. Should that move the slider, OnSlid finds no
    // entry and writes nothing.
    slider->SetRange(entry.least, entry.most);
    entry_ = &entry;
    if (!Battle::Instance()) return;
    slider->SetSilently(entry.get());
    ShowValue();
  }
  void OnSlid(float value) {
    if (!entry_ || !Allowed(true)) return;
    entry_->set(value);
    // Reads the value back through the getter, so the title shows what was kept and not where the
    // slider stands: 1.234 on the cooldown slider shows as 1.23.
    ShowValue();
  }

  Ref<Label> title;
  Ref<Slider> slider;
  DESCRIBE(title, slider)
  ACTIONS(OnSlid)

 private:
  void ShowValue() { title->text = std::string(entry_->name) + " " + engine::ToText(entry_->get(), 2); }
  const ConsoleSlider* entry_ = nullptr;
};
REGISTER(ConsoleSliderRow);

struct DataUIGM {};
using ControllerUIGM = EmptyController<DataUIGM>;

class UIGM : public UIDisplay<DataUIGM> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  void OnInitDisplay() override;
  void OnDestoryDisplay() override;
  void OnDropDownSelect(int32_t index);  // puts the weapon's id into the row that adds one

  Ref<Object> rows;
  Prefab commandRow, switchRow, sliderRow;
  Ref<engine::Dropdown> weaponDropDown;
  DESCRIBE(rows, commandRow, switchRow, sliderRow, weaponDropDown)
  ACTIONS(OnDropDownSelect)

 private:
  std::optional<engine::Pause> pause_;
};
SCREEN(UIGM);

void UIGM::OnInitDisplay() {
  // Leaves before any row is made and before pause_ is filled, so OnDestoryDisplay has nothing to
  // undo.
  if (!App::State<BuildSettings>().GM) return CloseSelf();
  for (auto& command : ConsoleCommands()) commandRow.New(rows.Get()).Get<ConsoleCommandRow>().Show(command);
  for (auto& entry : ConsoleSwitches()) switchRow.New(rows.Get()).Get<ConsoleSwitchRow>().Show(entry);
  for (auto& entry : ConsoleSliders()) sliderRow.New(rows.Get()).Get<ConsoleSliderRow>().Show(entry);
  SetObjActive(weaponDropDown, bool(Battle::Instance()));
  if (!Battle::Instance()) return;

  // Each option is the id, an underscore and the name, a form that OnDropDownSelect takes apart
  // again. Weapons of the monster group are left out.
  StringList weapons;
  for (const DRWeapon& weapon : Utils::Table::LoadAll<DRWeapon>())
    if (WeaponGroupType(weapon.Type) != WeaponGroupType::Monster)
      weapons.push_back(std::to_string(weapon.Id) + "_" + Utils::Text::GetLanguageText(weapon.Name));
  weaponDropDown->SetOptions(std::move(weapons));
  Utils::Sound::StopWeaponSound();
  pause_.emplace();
}

void UIGM::OnDestoryDisplay() {
  // pause_ is filled only where the weapon sounds were stopped, so it tells whether they have to
  // be resumed. It must be asked before the reset.
  if (pause_) Utils::Sound::ResumeWeaponSound();
  pause_.reset();
}

void UIGM::OnDropDownSelect(int32_t index) {
  const std::string& option = weaponDropDown->Options().at(size_t(index));
  // Cuts at the first underscore: "12_Long_Bow" gives "12". The row is found by the command's
  // name, so renaming "Add weapon" in the table has to be matched here.
  rows->Child("Add weapon")->Get<ConsoleCommandRow>().inputs[0]->SetText(option.substr(0, option.find('_')));
}
