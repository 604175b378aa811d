/*
 * Moves a worker over a list of cells, one OnStepToil after another, until FinishUnit ends the
 * toil as done or failed. Each walking step renews the path if asked to, tests whether the worker
 * is near enough, lets decideFlight or planLeap put a door or a leap target in place of the next
 * cell, and then shifts him by speed times dt. The path index, flight flags and leap fields carry
 * over between steps, so a change between ground and air must also ask for a new path. Goal and
 * leap state are marked SAVED; path, door and lock are not.
 */
#pragma once
// Brings the worker to a cell, a position, a thing, or near enough to see something. It walks along a path; who can
// flies over longer distances and lands before rooms, and body cultivators leap.
#include "map/enums/path_end_mode.h"
#include "npc/npc.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class ToilGoto : public ToilBase {
  GAME_CLASS(ToilGoto)
 public:
  SAVED g_emPathEndMode Mode = {};
  SAVED Vec3 targetPos;  // zero: none
  SAVED int targetThingID = 0;
  SAVED int WorkKey = 0;    // a work space of the target building
  SAVED int beginkey = -1;  // a free cell near this one
  // At 0 or below arrived() is always false, and the walk ends by reaching the end of its path
  // instead.
  SAVED float minDis = 0;   // near enough
  SAVED bool MustSee = false;
  SAVED bool FogFind = false;
  SAVED bool follow = false;
  SAVED Str desc;
  SAVED bool movelock = false;  // others keep away from its end
  SAVED bool findpathflag = false;
  SAVED int pathIndex = 0;
  SAVED bool justfly = false;
  SAVED bool didfly = false;
  SAVED bool jumping = false;
  SAVED int jumptarget = 0;
  // While this is above 0, walk() does nothing but count it down.
  SAVED float jumpcd = 0;
  SAVED float jidao = 0;  // seconds it still lies after a fall
  // If set, leapTarget takes the planned cell without looking for a walkable one, and landIn
  // doesn't bring him down.
  SAVED bool bodyback = false;
  // Above 0 it replaces the npc's own speed; endLeap sets it back to 0.
  SAVED float lockspeed = 0;
  bool mustmove = false;
  List<int> path;
  int lockkey = 0;
  bool haspEnd = false;
  Vec3 pathEnd;
  float pathDistance = 0;
  // Where a flier lands to enter a room; kept during a flight and cleared on the ground, so the
  // search isn't repeated once it has succeeded.
  int doorkey = 0;
  int lastkey = 0;
  // Far enough in the past that the pause of 10 in wantsToFly is over at time 0: 0 - (-100) = 100.
  float lastfly = -100;
  float lastfollow = 0;
  // Starts as true and is set again with each path that walk() asks for, so Sprint is tried once
  // per such path.
  bool checkspr = true;
  bool waitfinish = false;
  bool stayInToil = false;  // steered by the player
  int dir = 0, dirx = 0, diry = 0;
  float monsterrun = 0;
  // 1 in the air, -1 on the ground, 0 before the first step, when there is nothing to compare
  // with.
  int npcflyprevframe = 0;

  ToilGoto() = default;
  ToilGoto(int gridkey, g_emPathEndMode peMode, const Str& des = {}, bool mustmove = false);
  ToilGoto(Vec3 pos, g_emPathEndMode peMode, const Str& des = {}, bool mustmove = false);
  ToilGoto(OrNull<Thing> thing, g_emPathEndMode peMode, int workkey, bool follow, const Str& des = {});
  static ToilGoto* GotoGrid(int gridkey, g_emPathEndMode peMode = g_emPathEndMode::OnPos, const Str& des = {});
  static ToilGoto* GotoPosition(Vec3 pos, g_emPathEndMode peMode = g_emPathEndMode::OnPos, const Str& des = {});
  static ToilGoto* GotoThing(Thing* thing, g_emPathEndMode peMode = g_emPathEndMode::Touch, int workkey = 0,
                             bool follow = false, const Str& des = {});
  static ToilGoto* GotoAndSeeThing(Thing* thing, float mindis);
  static ToilGoto* GotoAndSee(int key, float mindis);
  static ToilGoto* GotoFreeGrid(int begin, const Str& des = {});
  ToilGoto* SetMinDis(float dis);
  ToilGoto* SetFogFind(bool b);
  ToilGoto* SetMoveLock(bool b);
  // Searches nothing itself: walk() finds the path in its next step, after any pause of jumpcd.
  void FindPathFlag() { findpathflag = true; }

  Thing* get_targetThing() const;
  void set_targetThing(OrNull<Thing> t) { targetThingID = t ? t->ID : 0; }
  bool get_MustHitRealPosition() const;
  bool get_CustomFly() const { return npc->get_CustomFly(); }
  float get_movespeed() const { return lockspeed > 0 ? lockspeed : npc->GetSpeed(); }
  Vec3 GetTargetPosition();
  Vec3 GetPathEndPos() { return haspEnd ? pathEnd : GetTargetPosition(); }
  int GetNextPathGrid() const;
  List<int> GetCurPath() const;
  float PathDistince() const;
  bool FindPath(bool load = false);

  void Sprint();
  void RPGDash();
  void OnJumpFlyFinish(Thing* thing, const List<Value>& objs);
  void EnterFly();
  void LeaveFly();
  static void SetNpcPosition(Npc* npc, Vec3 position);
  static void SetNpcPosition(Npc* npc, int key);
  void FinishUnit(bool did, KStateQUnit* unit, bool force = false);
  static float FixSubSpeed(float speed, Npc* npc);

  Str get_ToilAnimation() const override { return "Run"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnAdd2Job() override;
  bool OnCheckCondition() override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetToilKey() override;
  Str GetDesc() override;

 private:
  struct Heading {
    Vec3 point;
    bool toDoor = false;
    bool stop = false;  // nothing more in this step
  };
  bool CanPassObstacle() const;
  bool leaping() const;  // a fighting body cultivator, whom rooms don't stop
  AreaRoom* roomAt(int key) const;
  AreaRoom* myRoom() const;
  int touchCell(BuildingThing* building, bool fromNpc) const;
  void lockEnd(int key);
  bool arrived(Vec3 end, int seenFrom) const;
  void walk(float dt, KStateQUnit* unit);
  bool mayGoOn(int next);
  void approach(Vec3 end, float dt, KStateQUnit* unit);
  void follow_(float dt, KStateQUnit* unit, Heading heading, Vec3 end);
  Heading decideFlight(Heading heading, Vec3 end, KStateQUnit* unit);
  bool wantsToFly(Vec3 end) const;
  bool sameRoomAhead(AreaRoom* room, Vec3 end) const;
  void takeOff();
  void landIn(AreaRoom* room, Vec3 end);
  int findDoor(int endKey);
  bool isLandingPlace(int key) const;
  Heading planLeap(Heading heading);
  int leapTarget(Vec3 to, float length) const;
  void endLeap();
  bool fall(float dt);
  void MonsterRun(float speed, float dt, Vec3 target, bool face);
  void steer(float dt);
  void listen(bool on);
};

}  // namespace Tolvaran
