/*
 * Fills a developers' window from the "Tools" package: loads the package, creates the layout and
 * connects close button and drag area.
 */
#include "debug/console/tools_package.h"

#include "core/log/log.h"
#include "engine/app/folders.h"
#include "uikit/added_packages.h"
#include "uikit/package.h"

namespace Tolvaran {

Component* fillToolWindow(Window& window, const char* layout) {
  // Being static, this is tried once; after a failure each later call throws below, before the
  // window is touched.
  static const bool read = UI::AddedPackages::add("Tools", Engine::Folders::data() + "/ui/tools/tools.ui",
                                                  [](auto& fault) { KLog::Err("{0}", fault); });
  Component* pane = read ? UI::Package::create("Tools/" + std::string(layout)) : nullptr;
  if (!pane) throw std::runtime_error("the layout of the developers' windows is missing");
  window.set_contentPane(pane);
  window.set_closeButton(window.get_frame()->getChild("n5"));
  window.set_dragArea(window.get_frame()->getChild("dragArea"));
  return pane;
}

}  // namespace Tolvaran
