#pragma once
#include "lua/thing_lua_helper_base.h"

namespace Tolvaran {

class PlantThing;
class PlantYunYangTargetInfo;

// A spirit plant as its stories see it.
class PlantLuaHelper : public ThingLuaHelperBase {
  GAME_CLASS(PlantLuaHelper)
 public:
  PlantLuaHelper() = default;
  explicit PlantLuaHelper(PlantThing* plant) : plant_(plant) {}

  PlantThing* get_plant() const { return plant_; }
  Str GetName() const;  // of its definition
  float GetLing() const;
  void AddLing(float v);
  float GetLingSha() const;
  void AddLingSha(float diffValue);
  int GetGrowProgress() const;
  int GetHarvestProgress() const;
  PlantYunYangTargetInfo* GetYunYangTarget() const;
  void GetJiaoGanNpcList(Object* luaTable) const;  // enters the helpers of those under its influence, by their ids
  void AddMsg(const Str& txt, Rest objs = {});
  void TriggerStory(const Str& name);
  void AddSchoolScore(int type, float v) { addSchoolScore(type, v); }

 protected:
  Thing* thing() const override;

 private:
  Ref<PlantThing> plant_;
};

}  // namespace Tolvaran
