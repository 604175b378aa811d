/*
 * Keeps the one screen that adventures draw on and passes the calls of map scripts to it. The
 * interface puts its own screen in with Set; until then the base class answers, mostly by doing
 * nothing. Skill buttons are known by the id that AddMapSkillBtn returns, which the script hands
 * back to change, use or remove them.
 */
#include "world/rpg/adventure_screen.h"

#include "core/random/guid.h"
#include "npc/npc.h"
#include "things/thing.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

Ref<AdventureScreen>& current() {
  // The holder is created on first use and never destroyed, so it can still be reached while other
  // statics are being torn down.
  static auto& screen = *new Ref<AdventureScreen>(new AdventureScreen);
  return screen;
}

}  // namespace

AdventureScreen& AdventureScreen::Get() { return *current(); }
// Null is replaced by a new base screen, so Get has something to dereference.
void AdventureScreen::Set(const Ref<AdventureScreen>& screen) { current() = screen ? screen : make<AdventureScreen>(); }
Thing* AdventureScreen::SelectedThing() { return RPGMapMgr::leader(); }

// --- What scripts call ---

void RPGMapMgr::ShowMapTitle(const Str& title, const Str& desc, float showtime) {
  current()->ShowMapTitle(title, desc, showtime);
}

Str RPGMapMgr::AddMapSkillBtn() {
  Str uid = newGuid();
  current()->AddMapSkillBtn(uid);
  return uid;
}
void RPGMapMgr::RemoveMapSkillBtn(const Str& uid) { current()->RemoveMapSkillBtn(uid); }
void RPGMapMgr::SetName(const Str& uid, const Str& skillname) { current()->SetMapSkillName(uid, skillname); }
void RPGMapMgr::SetTip(const Str& uid, const Str& skilltip) { current()->SetMapSkillTip(uid, skilltip); }
void RPGMapMgr::SetIcon(const Str& uid, const Str& skillicon) { current()->SetMapSkillIcon(uid, skillicon); }
void RPGMapMgr::SetCanUse(const Str& uid, bool skilluse) { current()->SetMapSkillCanUse(uid, skilluse); }
void RPGMapMgr::SetPercent(const Str& uid, float percent) {
  // A percent of exactly -1 leaves the button as it is; other values, 0 included, are passed on.
  if (percent != -1) current()->SetMapSkillPercent(uid, percent);
}
void RPGMapMgr::SetSkillCD(const Str& uid, float cd) { current()->SetMapSkillSkillCD(uid, cd); }
void RPGMapMgr::UseMapSkill(const Str& uid) {
  // The base screen says yes to any id, so without windows the script's UseMapSkill is always
  // called.
  if (current()->GetMapSkillCanUse(uid)) DoRPGLua("UseMapSkill", {uid});
}

void RPGMapMgr::SetCountDown(double timer, const Str& title, const Str& tips, const Str& endtips) {
  current()->SetCountDown(timer, title, tips, endtips);
}
void RPGMapMgr::HideCountDown() { current()->HideCountDown(); }

Ref<RPGMapMgr::TimeData> RPGMapMgr::GetTimeData(float Second) {
  auto take = [&](float unit) {
    int count = int(std::floor(Second / unit));
    Second = std::fmod(Second, unit);
    return count;
  };
  auto time = make<TimeData>();
  // Each take leaves the rest in Second, so the units must go from large to small. 93784 gives 1
  // day and leaves 7384, then 2 hours and 184, then 3 minutes and 4 seconds.
  time->Day = take(24 * 60 * 60);
  time->Hour = take(60 * 60);
  time->Minute = take(60);
  time->Second = Second;
  return time;
}

void RPGMapMgr::HideRPGThingInfo() { current()->ShowThingInfo(nullptr); }
void RPGMapMgr::ShowRPGThingInfo(Thing* thing) { current()->ShowThingInfo(thing); }

}  // namespace Tolvaran

#include "world/rpg/adventure_screen.inc"
