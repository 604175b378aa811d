#pragma once
#include "uikit/loader.h"

namespace Tolvaran {

// Shows what the game's own addresses name: things as their icons, files, pictures of the web, sprites by their path.
class GMyLoader : public UI::Loader {
  GAME_CLASS(GMyLoader)
 public:
  static void install();  // from now on all loaders are of this class

  static void SClear() { webCache.clear(); }

 protected:
  void loadExternal() override;

 private:
  void loadThing(std::string_view address, bool useLod);
  void loadThingOfWorld(std::string_view address);
  void loadSprite(std::string_view path, bool autoRelease);
  void loadWeb();

  static inline std::unordered_map<std::string, Ref<UI::Picture>> webCache;
  int flag_ = 0;  // of the latest web request: answers to older ones come too late
};

}  // namespace Tolvaran
