#pragma once
#include "practice/magic_base.h"
#include "things/item_thing.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class CommandMagicNormal;
enum class g_emNpcBasePropertyType;

// Pays for a magic, and keeps its caster still while it works. It succeeds however it ends.
class MagicToil : public ToilBase {
  GAME_CLASS(MagicToil)
 public:
  Ref<MagicDef> magic;

  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "absorbgong"; }

 protected:
  virtual void prepare() {}  // before it is paid for
  virtual void begin() {}    // paid for
  virtual void finish() {}   // also after it failed
  virtual bool paysItems() const { return false; }
  void watch(Thing* target, bool on);  // others see what is done to him

 private:
  bool affordable(MagicExtraCost* extra) const;
  bool payItems();
  void pay(MagicExtraCost* extra);
};

// A script does the work.
class ToilMagicNormal : public MagicToil {
  GAME_CLASS(ToilMagicNormal)
 public:
  Ref<Tolvaran::MagicBase> MagicBase;

  Str get_ToilAnimation() const override { return magic && !magic->Ani.empty() ? magic->Ani : Str("dazuo"); }
  void OnGetSaveData(SL_Toil* data) override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;

 protected:
  void prepare() override { makeScript(); }
  void begin() override;
  void finish() override;
  bool paysItems() const override { return true; }

 private:
  CommandMagicNormal* order() const;
  void makeScript();
  template <class F>
  void eachPerson(F use);
};

class ToilAbsorbLing : public MagicToil {
  GAME_CLASS(ToilAbsorbLing)
 public:
  enum Kind { Place, Drain, Consume, Draw, Draw2, Grow, Retreat, Puppet, SoulCrystal, LingPower, Reborn, DaoPower };

  SAVED int targetid = 0;
  SAVED float param = 0;  // years left of a retreat
  float CheckFabaoTime = 0;

  ToilAbsorbLing() = default;
  explicit ToilAbsorbLing(Thing* target) : targetid(target ? target->ID : 0) {}
  Str get_ToilAnimation() const override { return targetid ? "chuangong1" : "dazuo"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;

 protected:
  void begin() override;
  void finish() override;

 private:
  int kind() const;
  void drain(Npc* victim, float dt, KStateQUnit* unit);
  void consume(Npc* victim, KStateQUnit* unit);
  void draw(Thing* thing, float dt, KStateQUnit* unit);
  void retreat(float dt, KStateQUnit* unit);
  void makePuppet(ItemThing* item);
  bool powerUp(ItemThing* item);
};

class ToilAbsorbGong : public MagicToil {
  GAME_CLASS(ToilAbsorbGong)
 public:
  SAVED int targetid = 0;
  SAVED int targetthingid = 0;
  SAVED float param = 0;
  SAVED float savet = 0;

  ToilAbsorbGong() = default;
  ToilAbsorbGong(Npc* target, Thing* thing);
  Str get_ToilAnimation() const override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;

 protected:
  void begin() override;
  void finish() override;

 private:
  int kind() const;
  Npc* target() const;
  float GetAddP() const;  // more in evil places
  void progress(float more);
  void experience(float more);
  void kill(Npc* victim);
  bool once(Npc* him);  // what happens when the time is over; false: goes on
  void heal(Npc* him, g_emNpcBasePropertyType what, g_emNpcSpecailFlag mark);
  void cutParts(Npc* victim);
  void makeSpiritStones(KStateQUnit* unit);
  void makePuppet(Npc* corpse);
};

}  // namespace Tolvaran
