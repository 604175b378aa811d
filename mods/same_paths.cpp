/*
 * Keeps apart pictures, sounds and window packages that several active mods have under the same
 * path. The first question makes shared() compare the mods, and the result is kept until forget().
 * While a mod's text is read, mark() puts the mod's number before such paths. When a file is
 * opened, takeMark() removes the number and finds the mod, and choose() narrows the places to
 * those that suit it.
 */
#include "mods/same_paths.h"

#include <charconv>

#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/text/format.h"
#include "core/text/string_util.h"

namespace Tolvaran {

namespace {

constexpr std::string_view Resources = "Resources/", Component = "ui://", Template = "</Template>";
constexpr std::string_view Extensions[] = {".png", ".jpg", ".jpeg", ".ogg"};

struct Shared {
  // The references keep the mods alive, and with them the pointers that takeMark hands out, at
  // least until forget().
  std::vector<Ref<ModData>> mods;
  std::unordered_set<std::string> paths;  // of pictures and sounds, or "ui://" and the name of a package
};
std::optional<Shared>& found() {
  static auto& all = *new std::optional<Shared>;
  return all;
}

// Paths are relative to "Resources/", as texts name them: "Resources/Example/bell.png" goes in as
// "Example/bell.png".
std::unordered_set<std::string> pathsOf(const ModData& mod) {
  std::unordered_set<std::string> paths;
  const std::string folder = mod.Path.str() + "/" + std::string(Resources);
  for (const std::string& file : filesBelow(folder)) paths.insert(file.substr(folder.size()));
  for (auto package : splitText(mod.UIPackage, ",")) paths.insert(std::string(Component) + std::string(package));
  return paths;
}

// A path is shared once a second mod brings it. Since pathsOf gives a set, a mod can't clash with
// itself.
const Shared& shared() {
  if (found()) return *found();
  Shared& all = found().emplace();
  std::unordered_set<std::string> known;
  for (auto& [name, mod] : ModsMgr::Instance->Mods) {
    if (!mod->get_IsActive()) continue;
    all.mods.push_back(mod);
    for (auto& path : pathsOf(*mod))
      if (!known.insert(path).second) all.paths.insert(path);
  }
  return all;
}

// Empty for a file of the game
std::string markOf(const std::string& file) {
  // The slash keeps a mod in "Mods/Bell" from claiming files of "Mods/Bells". The number is
  // written unsigned, since takeMark reads no minus sign.
  for (auto& mod : shared().mods)
    if (file.starts_with(mod->Path.str() + "/")) return formatText("~{0}/", unsigned(mod->Flag));
  return {};
}

// Where the path begins that ends here
size_t beginOf(std::string_view text, size_t end) {
  // Spaces inside a path belong to it, but those after a separator don't: in "a, b c/d.png" the
  // path begins at "b". Without a separator npos + 1 wraps to 0, the start of the text.
  const size_t before = text.substr(0, end).find_last_of("\"'<>;,|=()[]{}\t\r\n");
  return std::min(text.find_first_not_of(' ', before + 1), end);
}

}  // namespace

void SamePaths::forget() { found().reset(); }

std::string SamePaths::marked(const std::string& package, const std::string& file) {
  return shared().paths.contains(std::string(Component) + package) ? markOf(file) + package : std::string();
}

std::string SamePaths::mark(std::string text, const std::string& file) {
  auto& paths = shared().paths;
  const std::string own = paths.empty() ? "" : markOf(file);
  if (own.empty()) return text;
  // From the end, as what lies before stays in its place
  for (size_t at = text.find_last_of(".<:"); at != text.npos; at = at ? text.find_last_of(".<:", at - 1) : text.npos) {
    const std::string_view rest = std::string_view(text).substr(at);
    if (rest.starts_with("://") && at >= 2 && text.compare(at - 2, Component.size(), Component) == 0) {
      const size_t name = at + 3, end = text.find('/', name);
      if (end != text.npos && paths.contains(text.substr(at - 2, end - at + 2))) text.insert(name, own);
      continue;
    }
    std::string_view implied, extension;  // a talisman's picture is named without its extension
    // "Example/bell</Template>" is looked up as "Example/bell.png". If the extension is written
    // out, this lookup asks for "bell.png.png", and the dot is handled in its own turn.
    if (rest.starts_with(Template)) implied = ".png";
    for (auto each : Extensions)
      if (rest.starts_with(each)) extension = each;
    if (implied.empty() && extension.empty()) continue;
    const size_t begin = beginOf(text, at);
    const std::string path = text.substr(begin, at - begin).append(implied).append(extension);
    if (paths.contains(path)) text.insert(begin, own);
  }
  return text;
}

const ModData* SamePaths::takeMark(std::string& localpath) {
  if (!localpath.starts_with("Resources/~")) return nullptr;
  const char *begin = localpath.data() + Resources.size() + 1, *end = localpath.data() + localpath.size();
  unsigned number = 0;
  const auto [rest, error] = std::from_chars(begin, end, number);
  if (error != std::errc() || rest == end || *rest != '/') return nullptr;
  // In "Resources/~123/Example/bell.png" the slash after the number is at 14, so 15 - 10 = 5
  // characters go. The mark is gone even if no mod answers to the number, while a malformed one
  // stays in the path.
  localpath.erase(Resources.size(), size_t(rest + 1 - localpath.data()) - Resources.size());
  for (auto& mod : shared().mods)
    if (unsigned(mod->Flag) == number) return mod;
  return nullptr;
}

void SamePaths::choose(ModsMgr::Places& places, const ModData& mod) {
  // Drops the places of mods that don't fit, but only if a place of some mod remains that exists
  // on disk. Otherwise the list stays whole and false lets the next rule try. Places without a mod
  // are never dropped.
  const auto keep = [&](const std::function<bool(const ModData& other)>& fits) {
    const auto isOfOthers = [&](const ModsMgr::PathData& place) {
      const ModData* other = place.mod.empty() ? nullptr : ModsMgr::Instance->Mods.get(place.mod).get();
      return other && !fits(*other);
    };
    const bool any = std::ranges::any_of(
        places, [&](auto& place) { return !place.mod.empty() && !isOfOthers(place) && isThere(place.path); });
    if (any) std::erase_if(places, isOfOthers);
    return any;
  };
  // A mod with neither settings nor scripts is taken for a replacement of pictures, and may stand
  // in for the mod's own.
  const auto bringsOnlyPictures = [](const ModData& other) {
    return !isFolder(other.Path.str() + "/Settings") && !isFolder(other.Path.str() + "/Scripts");
  };
  keep([&](auto& other) { return &other == &mod || other.needs(mod.Name) || bringsOnlyPictures(other); }) ||
      keep([&](auto& other) { return mod.needs(other.Name); });
}

}  // namespace Tolvaran
