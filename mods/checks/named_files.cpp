/*
 * Finds pictures and sounds that a text names by path and that can't be found, and words a remark
 * for each. lackOf judges a single path: it looks up pictures among the game's assets, and files
 * by their extension under Resources/. addLacksOfScript cuts quoted paths out of a script, passes
 * them to lackOf and keeps only the remarks that no mod's own files refute. The list of pictures
 * is fetched when first needed and then serves all later suggestions.
 */
#include "mods/checks/named_files.h"

#include <algorithm>
#include <array>

#include "core/files/there.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "engine/assets/assets.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

bool isPictureOrSound(std::string_view path) {
  return std::ranges::any_of(std::array{".png", ".jpg", ".jpeg", ".ogg"},
                             [&](auto extension) { return path.ends_with(extension); });
}

const std::vector<std::string>& NamedFiles::pictures() {
  if (pictures_.empty()) pictures_ = Engine::Assets::pictures();
  return pictures_;
}

// An icon's name ends with its colour, as in icon/honey-jar/e0b060, and only some colours exist.
std::string NamedFiles::pictureMeant(const std::string& name) {
  constexpr std::string_view Icons = "icon/";
  // Here 0 marks a name that is no icon, and npos an icon without a colour. In
  // icon/honey-jar/e0b060 the second slash is at 14, so the search below is for icon/honey-jar/ in
  // any colour.
  const size_t end = name.starts_with(Icons) ? name.find('/', Icons.size()) : 0;
  const std::string meant = end == name.npos ? "" : didYouMean(name, pictures());
  if (!meant.empty() || end == 0) return meant;
  const std::string icon = name.substr(0, end) + "/";
  auto known = std::ranges::find_if(pictures(), [&](auto& picture) { return picture.starts_with(icon); });
  return known == pictures().end() ? didYouMean(name, pictures()) : "; did you mean " + *known + "?";
}

std::string NamedFiles::lackOf(std::string_view path) {
  const std::string name = lowerCase(std::string(path));
  // Without a list of pictures nothing can be called missing, so such names pass.
  if (name.starts_with("res/sprs/") || name.starts_with("icon/"))
    return pictures().empty() || Engine::Assets::exists(path)
               ? std::string()
               : formatText("there is no picture {0}{1}", path, pictureMeant(name));
  if (isPictureOrSound(path) && ModsMgr::Instance->GetFileExist("Resources/" + std::string(path)).isNull())
    return formatText("there is no file Resources/{0}", path);
  return {};
}

// A script may ask for what another mod has, which is off for now.
static bool isAnyMods(std::string_view path) {
  for (auto& [key, mod] : ModsMgr::Instance->AllMods)
    if (isThere(mod->Path.str() + "/Resources/" + std::string(path))) return true;
  return false;
}

// Those that a script writes out whole, as the picture of a button. Names without a folder are those of a layout.
void NamedFiles::addLacksOfScript(std::string_view text, std::vector<std::string>& lacks) {
  // The step is empty because the body moves start behind the closing quote; otherwise that quote
  // would open the next text.
  for (size_t start = text.find_first_of("'\""); start != text.npos; start = text.find_first_of("'\"", start)) {
    const size_t end = text.find(text[start], start + 1);
    if (end == text.npos) return;
    const std::string_view path = text.substr(start + 1, end - start - 1);
    // A text beside ".." is only a piece of a path, as in 'icon/tea/' .. colour, and can't be
    // looked up.
    const bool isJoined =
        trimmed(text.substr(0, start)).ends_with("..") || trimmed(text.substr(end + 1)).starts_with("..");
    if (!isJoined && path.find('/') != path.npos && path.find_first_of(": ") == path.npos)
      if (auto lack = lackOf(path); !lack.empty() && !isAnyMods(path)) lacks.push_back(lack);
    start = end + 1;
  }
}

}  // namespace Tolvaran
