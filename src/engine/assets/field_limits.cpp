/*
 * Compares each number in a field's text with the row of the table that fits both the component's
 * type and the field's name. A field without a row passes unchecked.
 */
#include "engine/assets/field_limits.h"

#include "engine/core/text.h"
#include "engine/render/particles.h"
#include "engine/render/skin.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

// Both bounds are themselves allowed.
struct Limit {
  bool (*applies)(const Living&);
  std::string_view field;
  float least, most;
};
const Limit kLimits[] = {
    {IsA<Skin>, "radius", 0, 4096},    {IsA<Skin>, "foot", -1, 4096},
    {IsA<Skin>, "border", 0, 512},     {IsA<Skin>, "lip", 0, 512},
    {IsA<Skin>, "notch", -512, 512},   {IsA<Skin>, "shadow", 0, 128},
    {IsA<Skin>, "drop", -128, 128},    {IsA<Skin>, "glow", 0, 128},
    {IsA<Label>, "size", 0, 512},      {IsA<Label>, "outline", 0, 64},
    {IsA<Particles>, "rate", 0, 5000}, {IsA<Particles>, "burst", 0, 5000},
    {IsA<Particles>, "life", 0, 60},   {IsA<Particles>, "duration", 0, 86400},
};

}  // namespace

void CheckFieldLimits(const Component& component, std::string_view field, std::string_view text) {
  for (auto& limit : kLimits) {
    // The type counts as well as the name: "size" is limited on a Label only.
    if (limit.field != field || !limit.applies(component)) continue;
    // Each part must fit by itself: "4,200" for `drop` throws, because 200 is above 128.
    for (auto number : Split(text, ',')) {
      const auto value = FromText<float>(number);
      if (value < limit.least || value > limit.most)
        throw std::runtime_error(std::string(field) + " must be from " + ToText(limit.least) + " to " +
                                 ToText(limit.most));
    }
  }
}

}  // namespace engine
