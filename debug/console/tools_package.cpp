#include "debug/console/tools_package.h"

#include "engine/app/folders.h"
#include "uikit/added_packages.h"
#include "uikit/package.h"

namespace Tolvaran {

Ref<UI::Component> createTool(const char* name) {
  static const bool read = UI::AddedPackages::add("Tools", Engine::Folders::data() + "/ui/tools/tools.ui");
  Ref<UI::Component> made = read ? UI::Package::create("Tools/" + std::string(name)) : nullptr;
  if (!made) throw std::runtime_error("the layout of the developers' windows is missing");
  return made;
}

}  // namespace Tolvaran
