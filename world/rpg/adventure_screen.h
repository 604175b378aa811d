#pragma once

namespace Tolvaran {

class DlgDef;
class Npc;
class Thing;

// What an adventure asks of its screen. This is the version without windows; the interface derives from it and sets
// its own.
class AdventureScreen : public Object {
  GAME_CLASS(AdventureScreen)
 public:
  static AdventureScreen& Get();
  static void Set(const Ref<AdventureScreen>& screen);  // null: back to this one

  virtual void Show() {}  // with the map's mode, in which every way of moving is allowed
  virtual void Hide() {}
  virtual void ShowParty(Npc* /*leader*/, const List<Ref<Npc>>& /*all*/) {}  // the leader is selected afterwards
  virtual void ShowMapTitle(const Str& /*title*/, const Str& /*desc*/, float /*seconds*/) {}
  virtual void ShowMapInfo(const Str& /*title*/, const Str& /*desc*/, const Str& /*content*/) {}
  virtual void ShowDialog(DlgDef*, Npc* /*player*/, Thing* /*target*/) {}
  virtual void ShowThingInfo(OrNull<Thing>) {}  // null empties the panel
  virtual Thing* SelectedThing();               // the leader, if nothing else is
  virtual void ToDefaultMode() {}               // the map has got, or lost, somebody whom the player steers alone

  // Buttons that a map's script gives their meaning. Unknown ids are ignored.
  virtual void AddMapSkillBtn(const Str& /*uid*/) {}
  virtual void RemoveMapSkillBtn(const Str& /*uid*/) {}
  virtual void SetMapSkillName(const Str& /*uid*/, const Str&) {}
  virtual void SetMapSkillTip(const Str& /*uid*/, const Str&) {}
  virtual void SetMapSkillIcon(const Str& /*uid*/, const Str&) {}
  virtual void SetMapSkillCanUse(const Str& /*uid*/, bool) {}
  virtual void SetMapSkillPercent(const Str& /*uid*/, float) {}
  virtual void SetMapSkillSkillCD(const Str& /*uid*/, float /*seconds*/) {}
  virtual bool GetMapSkillCanUse(const Str& /*uid*/) { return true; }

  virtual void SetCountDown(double /*realSeconds*/, const Str& /*title*/, const Str& /*tips*/, const Str& /*endtips*/) {
  }
  virtual void HideCountDown() {}
};

}  // namespace Tolvaran
