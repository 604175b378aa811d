#pragma once
#include "uikit/loader.h"

namespace Tolvaran {

// Shows what the game's own addresses name: things as their icons, files, pictures of the web, sprites by their path.
//   "thing://4,Wall,Item_Wood" (type, name, material)   "thingid://1234"   "res/Sprs/ui/icon_what"
class GMyLoader : public UI::Loader {
  GAME_CLASS(GMyLoader)
 public:
  static void install();  // from now on all loaders are of this class

  bool get_loaded() const { return get_texture(); }

  static void LoadWebCache(const Str& url);  // fetches it ahead, for all loaders
  static void SClear() { webCache.clear(); }

 protected:
  void loadExternal() override;

 private:
  void show(UI::Picture* picture);  // null: the load has failed
  void loadThing(std::string_view address);
  void loadThingOfWorld(std::string_view id);
  void loadSprite(std::string_view path, bool autoRelease);
  void loadWeb();

  static inline std::unordered_map<std::string, Ref<UI::Picture>> webCache;
  int flag_ = 0;  // counts the loads: an answer of the web to an older one comes too late
};

}  // namespace Tolvaran
