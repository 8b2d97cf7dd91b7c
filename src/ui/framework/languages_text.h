#pragma once
// Localized labels and images for templates. They update when the language changes.
#include "engine/ui/graphic.h"
#include "framework/base.h"

class LanguageFollower : public Component {
 public:
  virtual void UpdateText() = 0;
  void OnCreate() override;
};

// Beside a label: `LanguageKey=Tips_Sure` in a template makes both.
class LanguagesText : public LanguageFollower {
 public:
  std::string LanguageKey;             // empty: code sets the label's text
  std::vector<std::string> arguments;  // values for the placeholders {0}, {1} …
  bool NoEmpty = false;                // shows nothing in place of the placeholder of a missing text
  void UpdateText() override;
  DESCRIBE(LanguageKey, arguments, NoEmpty)
};

// Beside an image that contains words: there is one for Chinese and one for all others.
class LanguagesImage : public LanguageFollower {
 public:
  std::string imageName;  // empty: the name of the picture that the image shows
  bool useNativeSize = false;
  void UpdateText() override;
  DESCRIBE(imageName, useNativeSize)
};
