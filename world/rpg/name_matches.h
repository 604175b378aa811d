#pragma once
// Each world numbers the arts and spells that it makes up by itself. These say which name has become which.

namespace Tolvaran {

class NameMatches : public Object {
  GAME_CLASS(NameMatches)
 public:
  // The old name is the one at home, after any number of maps. What was got on the way has none, whatever it is called.
  void AddMatch(const Str& old, const Str& newv) {
    pending_.toNew[old] = newv, pending_.toOld[newv] = committed_.toOld ? committed_.toOld.get(old) : old;
  }
  // The last map's names say nothing about this one's. Without any old names, everything was got on the way.
  void BeginMap() { pending_ = {nullptr, Dict<Str, Str>::make()}, committed_.toNew = nullptr; }
  Str GetNew(const Str& old) const { return pending_.toNew.get(old, committed_.toNew.get(old)); }
  Str GetOld(const Str& newv) const { return pending_.toOld.get(newv, committed_.toOld.get(newv)); }
  void MatchFinish() { committed_ = std::exchange(pending_, {}); }

 private:
  struct Pairs {
    Dict<Str, Str> toNew, toOld;
  };
  Pairs committed_, pending_;
};

class PackNpcEsoAndSkillR : public Object {
  GAME_CLASS(PackNpcEsoAndSkillR)
 public:
  Ref<NameMatches> Eso = new NameMatches;
  Ref<NameMatches> Skill = new NameMatches;

  void AddMatchEso(const Str& oldv, const Str& newv) { Eso->AddMatch(oldv, newv); }
  void AddMatchSkill(const Str& oldv, const Str& newv) { Skill->AddMatch(oldv, newv); }
  // Without a match: null, or the name itself.
  Str GetNewEso(const Str& oldv, bool cannull) const { return orItself(Eso->GetNew(oldv), oldv, cannull); }
  Str GetNewSkill(const Str& oldv, bool cannull) const { return orItself(Skill->GetNew(oldv), oldv, cannull); }
  Str GetOldEso(const Str& newv, bool cannull) const { return orItself(Eso->GetOld(newv), newv, cannull); }
  Str GetOldSkill(const Str& newv, bool cannull) const { return orItself(Skill->GetOld(newv), newv, cannull); }
  void BeginMap() { Skill->BeginMap(), Eso->BeginMap(); }
  void MatchFinish() { Skill->MatchFinish(), Eso->MatchFinish(); }

 private:
  static Str orItself(const Str& match, const Str& name, bool cannull) {
    return match.empty() && !cannull ? name : match;
  }
};

// The made-up arts and spells that a party had when it set out.
class PackNpcEsoAndSkillAnalysis : public Object {
  GAME_CLASS(PackNpcEsoAndSkillAnalysis)
 public:
  Set<Str> Esotericas = Set<Str>::make();
  Set<Str> Skills = Set<Str>::make();
};

}  // namespace Tolvaran
