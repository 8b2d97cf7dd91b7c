#pragma once
// Operations on all screens together: finding the top one, closing them.
#include "framework/client_entry.h"
#include "ui/framework/logic_ui_base.h"

class LogicUIComponent : public IGameFrameworkComponent {
 public:
  void OnInitComponent() override;
  // Ignores toasts and rolling announcements. May return null.
  LogicUIBase* GetTopActiveUI() const;
  std::string GetTop2ActiveUIName() const;  // what shows of the group "Normal": "UIMain|UIBag"
  // Also cancels screens that are still loading; skips hidden and persistent ones.
  void DeleteAll(const LogicUIBase* noDeleteThis = nullptr) { Delete(noDeleteThis, false); }
  // Hidden ones, too. Unused: nothing in the game calls it.
  void DeleteAllShow(const LogicUIBase* noDeleteThis = nullptr) { Delete(noDeleteThis, true); }
  // Whether a toast or rolling announcement lies below a screen that opened later, and should Raise() itself.
  // False while something else stands in its group, which would then cover that screen.
  static bool IsCovered(const LogicUIBase& notice);
  static void CloseIf(const std::function<bool(LogicUIBase&)>& leaves);
  DESCRIBE()

 private:
  void Delete(const LogicUIBase* except, bool hidden_too);
};

namespace ClientEntry {
inline Ref<LogicUIComponent> LogicUI() { return Find<LogicUIComponent>(); }
}  // namespace ClientEntry
