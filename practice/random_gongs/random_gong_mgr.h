#pragma once
// Gongs that are made up during play: those of strangers and of other sects. Each is known by a seed, from which it is
// built when somebody first asks for it.
#include "defs/enums/gong_kind.h"
#include "practice/random_gongs/r_gong_info.h"

namespace Tolvaran {

class GongDef;
class NpcSkillTreeDef;
class RandomGongDef;
class TextName;
namespace SaveLoad {
class SL_GAME;
class SL_RandomG;
}  // namespace SaveLoad

class RandomGongMgr : public Object {
  GAME_CLASS(RandomGongMgr)
 public:
  void LoadSetting();
  RandomGongDef* GetRule(const Str& ruleName = {}) const;  // the first one, if there is none of this name
  int gLevel2MinGongLv(int gLevel, RandomGongDef* rule = nullptr) const;  // the lowest level that reaches a stage

  // Null if the rule is faulty; the log tells why.
  GongDef* Random(const Str& ruleName = {}, RandomRuleInfo* extra = nullptr, bool stay = false);
  GongDef* RestoreGong(const Str& name, OrNull<RGongInfo> rGongInfo);
  // A gong of another game under a new name. Keeping its record is the caller's business.
  GongDef* ImportOutRGong(RGongInfo* rGongInfo, Out<Ref<RGongInfo>> nginfo);
  void RemoveGongDef(const Str& name);

  // While a game loads, the answer is an empty gong that is filled afterwards.
  GongDef* GetGongDef(const Str& name);
  List<Str> GetGongTree(const Str& name);
  NpcSkillTreeDef* GetSkillTreeDef(const Str& name);
  RGongInfo* GetRGongInfo(const Str& gname) const { return m_dicRGongInfo.get(gname); }

  // What a seed gives is drawn anew at each load, by its place among the words. So a game draws from as many as there
  // were when it first did: more of them, in a translation or an update, name nothing anew.
  HIDDEN List<Str> asKnown(const Str& line, const List<Str>& words, int labels = 0);

  static bool CheckSchool(int school) { return school >= 1 && school <= BodySchool; }
  List<Str> GetSchoolGongs(int schoolId, const Str& rule = {});
  Str RandomSchoolGong(int schoolId, int gonglv = 0, const Str& rule = {}, g_emGongKind gongkind = {});
  void CreateSchoolGongs();

  void Save(SL_GAME* data);
  void Load(SL_GAME* data);
  void Load(SL_RandomG* RandomG);
  HIDDEN void addFrom(SL_RandomG* journey);  // those that were made up on the way
  void AfterLoad();

 private:
  static constexpr int BodySchool = 12;

  Str GetNextGongName();
  Str reserve(int seed, const Str& rule, RandomRuleInfo* extra, bool stay);
  GongDef* built(const Str& name);
  Set<Str> usedGongs() const;
  const Dict<Str, int>& magicRows();

  static inline Dict<Str, Ref<RandomGongDef>> RGRule;
  static inline Ref<RandomGongDef> DefaultRule;

  Dict<int, List<Str>> schoolGongs = Dict<int, List<Str>>::make();
  Dict<Str, Ref<RGongInfo>> m_dicRGongInfo = Dict<Str, Ref<RGongInfo>>::make();
  Dict<Str, Ref<GongDef>> m_dicGetGongDefBeforeLoad;
  Dict<Str, Ref<GongDef>> m_dicGongDef;  // null for those that can't be built
  Dict<Str, Ref<NpcSkillTreeDef>> m_dicSkillTreeDef;
  Dict<Str, List<Str>> m_dicGongSkillTree;
  Dict<Str, Ref<TextName>> m_dicTextName;
  Dict<Str, int> magicRows_;
  Dict<Str, int> wordCounts_ = Dict<Str, int>::make();
  int MID = 0;
  bool HasLoad = false;  // all gongs of this game are known, and all arts
};

}  // namespace Tolvaran
