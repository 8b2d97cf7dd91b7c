/*
 * Registers the data assets and converts a panel's numbers between text and records. FromText()
 * and ToText() mirror each other, so order and hidden marks survive a round trip.
 */
#include "battle/weapons/weapon_data.h"

REGISTER(BaseWeaponScriptableData);
REGISTER(VolleyData);

bool BaseWeaponAttrForUIData::GetValueByType(BaseWeaponUIAttrType type, float& value) const {
  const auto found = std::ranges::find(attrs, type, &BaseWeaponUIAttr::type);
  value = found == attrs.end() ? 0 : found->value;
  return found != attrs.end();
}

void BaseWeaponAttrForUIData::FromText(std::string_view text) {
  // The old records go first; if an entry then throws, those read before it stay.
  attrs.clear();
  for (std::string_view entry : engine::FromText<StringList>(text)) {
    const bool hidden = entry.starts_with('~');
    entry.remove_prefix(hidden ? 1 : 0);
    const size_t colon = entry.find(':');
    if (colon == entry.npos) throw std::invalid_argument("a record such as Damage:1.5");
    // "~PassTimes:1" has lost its ~ by now and becomes type PassTimes, value 1, isShowUI false.
    attrs.push_back({engine::FromText<BaseWeaponUIAttrType>(entry.substr(0, colon)),
                     engine::FromText<float>(entry.substr(colon + 1)), !hidden});
  }
}

std::string BaseWeaponAttrForUIData::ToText() const {
  StringList entries;
  for (const BaseWeaponUIAttr& attr : attrs)
    entries.push_back((attr.isShowUI ? "" : "~") + engine::NameOf(attr.type) + ":" +
                      engine::WriteText(engine::TypeOf<float>(), &attr.value));
  return engine::WriteText(engine::TypeOf<StringList>(), &entries);
}
