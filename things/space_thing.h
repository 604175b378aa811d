#pragma once
#include "things/thing.h"

namespace Tolvaran {

class AreaBase;

// One cell of a storage area, or the bearer of commands on an empty cell.
class SpaceThing : public Thing {
  GAME_CLASS(SpaceThing)
 public:
  SAVED int ParentAreaID = 0;
  SAVED Str LockDefName;  // the only item it takes
  SAVED bool LockCantStack = false;
  int CMDCount = 0;
  int Index = 0;  // in its area's list
  Ref<Thing> _thing;

  SpaceThing() = default;
  SpaceThing(Map* map, g_emThingType type) : Thing(type, map) {}

  AreaBase* get_ParentArea() const;
  void set_ParentArea(AreaBase* area);
  Thing* get_CurThing() const { return _thing; }
  void set_CurThing(OrNull<Thing> t);
  Str get_LockThingDefName() const;
  ThingDef* get_LockThingDef() const;
  void set_LockThingDef(OrNull<ThingDef> def);
  bool get_LockThingCantStack() const { return _thing ? !_thing->get_CanStack() : LockCantStack; }
  void set_LockThingCantStack(bool v) { LockCantStack = v; }

  void PutInThing(Thing* t, bool fromdrop = false);
  HIDDEN bool hasRoomFor(Thing* t) const;
  HIDDEN bool takesMore() const;  // nothing keeps goods from joining what lies here
  void PickOutThing(int count);
  void UpdateLock();
  void InitArea(AreaBase* area) { set_ParentArea(area); }
  Command* AddSpaceCommand(const Str& name, const List<Value>& objs = {});
  void SpaceCommandFinished(bool ok);

  void OnAfterLoad(SL_Thing* data) override;
  void OnPutToGround() override;
  void OnInit(ThingDef* def, bool load) override;
  void OnStep(float dt) override;

 private:
  int capacityFor(Thing* t) const;
  void follow(Command* cmd);
};

}  // namespace Tolvaran
