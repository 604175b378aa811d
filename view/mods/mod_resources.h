#pragma once
// The pictures and sounds in the folders "Resources" of the mods. Each is read when it is first wanted.

namespace Tolvaran {

struct ModResources {
  static void open();  // anew whenever other mods are in use
};

}  // namespace Tolvaran
