#pragma once
// Ways to enjoy oneself: definitions, and what each NPC has of them.
#include "defs/fun_def.h"

namespace Tolvaran {

class JobBase;
class Npc;

class FunBase : public Object {
  GAME_CLASS(FunBase)
 public:
  int ID = 0;  // among its NPC's
  Ref<Tolvaran::FunDef> FunDef;

  virtual Ref<JobBase> TryGetJob(Npc*, const Value& /*param*/ = {}) { return nullptr; }
  virtual void OnInit() {}
  void InitDef(Tolvaran::FunDef* d) { FunDef = d; }
  void Init() { OnInit(); }
};

class FunLookAtSky : public FunBase {
  GAME_CLASS(FunLookAtSky)
 public:
  Ref<JobBase> TryGetJob(Npc* npc, const Value& param = {}) override;
};

class FunDance : public FunBase {
  GAME_CLASS(FunDance)
 public:
  Ref<JobBase> TryGetJob(Npc* npc, const Value& param = {}) override;
};

class FunPlayWithBuilding : public FunBase {
  GAME_CLASS(FunPlayWithBuilding)
 public:
  Ref<JobBase> TryGetJob(Npc* npc, const Value& param = {}) override;
};

class FunDefine : public Object {
  GAME_CLASS(FunDefine)
 public:
  static inline Ref<FunDefine> Instance;
  static inline Dict<Str, Ref<FunDef>> sFunDefs;

  void Init();
  Dict<Str, Ref<FunDef>> get_FunDefs() const { return sFunDefs; }
  FunDef* GetDef(const Str& name);  // completed from its parents
  Ref<FunBase> CreateFun(const Str& name);
};

}  // namespace Tolvaran
