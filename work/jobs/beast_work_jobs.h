/*
 * Declares jobs for gathering, hauling, healing and feeding. JobLsSpellWork is the shared frame
 * for gathering: it owns the list of toils and the saved progress, while its subclasses supply the
 * order type and the acts of reaping and removing. In each job OnInit passes the raw start values
 * to takeGiven, and given() names those values and their defaults. What a job must remember is
 * kept as numbers and text, with orders, patients and items as ids and not as pointers.
 */
#pragma once
// What a spirit beast does for the sect.
#include "work/jobs/job_base.h"

namespace Tolvaran {

class PlantThing;

// Carries out several orders on plants or rocks with one spell.
class JobLsSpellWork : public JobBase {
  GAME_CLASS(JobLsSpellWork)
 public:
  SAVED int morecut = 0;  // beyond the first
  SAVED List<int> cmdids = List<int>::make();

  HIDDEN void given(int more = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  // No default for these three: a subclass that leaves one out stays abstract and cannot be
  // created.
  virtual Str orderType() const = 0;
  virtual void reap(PlantThing* plant) = 0;
  virtual void remove(PlantThing* plant) = 0;
  // Optional; of the two subclasses here only JobLsCutoff fills it in.
  virtual void showWork(PlantThing*, bool /*on*/) {}
  // Only JobLsMine answers true.
  virtual bool sitsIfFar() const { return false; }
};

class JobLsMine : public JobLsSpellWork {
  GAME_CLASS(JobLsMine)
 public:
  static bool CanMine(Npc* npc);

 protected:
  Str orderType() const override { return "Mine"; }
  void reap(PlantThing* plant) override;
  void remove(PlantThing* plant) override;
  bool sitsIfFar() const override { return true; }
};

class JobLsCutoff : public JobLsSpellWork {
  GAME_CLASS(JobLsCutoff)
 public:
  static bool CanCutOff(Npc* npc);

 protected:
  Str orderType() const override { return "Log"; }
  void reap(PlantThing* plant) override;
  void remove(PlantThing* plant) override;
  void showWork(PlantThing* plant, bool on) override;
};

class JobLsCarry : public JobBase {
  GAME_CLASS(JobLsCarry)
 public:
  SAVED int morecarry = 0;  // loads after the first

  // Without an argument morecarry is 0, which means a single load.
  HIDDEN void given(int more = 0) { morecarry = more; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

class JobLsCure : public JobBase {
  GAME_CLASS(JobLsCure)
 public:
  SAVED int tNpcId = 0;
  SAVED Str damage;  // "[Magic]": all that spells have done

  // Both defaults are empty, so the job can also be started without a patient or a wound.
  HIDDEN void given(GivenThing patient = {}, const Str& wound = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  static Npc* FindNearestNpcWithDamage(const Str& damage, int key);
  static Npc* FindNearestNpcWithMagicDamage(int key);
};

class JobLsFeedHim : public JobBase {
  GAME_CLASS(JobLsFeedHim)
 public:
  SAVED int npcid = 0;
  SAVED int itemid = 0;

  HIDDEN void given(GivenThing hungry = {}, GivenThing food = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
};

}  // namespace Tolvaran
