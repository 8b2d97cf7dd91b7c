/*
 * Rewrites the links in the label's text into a styled form and handles the taps on them.
 * LateUpdate remembers its last result, so a text is rewritten only when someone has set another.
 * A tap goes to linkFunc_Cb if there is one, else the id goes to the clipboard.
 */
#include "ui/framework/text_link.h"

#include "engine/host/device.h"
#include "engine/ui/graphic.h"

REGISTER(Text_Link);

namespace {

// A link without its end, or with a line break in its id, is text like any other.
std::string Marked(std::string_view text, Color color) {
  constexpr std::string_view kBegin = "<a i=", kEnd = "</a>";
  std::string out;
  for (size_t from; (from = text.find(kBegin)) != text.npos;) {
    // If the closing bracket is missing, words is npos, the search for the end finds nothing
    // either, and the check below rejects the link.
    const size_t id = from + kBegin.size(), words = text.find('>', id), end = text.find(kEnd, words);
    const std::string_view name = text.substr(id, words - id);
    if (end == text.npos || name.empty() || name.find('\n') != name.npos) {
      out += text.substr(0, id);
      // Only the opening is passed over, so a complete link further on is still found.
      text.remove_prefix(id);
      continue;
    }
    out += text.substr(0, from);
    out += "<a=" + std::string(name) + "><i><b><color=" + color.ToText() + ">";
    out += text.substr(words + 1, end - words - 1);
    out += "</color></b></i></a>";
    text.remove_prefix(end + kEnd.size());
  }
  return out += text;
}

}  // namespace

void Text_Link::OnCreate() {
  onLink.Added.Add(*this, [this](const std::string& id) {
    // Looked up at each tap, so the callback may be set or changed after creation.
    if (linkFunc_Cb)
      linkFunc_Cb(id);
    else
      App::State<engine::Device>().SetClipboard(id);
  });
}

void Text_Link::LateUpdate() {
  std::string& text = Get<engine::Label>().text;
  if (text == shown_) return;
  // Both hold the same string afterwards, which makes the next LateUpdate return early.
  text = shown_ = Marked(text, linkColor);
}
