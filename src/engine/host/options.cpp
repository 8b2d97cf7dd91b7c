/*
 * Turns command line words into an Options value and later writes the --set pairs into described
 * records. One table drives both the parsing and the help text: each row names an option, shows
 * whether it takes a value and holds the function that checks and stores it. ReadOptions walks the
 * arguments against that table and then applies the rules that span several options. ApplySettings
 * is a separate, later call because it needs the records to write to; until then the pairs wait as
 * plain text in Options::settings. Both throw on the first mistake.
 */
#include "engine/host/options.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/core/text.h"

namespace engine {
namespace {

// Each reads its value; false: it is unusable.
struct Row {
  const char* name;
  const char* value;  // empty: the option stands alone
  const char* help;
  const char* wants;  // said when the value is unusable
  bool (*read)(Options&, const std::string&);
};

// The sides are stored before their range is checked. That does no harm because ReadOptions throws
// on false, so a half-read size never gets out. "750" and "1x2x3" fail on the number of parts.
bool ReadSize(Options& o, const std::string& s) {
  const auto sides = Split(s, 'x');
  return sides.size() == 2 && Parse(sides[0], o.width) && Parse(sides[1], o.height) && o.width >= 100 &&
         o.height >= 100 && o.width <= 8192 && o.height <= 8192;
}
bool ReadSeed(Options& o, const std::string& s) {
  uint64_t seed = 0;
  if (!Parse(s, seed)) return false;
  o.seed = seed;
  return true;
}
bool ReadSeconds(Options& o, const std::string& s) {
  double seconds = 0;
  // The range is tested in the positive and then negated, so that NaN, which fails every
  // comparison, is refused as well.
  if (!Parse(s, seconds) || !(seconds >= 0 && seconds <= 1e7)) return false;
  o.seconds = seconds;
  return true;
}
bool ReadShot(Options& o, const std::string& s) {
  // Made absolute first: a bare "a.png" has an empty parent path, which would not pass as a
  // folder.
  const auto folder = std::filesystem::absolute(s).parent_path();
  o.shot = s;
  return s.ends_with(".png") && std::filesystem::is_directory(folder);
}
bool ReadData(Options& o, const std::string& s) {
  std::error_code bad;
  // The result is not looked at, since a folder that exists already is just as good. The check
  // below decides, and the error code keeps both calls from throwing.
  std::filesystem::create_directories(s, bad);
  o.data = s;
  return !s.empty() && std::filesystem::is_directory(s, bad);
}

bool ReadSetting(Options& o, const std::string& s) {
  const size_t equals = s.find('=');
  // Only the first '=' separates: "A=b=c" sets A to "b=c". "A=" is accepted with an empty value,
  // "=b" is not.
  if (equals == 0 || equals == s.npos) return false;
  o.settings.Set(s.substr(0, equals), s.substr(equals + 1));
  return true;
}

bool ReadPort(Options& o, const std::string& s) {
  const int32_t port = ParseOr0(s);
  // Narrowed before the check below: 65536 is stored as 0 here, but the false that follows makes
  // ReadOptions throw.
  o.serve = uint16_t(port);
  return port > 0 && port <= UINT16_MAX;
}
bool ReadServer(Options& o, const std::string& s) {
  o.server = s.substr(0, s.find_last_not_of('/') + 1);
  return o.server.starts_with("http://") || o.server.starts_with("https://");
}

// The order here is the order in the help. The result of an option that stands alone is ignored,
// so its `wants` can stay empty.
const Row kRows[] = {
    {"--headless", "", "no window and no sound; plays 10 seconds if --seconds does not say otherwise", "",
     [](Options& o, auto&) { return o.headless = true; }},
    {"--seconds", "N", "play N seconds of game time as fast as the machine can, then quit",
     "a number of seconds from 0 on", ReadSeconds},
    {"--shot", "FILE.png", "save the last frame", "a file name that ends in .png, in a folder that exists",
     ReadShot},
    {"--size", "WxH", "size of the picture in pixels, 750x1334 if not given",
     "two numbers from 100 to 8192, as in 750x1334", ReadSize},
    {"--seed", "N", "play with the same chances as every run with this number", "a whole number from 0 on",
     ReadSeed},
    {"--data", "DIR", "folder for saves and settings; without it a headless run keeps nothing",
     "a folder that can be written", ReadData},
    {"--set", "NAME=VALUE", "set a switch of the build, as in GM=true; may be given several times",
     "NAME=VALUE, as in GM=true", ReadSetting},
    {"--serve", "PORT", "run only the development server, on this machine's loopback address",
     "a port from 1 to 65535", ReadPort},
    {"--server", "URL", "play against this game server in place of the embedded one",
     "an address such as http://127.0.0.1:7350", ReadServer},
    {"--imitated-card", "", "draw through the graphics driver even if it has no card, and is slow", "",
     [](Options& o, auto&) { return o.imitated_card = true; }},
    {"--help", "", "show this", "", [](Options& o, auto&) { return o.help = true; }},
};

}  // namespace

Options ReadOptions(const std::vector<std::string>& arguments) {
  Options options;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    const Row* row = nullptr;
    for (auto& r : kRows)
      if (name == r.name) row = &r;
    if (!row) throw std::runtime_error("unknown option '" + name + "'; --help lists all");
    if (!*row->value) {
      row->read(options, "");
      continue;
    }
    // A word that begins with two dashes is taken for the next option, so "--seed --help"
    // complains about a missing value. "-5" has one dash and does reach the reader.
    const bool given = i + 1 < arguments.size() && !arguments[i + 1].starts_with("--");
    // `i` moves on only if there is a value. The message may therefore use arguments[i] as the
    // refused value, but only when `given` is true.
    if (!given || !row->read(options, arguments[++i]))
      throw std::runtime_error(name + " needs " + row->wants + (given ? ", not '" + arguments[i] + "'" : ""));
  }
  // Such rules wait for the end of the loop because options may come in any order.
  if (options.serve && options.data.empty()) throw std::runtime_error("--serve needs --data for its state");
  if (options.headless && !options.seconds) options.seconds = 10;  // nobody could end it otherwise
  return options;
}

namespace {

// Tables and saves may hold numbers without a name, and too large ones. Who types a switch has mistaken
// himself.
void CheckNumber(const Type& type, const void* at, const std::string& typed) {
  if (type.kind == Type::kEnum) {
    // Runs after the text was stored, so it looks at the number that the field really holds.
    if (std::ranges::find(type.names(), GetInt(type, at), &EnumText::value) == type.names().end())
      throw std::runtime_error("'" + typed + "' is no such value");
  } else if (type.kind == Type::kInt && GetInt(type, at) != ParseOr0<int64_t>(typed)) {
    throw std::runtime_error("'" + typed + "' is too large");
  }
}

}  // namespace

// Pairs are applied one by one: when one throws, those before it are already written.
void ApplySettings(const Options& options, const std::vector<Settable>& records) {
  for (auto& [name, value] : options.settings) {
    const Field* field = nullptr;
    void* record = nullptr;
    std::string known;
    for (const Settable& each : records)
      for (const Field& f : each.type.fields()) {
        known += " " + std::string(f.name);
        // The search does not stop at a match. If two records have a field of this name, the later
        // record gets the value, and `known` is complete for the message.
        if (f.name == name) field = &f, record = each.record;
      }
    if (!field) throw std::runtime_error("--set: there is no switch '" + name + "'; there are" + known);
    try {
      ReadText(field->type(), field->In(record), value);
      CheckNumber(field->type(), field->In(record), value);
    } catch (const std::exception& e) {
      throw std::runtime_error("--set " + name + ": " + e.what());
    }
  }
}

std::string OptionsHelp() {
  std::string out = "./play [options]\n";
  for (auto& r : kRows) {
    std::string left = std::string("  ") + r.name + " " + r.value;
    // Brings all help texts to the same column, and would cut a longer left side. The longest now,
    // "  --set NAME=VALUE", has 18 characters.
    left.resize(22, ' ');
    out += left + r.help + "\n";
  }
  return out;
}

}  // namespace engine
