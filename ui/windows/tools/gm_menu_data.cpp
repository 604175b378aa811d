#include "ui/windows/tools/gm_menu_data.h"

namespace Tolvaran {

GM_MenuData* GM_MenuData::AddChild(GM_MenuData* md) {
  if (Childs.isNull()) Childs = List<Ref<GM_MenuData>>::make();
  Childs.Add(md);
  md->parent = this;
  return this;
}

GM_MenuData* GM_MenuData::AddChild(const Str& name, const Command& action, const Value& param, const Str& desc,
                                   bool buildmap) {
  Ref<GM_MenuData> child = new GM_MenuData(name, action);
  child->param = param;
  child->desc = desc;
  child->BuildMap = buildmap;
  return AddChild(child);
}

}  // namespace Tolvaran

#include "ui/windows/tools/gm_menu_data.inc"
