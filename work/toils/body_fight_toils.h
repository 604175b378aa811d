#pragma once
// The moves of body cultivators in a fight: a leap and a blow, a leap back, a stand in defence.
#include "fight/fabao_base.h"
#include "work/toils/body_arts.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

class BPAttitudeDef;
class BodyPractice;

BodyPractice* bodyOf(Npc* npc);
BPAttitudeDef* attitudeOf(Npc* npc);
bool mustDefend(Npc* npc);

// The leap and the blow; what it hits depends on the kind.
class BodyBlow : public ToilBase {
  GAME_CLASS(BodyBlow)
 public:
  enum Phase { Leaping, Recovering, Striking = 11 };

  SAVED int step = Leaping;
  SAVED float stepkeep = 0;
  SAVED Str atkpart;

  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;

 protected:
  virtual bool aim(Out<Vec3> at) = 0;         // false: it is gone
  virtual float height(float way) const = 0;  // of the figure after this part of the leap
  virtual Str hit() = 0;                      // the super part that struck
  virtual float longestBlow() const = 0;
  void leap(Vec3 at);

 private:
  void strike(Vec3 at);

  float whole_ = 0;  // of the leap, in seconds
  FigureLift lift_;
};

class ToilBodyAttack : public BodyBlow {
  GAME_CLASS(ToilBodyAttack)
 public:
  ToilBodyAttack() = default;
  explicit ToilBodyAttack(const Str& part) { atkpart = part; }
  void OnEnterToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 protected:
  bool aim(Out<Vec3> at) override;
  float height(float way) const override;
  Str hit() override;
  float longestBlow() const override { return 0.3f; }
};

// Strikes down a treasure that attacks it.
class ToilBodyAttackFabao : public BodyBlow {
  GAME_CLASS(ToilBodyAttackFabao)
 public:
  SAVED int fbid = 0;

  ToilBodyAttackFabao() = default;
  explicit ToilBodyAttackFabao(const Str& part) { atkpart = part; }
  static bool attacks(int treasure);
  void OnEnterToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 protected:
  bool aim(Out<Vec3> at) override;
  float height(float way) const override;
  Str hit() override;
  float longestBlow() const override { return 0.1f; }

 private:
  FabaoBase* treasure() const;
};

class ToilBodyBack : public ToilBase {
  GAME_CLASS(ToilBodyBack)
 public:
  SAVED int key = 0;
  SAVED float kt = 0;  // seconds of the leap

  ToilBodyBack() = default;
  explicit ToilBodyBack(int cell) : key(cell) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 private:
  FigureLift lift_;
};

class ToilBodyDefense : public ToilBase {
  GAME_CLASS(ToilBodyDefense)
 public:
  Str get_ToilAnimation() const override { return "TXhuiqi"; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnBodyFightDef(Thing* thing, const List<Value>& objs);
  Str GetDesc() override;

 private:
  void listen(bool on);
};

}  // namespace Tolvaran
