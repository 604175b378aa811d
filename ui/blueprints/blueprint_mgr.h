#pragma once
// All blueprints: the game's own, those of mods, and the player's, which outlast his games. Each is a folder with
// "Content.json" and a picture. What can't be written or deleted stays as it was, and the player is told.
#include "ui/blueprints/blueprint_data.h"

namespace Tolvaran {

class Thing;
namespace Engine {
class Texture;
}

class BlueprintMgr : public Object {
  GAME_CLASS(BlueprintMgr)
 public:
  static inline Dict<int, Ref<BlueprintData>> blueprintdatadic;  // by id

  static BlueprintMgr* get_Instance();
  static Str get_modpath();  // the player's folder
  static Str get_SubPath();  // below it, a mod's or the game's: one for Chinese, one for all other languages
  static void InitBlueprintData();
  static void UpInfoJson();  // the player's folder is a mod; this writes its record

  static BlueprintData* GetBlueprintData(int key);  // null is logged
  static bool CheakExist(int key) { return blueprintdatadic.ContainsKey(key); }

  // The keys are the lower left and the upper right cell. Null if it can't be kept.
  HIDDEN static BlueprintData* CreatBlueprint(int beginkey, int lastkey, const List<Ref<Thing>>& buildings,
                                              const List<int>& floorkeys, const Str& displayname, const Str& des,
                                              Engine::Texture* tex, bool getItem, int sort);
  // Changes only the player's own blueprints. An order number below 1 keeps the old one.
  static bool ModifyBlueprintInfo(int key, const Str& newname, const Str& newdes, int sort);
  static bool RemoveBlueprintData(int key);

  HIDDEN static std::string write(const BlueprintData& blueprint, const std::string& folder);  // what went wrong
  // With the parts that its file has: scripts can change the stored ones, and the player hands it on. Throws.
  HIDDEN static Ref<BlueprintData> copyOf(const BlueprintData& stored);
};

}  // namespace Tolvaran
