#pragma once

#include "practice/magic_base.h"
#include "things/item_thing.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class CommandMagicNormal;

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
  virtual bool takePaid() { return false; }  // whether it was paid for before
  void watch(Thing* target, bool on);        // others see what is done to him
  void letSee(Npc* him, bool on);
  static void takeFrom(ItemThing* stack, int count);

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
  bool takePaid() override;

 private:
  CommandMagicNormal* order() const;
  Str bearer() const;  // see scriptBearer
  void makeScript();
  template <class F>
  void eachPerson(F use);
};

}  // namespace Tolvaran
