#pragma once
// What a screen is made of: its data, a controller that fills them, a view that shows them, and one line that
// makes the screen known by its name. docs/screens.md shows how to add one.
//
//   struct DataUIMail { std::vector<Letter> letters; };
//   class ControllerUIMail : public IUIDisplayDataController<DataUIMail> { … };
//   class UIMail : public UIDisplay<DataUIMail> { … };
//   SCREEN(UIMail);
#include <any>
#include <memory>

#include "ui/framework/logic_ui_base.h"

class UIDisplayInterface;

// The parameter of screens that take none.
struct NoParam {};

// Base of all controllers. A controller lives from the open request until the screen has closed; its tasks
// are cancelled with it.
class UIControllerBase : public Living {
 public:
  virtual void OnUpdate1S(float /*seconds*/) {}  // only when the view has IsEnableUpdate1S
  virtual void OnDestory() {}                    // the screen has closed
  // Aborts OnInitDisplayData without an error line, when the player has already been told why (as after a
  // refusal). The screen does not open; an open one stays as it is.
  [[noreturn]] static void CallOff() { throw engine::Ended{}; }
  // Redraws the view after a data change. The first call opens the screen.
  void DisplayDataChange(const std::any& customParam = {});
  // Unused: player data raise their own `Changed` instead.
  template <class T>
  void SetGlobalDataChangeCall(std::function<void()> call) {
    data_changes_.Add<T>(std::move(call));
  }

 private:
  friend class UIDisplayInterface;
  virtual Task<> Fill(const std::any& parameter) = 0;
  Task<> Load(std::any parameter);
  Ref<UIDisplayInterface> display_;
  int loads_ = 0;  // that run: one for each request
  DataChangeCalls data_changes_;
};

template <class Data>
class ControllerOf : public UIControllerBase {
 public:
  const std::shared_ptr<Data> DisplayData = std::make_shared<Data>();
};

// Base of a screen's controller. OnInitDisplayData fills DisplayData and may await the server. The screen
// opens when it returns, and does not open when it throws. It runs again each time the open screen is
// requested. An omitted parameter is default-constructed.
template <class Data, class Param = NoParam>
class IUIDisplayDataController : public ControllerOf<Data> {
 public:
  using Parameter = Param;
  virtual Task<> OnInitDisplayData(Param parameter) = 0;

 private:
  Task<> Fill(const std::any& parameter) final {
    auto* given = std::any_cast<Param>(&parameter);
    return OnInitDisplayData(given ? *given : Param());
  }
};
template <class Data>
class IUIDisplayDataController<Data, NoParam> : public ControllerOf<Data> {
 public:
  using Parameter = NoParam;
  virtual Task<> OnInitDisplayData() { co_return; }

 private:
  Task<> Fill(const std::any&) final { return OnInitDisplayData(); }
};

// For screens whose view finds by itself what it shows:
// using ControllerUITalent = EmptyController<DataUITalent>;
template <class Data>
using EmptyController = IUIDisplayDataController<Data>;

// For screens that show their parameter: struct DataUIDoubleAward : Utils::UIParameter::UIDoubleAward {};
template <class Data, class Param>
class CopyController : public IUIDisplayDataController<Data, Param> {
  static_assert(std::is_base_of_v<Param, Data>, "the data are the parameter, or begin with it");
  Task<> OnInitDisplayData(Param parameter) override {
    static_cast<Param&>(*this->DisplayData) = std::move(parameter);
    co_return;
  }
};

// What all views share.
class UIDisplayBase : public LogicUIBase {
 public:
  virtual void OnInitDisplay() {}  // once, before the first OnRefreshView
  // Draws DisplayData. The parameter is that of DisplayDataChange.
  virtual void OnRefreshView(const std::any& /*customParam*/) {}
  // All records have been read again, as after midnight. Draw what may have changed, and leave alone what the
  // player has chosen.
  virtual void OnRenewed() {}
  virtual void OnDestoryDisplay() {}  // called when the screen closes
  virtual void PlayOpenSound() {}

  void RefreshView(const std::any& customParam = {});
  template <class C>
  C& Controller() const {  // throws once the screen has closed
    return dynamic_cast<C&>(*controller_);
  }

 protected:
  virtual void Take(UIControllerBase& controller) = 0;

 private:
  void OnInit(const std::any& data) final;
  void OnOpen(const std::any& data) final;
  void OnClose(bool shutdown) final;
  Ref<UIDisplayInterface> display_;
  Ref<UIControllerBase> controller_;
};

// Base of a screen's view. It lists its widgets with DESCRIBE and its handlers with ACTIONS; CloseSelf and an
// overridden OnClickBackGround are handlers without being listed.
template <class Data>
class UIDisplay : public UIDisplayBase {
 public:
  using DataType = Data;
  std::shared_ptr<Data> DisplayData = std::make_shared<Data>();  // the controller's

 private:
  void Take(UIControllerBase& controller) override {
    DisplayData = dynamic_cast<ControllerOf<Data>&>(controller).DisplayData;
  }
};

// The registration of one screen. The list is ordered by name, so that it does not depend on the linker.
struct UISystemRegist {
  std::string_view name;
  const std::type_info& parameter;
  Own<UIControllerBase> (*controller)();
  std::any (*sample)();  // a parameter with which tests can open it
  UISystemRegist* next = nullptr;

  UISystemRegist(std::string_view name, const std::type_info& parameter,
                 Own<UIControllerBase> (*controller)(), std::any (*sample)());
  static const UISystemRegist* First();
  // Looks a screen up by its name or path. Returns null if there is none.
  static const UISystemRegist* Find(std::string_view screen);
};

template <class View>
const std::vector<engine::Action>& ScreenActions() {
  static const std::vector<engine::Action> actions = [] {
    engine::ActionList all{engine::ActionsOf<View>()};
    auto add = [&]<auto Method, class C>(std::string_view name) {
      for (auto& a : all.actions)
        if (a.name == name) return;
      all.Add<Method, C>(name);
    };
    if constexpr (!std::is_same_v<decltype(&View::OnClickBackGround), void (LogicUIBase::*)()>)
      add.template operator()<&View::OnClickBackGround, View>("OnClickBackGround");
    add.template operator()<&LogicUIBase::CloseSelf, LogicUIBase>("CloseSelf");
    return all.actions;
  }();
  return actions;
}
template <class View, class Controller>
struct ScreenClasses {
  static_assert(std::is_base_of_v<ControllerOf<typename View::DataType>, Controller>,
                "the controller fills the data that the view shows");
  using Parameter = typename Controller::Parameter;
  static Own<UIControllerBase> Make() { return MakeOwn<Controller>(); }
  static std::any Sample() {
    if constexpr (std::is_same_v<Parameter, NoParam>)
      return {};
    else
      return Parameter();
  }
  using Sampler = std::any (*)();
  static Sampler SampleBy() { return &Sample; }
  template <class Lambda>
  static Sampler SampleBy(Lambda) {
    return [] { return std::any(Parameter(Lambda()())); };
  }
};

// In the source of the screen, in place of REGISTER: SCREEN(UIMail); The class ControllerUIMail goes with it.
// If a default-constructed parameter shows nothing, give a sample for the test that opens every screen:
// SCREEN(UIMail, [] { return Utils::UIParameter::UIMail{.id = 3}; });
#define SCREEN(View, ...)                                                                        \
  static const ::engine::ClassEntry View##_class(#View, typeid(View), &::engine::FieldsOf<View>, \
                                                 &ScreenActions<View>, ::engine::Maker<View>(),  \
                                                 &::engine::IsA<View>);                          \
  static const UISystemRegist View##_screen(#View, typeid(Controller##View::Parameter),          \
                                            &ScreenClasses<View, Controller##View>::Make,        \
                                            ScreenClasses<View, Controller##View>::SampleBy(__VA_ARGS__))
