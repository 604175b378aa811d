/*
 * Keeps named font looks in one table built on first use; references handed out by find() stay
 * valid when further names are added.
 */
#include "uikit/fonts.h"

namespace Tolvaran::UI {

static std::unordered_map<std::string, FontLook>& fonts() {
  static std::unordered_map<std::string, FontLook> all{{"body", {}}, {"default", {}}};
  return all;
}

const FontLook& FontLook::find(const std::string& name) {
  auto found = fonts().find(name);
  return found == fonts().end() ? fonts()["body"] : found->second;
}

void FontLook::set(const std::string& name, const FontLook& look) { fonts()[name] = look; }

}  // namespace Tolvaran::UI
