#pragma once

namespace Tolvaran {

class FabaoBase;
class Npc;
enum class g_emFaBaoTargetType;

// What a flying treasure can aim at: a fighter, or another treasure.
class IFaBaoTarget {
 public:
  virtual ~IFaBaoTarget() = default;
  virtual Object* asObject() = 0;
  virtual bool get_RandomizeTargetPos() = 0;  // attackers spread around it
  virtual int get_FB_Key() = 0;
  virtual Vec3 get_FB_TargetPos() = 0;
  virtual float get_FB_TargetHeight() = 0;
  virtual float get_FB_TargetAng() = 0;
  virtual g_emFaBaoTargetType get_FB_Type() = 0;
  virtual int get_FB_LockCount() = 0;  // treasures that hold it
  virtual void set_FB_LockCount(int count) = 0;
  virtual bool FB_IsVaild(Npc* from, bool checkmod) = 0;
  virtual bool FB_BeHit(FabaoBase* fabao) = 0;  // whether the strike landed
  virtual int get_FB_ID() = 0;
  virtual void AddFB_Lock(int id) = 0;
  virtual void RemoveFB_Lock(int id) = 0;
};

}  // namespace Tolvaran
