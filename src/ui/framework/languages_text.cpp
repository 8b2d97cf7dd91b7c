#include "ui/framework/languages_text.h"

#include "engine/core/scene.h"
#include "engine/services/events.h"
#include "engine/services/localization.h"
#include "framework/build_settings.h"
#include "framework/paths.h"
#include "util/text.h"

REGISTER(LanguagesText);
REGISTER(LanguagesImage);

namespace {

// Walks the tree at a change, so that the thousands of labels need not be listed.
struct Watch : Living {
  Watch() { engine::EventOf<engine::LanguageChanged>().Add(this, &Watch::OnChange); }
  void OnChange(const engine::LanguageChanged&) {
    auto& scene = App::State<engine::Scene>();
    for (Object* root : {&scene.world(), &scene.interface()})
      for (auto* follower : root->AllBelow<LanguageFollower>()) follower->UpdateText();
  }
};

}  // namespace

void LanguageFollower::OnCreate() {
  App::State<Watch>();
  UpdateText();
}

void LanguagesText::UpdateText() {
  if (LanguageKey.empty()) return;
  const bool hidden = NoEmpty && !App::State<engine::Localization>().Has(LanguageKey);
  Get<engine::Label>().text = hidden ? "" : Utils::Text::Localized(LanguageKey, arguments);
}

void LanguagesImage::UpdateText() {
  if (!App::State<BuildSettings>().languageReplace) return;
  if (imageName.empty()) imageName = Utils::String::GetFilePathLast(Get<engine::Image>().sprite.name);
  if (imageName.empty()) return LogWarning(object().name + "  sprite 关联为空");
  const bool chinese = App::State<engine::Localization>().Current() == engine::Language::ChineseSimplified;
  auto& image = Get<engine::Image>();
  image.sprite = {std::string(Const::Path::PrefabEntity::LanguagesImageFolder) +
                  (chinese ? "/ImgChineseSimplified/" : "/ImgEnglish/") + imageName};
  if (useNativeSize) image.SetNativeSize();
}
