#pragma once
#include "core/object/fn.h"
#include "defs/enums/select_mode.h"
#include "uikit/picture.h"

namespace Tolvaran {

// An entry of a menu that the tool window shows: something to do, further entries, or both.
class GM_MenuData : public Object {
  GAME_CLASS(GM_MenuData)
 public:
  using Command = Action<GM_MenuData*>;  // is given the entry that was clicked

  List<Ref<GM_MenuData>> Childs;  // null until the first is added
  Str name;
  Str desc;
  Str icon;
  std::optional<Color> iconcolor;  // none: white
  NAME("Action") Command Action_;
  Value param, param2;
  bool BuildMap = false;  // with the window's choices for painting
  Ref<GM_MenuData> parent;
  HIDDEN Ref<UI::Picture> texture;  // instead of the icon
  g_emSelectMode selectMode = {};   // how the brush works; None: as chosen in the window
  int type = 0;                     // the window's page with the choices for this entry
  int npctype = 0;                  // levels of the people: 0 none, 1 those of cultivators, 2 those of beasts

  GM_MenuData() = default;
  GM_MenuData(const Str& name, const Command& action) : name(name), Action_(action) {}

  // Adds an entry below this one, and returns this one, not the child.
  GM_MenuData* AddChild(GM_MenuData* md);
  GM_MenuData* AddChild(const Str& name, const Command& action, const Value& param = {}, const Str& desc = {},
                        const Str& icon = {}, bool buildmap = false, const std::optional<Color>& iconcolor = {},
                        const Value& texture = {}, g_emSelectMode selectMode = {}, const Value& param2 = {},
                        int type = 0, int npctype = 0);
};

}  // namespace Tolvaran
