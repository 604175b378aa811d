/*
 * Builds a tree of menu entries. The long AddChild fills a new entry and hands it to the short
 * one, which links parent and child.
 */
#include "ui/windows/tools/gm_menu_data.h"

namespace Tolvaran {

GM_MenuData* GM_MenuData::AddChild(GM_MenuData* md) {
  if (Childs.isNull()) Childs = List<Ref<GM_MenuData>>::make();
  Childs.Add(md);
  md->parent = this;
  // Returning this entry lets calls be chained to add siblings, not deeper levels.
  return this;
}

GM_MenuData* GM_MenuData::AddChild(const Str& name, const Command& action, const Value& param, const Str& desc,
                                   const Str& icon, bool buildmap, const std::optional<Color>& iconcolor,
                                   const Value& texture, g_emSelectMode selectMode, const Value& param2, int type,
                                   int npctype) {
  // The Ref keeps the new entry alive until Childs holds it too.
  Ref<GM_MenuData> child = new GM_MenuData(name, action);
  child->param = param;
  child->desc = desc;
  child->icon = icon;
  child->BuildMap = buildmap;
  child->iconcolor = iconcolor;
  child->texture = as<UI::Picture>(texture.toObject());
  child->selectMode = selectMode;
  child->param2 = param2;
  child->type = type;
  child->npctype = npctype;
  return AddChild(child);
}

}  // namespace Tolvaran

#include "ui/windows/tools/gm_menu_data.inc"
