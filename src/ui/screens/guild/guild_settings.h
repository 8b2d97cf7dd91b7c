#pragma once
// The leader's panels for the guild's texts, join rule and name, and the form that the first of them shares
// with the create page.
#include "engine/ui/input_field.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/guild/guild_widgets.h"

class GuildSettingsForm : public GameComponent {
 public:
  void Fill(const GuildSettings& settings);
  std::optional<GuildSettings> Read() const;  // shows a toast and returns nullopt for an invalid text

  Ref<engine::InputField> DescInput, noticeInput;
  Ref<Toggle> freeType, applyType;  // the join rule; one of them is on
  DESCRIBE(DescInput, noticeInput, freeType, applyType)
};

class GuildSetting : public GameComponent {
 public:
  void Show() override;
  Task<> OnClickModify();
  void OnClickClose() { Hide(); }

  Ref<GuildSettingsForm> form;
  DESCRIBE(form)
  ACTIONS(OnClickModify, OnClickClose)
};

// A new name costs diamonds, and there is a cool-down between two of them.
class GuildChangeName : public GameComponent {
 public:
  void UpdatePanel();
  Task<> OnClickChangeName();
  void OnClickClose() { Hide(); }

  Ref<engine::InputField> nameInput;
  Ref<Label> CostLabel;
  Ref<CountdownCommon> CDLabel;
  Ref<Object> CDBtn, ChangeBtn;
  DESCRIBE(nameInput, CostLabel, CDLabel, CDBtn, ChangeBtn)
  ACTIONS(OnClickChangeName, OnClickClose)

 private:
  void UpdateButtons();
};
