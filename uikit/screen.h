#pragma once
#include "uikit/package.h"

namespace Tolvaran::UI {

class GUIScreen : public Object {
  GAME_CLASS(GUIScreen)
 public:
  // Whether the sides of the screen stay dark. Never: the layouts fill any width.
  static bool NeedBlackArea() { return false; }
};

// The package as scripts see it. They find elements with getChild.
class Components : public Object {
  GAME_CLASS(Components)
 public:
  static Component* create(const Str& nameOrUrl) { return Package::createForScript(nameOrUrl); }
};

}  // namespace Tolvaran::UI
