#pragma once
// How body cultivators fight: a leap at the enemy, a blow, a leap back; in defence they gather strength.
#include "fight/fabao_base.h"
#include "work/jobs/fight_jobs.h"

namespace Tolvaran {

enum class g_emBodyAttackState;

class JobBodyFighting : public JobFighting {
  GAME_CLASS(JobBodyFighting)
 public:
  SAVED Str nextpart;  // the weapon of the next blow; empty: any
  bool NoSpace = false;
  int waitidle = 0;

  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;

 private:
  g_emBodyAttackState CheckState() const;
  void leapBack(Thing* target, bool tired);
};

// The leap and the blow; what it hits depends on the kind.
class BodyBlow : public ToilBase {
  GAME_CLASS(BodyBlow)
 public:
  enum Phase { Leaping, Recovering, Striking = 11 };

  SAVED int step = Leaping;
  SAVED float stepkeep = 0;
  SAVED Str atkpart;

  void OnStepToil(float dt, KStateQUnit* unit) override;

 protected:
  virtual bool aim(Out<Vec3> at) = 0;  // false: it is gone
  virtual void hit() = 0;
  void leap(Vec3 at);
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
  void hit() override;
};

// Strikes down a treasure that attacks it.
class ToilBodyAttackFabao : public BodyBlow {
  GAME_CLASS(ToilBodyAttackFabao)
 public:
  SAVED int fbid = 0;

  ToilBodyAttackFabao() = default;
  explicit ToilBodyAttackFabao(const Str& part) { atkpart = part; }
  static bool attacks(FabaoBase* treasure);
  void OnEnterToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 protected:
  bool aim(Out<Vec3> at) override;
  void hit() override;

 private:
  FabaoBase* treasure() const;
};

class ToilBodyDefense : public ToilBase {
  GAME_CLASS(ToilBodyDefense)
 public:
  Str get_ToilAnimation() const override { return "TXhuiqi"; }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
};

}  // namespace Tolvaran
