/*
 * Asks the player questions one after another in a box with one or two buttons. OpenMsgBox puts a
 * question into a queue in the App's state and starts AskAll unless it is already running. AskAll
 * opens the first question, waits until the box has closed and then either drops it or opens it
 * again. The box and the loop share the answered flag: the buttons set it before they close the
 * box, and AskAll reads it afterwards to tell an answer from a box that something else has closed.
 */
#include "framework/message_box.h"

#include <deque>
#include <ranges>

#include "engine/core/text.h"
#include "engine/ui/graphic.h"
#include "framework/open_ui.h"
#include "ui/framework/ui_display.h"
#include "util/text.h"

struct DataUIMessageBox : Utils::UIParameter::UIMessageBox {};
using ControllerUIMessageBox = CopyController<DataUIMessageBox, Utils::UIParameter::UIMessageBox>;

namespace {

struct Questions {
  std::deque<Utils::UIParameter::UIMessageBox> waiting;  // the first is on screen
  // asking is true while AskAll runs, which keeps it to one loop. answered speaks of the first
  // question in the queue and is reset before each opening.
  bool asking = false, answered = false;
};

}  // namespace

class UIMessageBox : public UIDisplay<DataUIMessageBox> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override {
    if (!DisplayData->mustAnswer) CloseSelf();
  }
  bool IsAlwaysTop() override { return true; }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float) override;
  void OnClickOk();
  void OnClickCancel();

  Ref<Object> titleGround, contentGround;
  float titleRoom = 40;  // of which the content makes use when there is no title
  Ref<engine::Label> titleLabel, contentLabel, OkLabel, CancelLabel;
  Ref<Object> OkBtn, CancelBtn;
  float offsetPos = 135;  // of each button from the middle, when there are two
  std::vector<Ref<Object>> ads;
  DESCRIBE(titleGround, contentGround, titleRoom, titleLabel, contentLabel, OkLabel, CancelLabel, OkBtn,
           CancelBtn, offsetPos, ads)
  ACTIONS(OnClickOk, OnClickCancel)

 private:
  bool has_asker_ = false;
};
SCREEN(UIMessageBox, [] { return Utils::UIParameter::UIMessageBox{.title = "Title", .content = "Content"}; });

// Size and position change relative to what they were, so this belongs to the opening and not to
// OnRefreshView, where a second run would stretch the box again. With a titleRoom of 40 the
// content grows by 40 and moves by 20, half the growth.
void UIMessageBox::OnInitDisplay() {
  constexpr int kAboveAll = 10001;
  object().SetSiblingIndex(kAboveAll);
  // Remembers that there was a handler at the start. OnUpdateEveryFrame can then tell a handler
  // that has gone since from a question that never had one.
  has_asker_ = bool(DisplayData->OnOkEvent);
  if (!DisplayData->title.empty()) return;
  titleGround->SetActive(false);
  contentGround->SetSize(contentGround->Size() + Vec2{0, titleRoom});
  contentGround->SetLocalPosition(contentGround->LocalPosition() + Vec2{0, titleRoom / 2});
}
void UIMessageBox::OnRefreshView(const std::any&) {
  const DataUIMessageBox& question = *DisplayData;
  // Plain text and empty strings pass unchanged. A key is looked up, and a backslash followed by n
  // in the translation becomes a real line break.
  auto text = [&](const std::string& given) {
    if (!question.language || given.empty()) return given;
    return engine::Replace(Utils::Text::GetLanguageText(given), "\\n", "\n");
  };
  // An empty label falls back to the usual key, which is translated even when the question itself
  // is plain text.
  auto caption = [&](const std::string& given, const char* usual) {
    return given.empty() ? Utils::Text::GetLanguageText(usual) : text(given);
  };
  titleLabel->text = text(question.title);
  contentLabel->text = text(question.content);
  OkLabel->text = caption(question.okLabel, "Tips_Sure");
  CancelLabel->text = caption(question.cancelLabel, "Tips_Cancel");

  CancelBtn->SetActive(!question.onlyOK);
  // A lone OK button sits in the middle. With two, OK is at 135 and Cancel at -135 by the default
  // offset.
  OkBtn->SetLocalPosition({question.onlyOK ? 0 : offsetPos, 0});
  CancelBtn->SetLocalPosition({-offsetPos, 0});

  for (auto& part : ads) part->SetActive(question.isAds);
  OkLabel->object().SetActive(!question.isAds);
}

void UIMessageBox::OnUpdateEveryFrame(float) {
  if (!DisplayData->mustAnswer || !has_asker_ || DisplayData->OnOkEvent) return;
  App::State<Questions>().answered = true;  // nobody waits for it any more
  CloseSelf();
}

void UIMessageBox::OnClickOk() {
  // Has to come before CloseSelf: AskAll would take an unanswered box that must be answered for
  // one closed by another screen, and ask again.
  App::State<Questions>().answered = true;
  CloseSelf();  // first: what follows may ask the next question
  DisplayData->OnOkEvent();
}
// Here the handler runs while the box is still open, unlike in OnClickOk. A question it asks joins
// the queue behind this one.
void UIMessageBox::OnClickCancel() {
  App::State<Questions>().answered = true;
  DisplayData->OnCancelEvent();
  CloseSelf();
}

namespace Utils::UI {
namespace {

Task<> AskAll() {
  auto& questions = App::State<Questions>();
  questions.asking = true;
  while (!questions.waiting.empty()) {
    questions.answered = false;
    Opening box = OpenUI("UIMessageBox", questions.waiting.front(), "Top");
    co_await box.Closed();
    // A question that may be dismissed is done however its box closed. One that must be answered
    // stays first until answered is set, so after a short wait the loop opens it again.
    if (!questions.waiting.front().mustAnswer || questions.answered) {
      questions.waiting.pop_front();
      continue;
    }
    // Another screen has closed it, or it cannot open.
    constexpr float kRetryDelay = 0.1f;
    co_await RealDelay(kRetryDelay);
  }
  questions.asking = false;
}

// Events ask too, such as a renewed connection, and may come again before the player has answered.
bool IsAsked(const UIParameter::UIMessageBox& question) {
  const auto& questions = App::State<Questions>();
  // An answered question may still be first in the queue until AskAll removes it. It no longer
  // counts, so its handler can ask the same thing again.
  const auto open = questions.waiting | std::views::drop(questions.answered ? 1 : 0);
  return std::ranges::any_of(open, [&](const auto& other) {
    // Just questions that must be answered and still have a handler block a repeat, and they are
    // compared by content alone.
    return other.mustAnswer && other.OnOkEvent && other.content == question.content;
  });
}

}  // namespace

void OpenMsgBox(UIParameter::UIMessageBox question) {
  // The repeat is dropped together with its handlers; the question already waiting keeps its own.
  if (IsAsked(question)) return;
  LogInfo("open: msgbox");
  auto& questions = App::State<Questions>();
  questions.waiting.push_back(std::move(question));
  // A running loop finds the new question by itself, as it goes on until the queue is empty.
  if (!questions.asking) Spawn(AskAll());
}
void OpenDataErrMsg() {
  OpenMsgBox({.OnOkEvent = {App::Current().Lifetime(), [] { App::Current().wish = App::Wish::Quit; }},
              .content = "Notification_Error",
              .language = true,
              .onlyOK = true,
              .mustAnswer = true});
}

}  // namespace Utils::UI
