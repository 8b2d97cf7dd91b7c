/*
 * Checks that what the server takes was readable on the screen beforehand. A server hook adds up
 * each payment in the app's state, while Look() gathers pairs of picture and amount from the open
 * interface. Unsaid() then matches the two by the name of the item's icon. Begin() has to come
 * before a new comparison, because Unsaid() empties the payments but keeps the amounts that were
 * shown.
 */
#include "game/price_watch.h"

#include <cmath>

#include "engine/core/scene.h"
#include "engine/ui/graphic.h"
#include "framework/base.h"
#include "framework/enumerations/items.h"
#include "framework/loading/table_pictures.h"
#include "localserver/call_context.h"
#include "tables/item_tables.h"
#include "util/table.h"
#include "util/text.h"

using Const::TableDefine::ItemType;

namespace {

struct Payments {
  IntMap all;
};

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// The loader hands over the sprite through a callback, perhaps only in a later frame, so the app
// is stepped up to ten times by 0.01 until a name is there. Without one the result is empty.
std::string PictureOf(int32_t item) {
  std::string picture;
  Living ears;
  ClientEntry::TableReferenceResourceLoader()->LoadSprite(
      *Utils::Table::Load<DRItem>(item), "Icon", ears,
      [&](const engine::Sprite& sprite) { picture = sprite.name; });
  for (int steps = 0; steps < 10 && picture.empty(); ++steps) App::Current().Step(0.01);
  return picture;
}

}  // namespace

namespace localserver {
SERVER_GROUP(.spent = [](CallContext&, const IntMap& costs) {
  for (const auto& [item, count] : costs) engine::App::State<Payments>().all.Add(item, count);
});
}  // namespace localserver

void PriceWatch::Read(std::string_view text, const std::string& picture, std::vector<Amount>& to) {
  for (size_t i = 0; i < text.size();) {
    // Jumps to the closing bracket, so that digits inside a tag are not taken for a price. A tag
    // that never closes ends the reading.
    if (text[i] == '<') i = std::min(text.find('>', i), text.size());  // a tag
    if (i >= text.size() || !IsDigit(text[i])) {
      ++i;
      continue;
    }
    // Takes one number with at most one point. For "23.4K" decimals is 1 and scale 1000, so value
    // is 23400 and unit 1000 * 0.1 = 100. A text like "5/20" gives two amounts.
    const size_t start = i;
    size_t decimals = 0;
    for (bool fraction = false; i < text.size() && (IsDigit(text[i]) || (text[i] == '.' && !fraction)); ++i) {
      if (fraction) ++decimals;
      fraction |= text[i] == '.';
    }
    const char suffix = i < text.size() ? text[i] : ' ';
    const double scale = suffix == 'K' ? 1e3 : suffix == 'M' ? 1e6 : 1;
    to.push_back({picture, std::stod(std::string(text.substr(start, i - start))) * scale,
                  scale * std::pow(0.1, decimals)});
  }
}

void PriceWatch::Look() {
  const Object& screens = App::State<engine::Scene>().interface();
  for (const auto* image : screens.AllBelow<engine::Image>(false)) {
    const size_t before = shown_.size();
    // An image is paired with the labels anywhere below its parent, so one label can count for
    // several pictures.
    for (const auto* label : image->object().parent()->AllBelow<engine::Label>(false))
      Read(label->text, image->sprite.name, shown_);
    if (shown_.size() == before) shown_.push_back({image->sprite.name, 1, 1});  // one of it
  }
}

const IntMap& PriceWatch::Paid() const { return App::State<Payments>().all; }

void PriceWatch::Begin() {
  App::State<Payments>().all.clear();
  shown_.clear();
}

std::vector<std::string> PriceWatch::Unsaid() {
  IntMap paid;
  int32_t drawing = 0;  // those of several parts are shown as one sum
  // Takes the payments and empties the store in one step. Drawings are added up under the first
  // drawing found, whose picture then stands for them all.
  for (const auto& [item, count] : std::exchange(App::State<Payments>().all, {})) {
    const bool is_drawing = ItemType(Utils::Table::Load<DRItem>(item)->Type) == ItemType::EquipmentDrawing;
    if (is_drawing && drawing == 0) drawing = item;
    paid.Add(is_drawing ? drawing : item, count);
  }
  std::vector<std::string> unsaid;
  for (const auto& [item, count] : paid) {
    const std::string picture = PictureOf(item);
    const auto says = [&, cost = count](const Amount& amount) {
      // A shortened amount covers a range: 23.4K fits a cost of 23400 or 23499, but not 23500.
      return amount.picture == picture && amount.value <= cost && cost < amount.value + amount.unit;
    };
    if (std::ranges::none_of(shown_, says))
      unsaid.push_back("takes " + std::to_string(count) + " × " +
                       Utils::Text::GetLanguageText(Utils::Table::Load<DRItem>(item)->Name));
  }
  return unsaid;
}
