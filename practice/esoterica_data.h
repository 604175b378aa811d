#pragma once
#include "core/object/in_out.h"
#include "defs/enums/element_kind.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_def.h"

namespace Tolvaran {

enum class g_emEsotericaUnitKind;

// A secret art as it is in this game.
class EsotericaData : public Object {
  GAME_CLASS(EsotericaData, RECORD)
 public:
  UNSAVED int V = 0;
  int Version = 0;
  Str Name;  // a number if it is made up, else that of its definition
  Str DisplayName;
  Str ValueDesc;
  g_emEsotericaType Type = {};
  g_emElementKind Element = {};
  g_emGongStageLevel GLevel = g_emGongStageLevel::Qi;
  int Exp = 0;  // to finish the book by studying it
  int Difficulty = 1;
  Str TID;     // its definition or template
  Str SValue;  // the fight skill made for it
  float Value = 0;
  int LvL = 0;
  bool Learned = false;
  Dict<int, float> NpcExp;
  bool IsSys = false;
  UNSAVED bool SkipUnlearned = false;

  UNSAVED Str get_Desc() const;
  int GetYinyang() const;
  int _GetRealDifficulty(g_emElementKind gongElement, InOut<int> relation) const;  // 0 none, 1 generating, 2 overcoming
  int GetRealDifficulty(g_emElementKind gongElement) const;
  Str GetRealDifficultyDesc(g_emElementKind gongElement) const;
  float NpcLearnIt(int npcid, float exp);
  float GetNpcExp(int npcid) const { return NpcExp.get(npcid); }
};

// What made-up arts are drawn from.
class EsotericaTemplateData : public EsotericaDef {
  GAME_CLASS(EsotericaTemplateData)
 public:
  static const Dict<int, Str>& valueWords();

  g_emEsotericaUnitKind Kind = {};
  Str PName;  // a property, skill, flag or base property
  List<float> Values;
  bool IsAddv = false;
  List<Str> MidNames;

  bool get_IsSysEsoterica() const override { return false; }
  float GetValue(int level) const;
  Str GetValueDesc(EsotericaData* data) const;
  Str GetEffectDesc(EsotericaData* data = nullptr, Npc* npc = nullptr) const override;
};

}  // namespace Tolvaran
