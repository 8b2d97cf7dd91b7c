#pragma once
// Unused: no template of the game has it, and no code calls it.
// Beside an input field: has the service gateway check a typed text for sensitive words.
#include "engine/ui/input_field.h"
#include "framework/objects/component_base.h"

class KeyboardHandle : public ComponentBase {
 public:
  // Puts the text into the field if the gateway accepts it. A refusal or a failure clears the field.
  Task<> VerifyInputWords(std::string inputStr);
  Ref<engine::InputField> input;
  DESCRIBE(input)
};
