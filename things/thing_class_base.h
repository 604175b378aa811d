#pragma once
#include "core/script/g_lua_table.h"

namespace Tolvaran {

class BuildingThing;
class Npc;
class Thing;

// The script instance that a definition's ClassName gives to each of its things. These stay, and live on, when it
// fails.
class ThingClassBase : public GLuaTable {
  GAME_CLASS(ThingClassBase)
 public:
  Ref<Thing> bind;
  HIDDEN Str name;  // with its mod

  void Init(Thing* t);
  void PutDown();
  void PickUp();
  void Step(float dt);
  void Death();
  void AfterLoad();
  void LoadData(const Str& txt);
  void BeProduced(Npc* npc, BuildingThing* building);
  HIDDEN static ScriptBearer bearer(Thing* thing);
  HIDDEN static void begin(Thing* thing);  // of one that was loaded without its class, see isComingHome
  HIDDEN void passTo(Thing* other);        // to which it belongs from now on; the former one still shows it
  HIDDEN static Str textFor(Thing* thing);
  HIDDEN static bool isAwaited(const Thing* thing);  // its mod is off, and there is something for it to read

 protected:
  void OnDestory() override;

 private:
  void act(const char* operation, std::initializer_list<Value> arguments = {});
};

}  // namespace Tolvaran
