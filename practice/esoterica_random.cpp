// Secret arts that are made up during play, and their names.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/element_kind.h"
#include "fight/enums/fight_skill_kind.h"
#include "fight/enums/skill_shape.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "npc/population/noted_lists.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "practice/random_gongs/text_name.h"
#include "world/people/jianghu_mgr.h"

namespace Tolvaran {

using Unit = g_emEsotericaUnitKind;
// Passed to the draws that make an art. RandomName takes its random type from the caller instead.
constexpr auto OWN = GMathUtl::RandomType::emEsoterica;

// Kinds whose arts carry an amount worked out from the template's values; arts of other kinds made
// without a skill have the Value 1.
static bool hasAmount(Unit kind) { return kind == Unit::Property || kind == Unit::SkillExp || kind == Unit::FiveBase; }

// --- Names ---

TextName& EsotericaMgr::words(const char* table) {
  // known refers to the slot in words_, so each table is created at its first use and then kept
  // for the manager's life.
  Ref<TextName>& known = words_[table];
  if (!known) known = new TextName("Settings/Display/EsotericaName/" + std::string(table) + ".txt", OWN);
  return *known;
}

// Rows are counted from 1 here and from 0 in TextName.
Str EsotericaMgr::word(const char* table, int row, RandomType rt) { return words(table).any(row - 1, rt); }

List<Str> EsotericaMgr::middleNames(const EsotericaTemplateData& from) {
  if (!NotedLists::countFor(OWN) || !PracticeMgr::Instance) return from.MidNames;
  return PracticeMgr::Instance->RGongMgr->asKnown(from.Name, from.MidNames);
}

Str EsotericaMgr::RandomName(Element element, int glevel, g_emEsotericaType type, const List<Str>& midnames,
                             Unit eskind, RandomType rt) {
  Str prefix = "";
  // The upper bound is excluded: 1 is an element prefix, 2 one by level, 3 a story. Without an
  // element the draw starts at 2, and below level 4 there is no prefix.
  int from = glevel < 4 ? 0 : World::RandomRange(element == Element::None ? 2 : 1, 4, rt);
  if (from == 1) prefix = word("ElementPrefix", int(element), rt);
  // Levels 4 and 5 give row 1, 6 to 8 row 2, 9 to 11 row 3, and 12 gives row 4.
  if (from == 2) prefix = word("GongPrefix", std::clamp(int((float(glevel) + 0.5f) / 3), 1, 4), rt);
  if (from == 3) {
    prefix = word("StoryPrefix", 1, rt);
    auto sex = g_emNpcSex(World::RandomRange(1, 3, rt));
    const bool known = NotedLists::countFor(rt) && JianghuMgr::Instance;
    // Family and given name are both drawn, with the same sex, whether or not the story has a mark
    // for them.
    Str family = known ? JianghuMgr::Instance->drawName("Human", sex, true, rt)
                       : NpcMgr::Instance->GetRandomPrefixName("Human", sex, rt);
    Str given = known ? JianghuMgr::Instance->drawName("Human", sex, false, rt)
                      : NpcMgr::Instance->GetRandomSuffixName("Human", sex, rt);
    const std::pair<const char*, Str> persons[] = {
        {"[FNAME]", family}, {"[LNAME]", given}, {"[NAME]", TFMgr::Instance->GetNpcFullName(family, given)}};
    for (auto& [mark, name] : persons) prefix = replaceAll(prefix.str(), mark, name.str());
  }
  Str middle = midnames.empty() ? Str("") : midnames[World::RandomRange(0, midnames.Count(), rt)];
  Str suffix = "";
  // Four names in five get a suffix. Outside fight skills, three in ten of those come from row 1,
  // the others from the row after the type's number.
  if (World::RandomRate(0.8f, rt)) {
    if (eskind == Unit::FightSkill) {
      suffix = word("SkillSuffix", 1, rt);
    } else {
      suffix = word("Suffix", World::RandomRate(0.3f, rt) ? 1 : int(type) + 1, rt);
    }
  }
  std::vector<Str> words;
  // Empty parts are left out so that no separator stands beside a gap.
  for (auto& part : {prefix, middle, suffix})
    if (!part.empty()) words.push_back(part);
  return joinText(TFMgr::Instance->get_SpaceConnectStr().sv(), words);
}

List<Str> EsotericaMgr::GetFightSkillMidName(FightSkillDef* skilldef) {
  using Skill = g_emFightSkillKind;
  bool wide = skilldef->Radius != 0;
  int row = 0;
  // Damage skills choose their row by shape, the other listed kinds by whether they have a radius.
  // Any other kind keeps row 0 and gets an empty list, hence a name without a middle.
  switch (skilldef->Kind) {
    case Skill::Damage: row = skilldef->Shape == g_emSkillShape::Missile ? 1 : 2; break;
    case Skill::Fabao: row = wide ? 4 : 3; break;
    case Skill::Skill: row = wide ? 6 : 5; break;
    case Skill::Health: row = wide ? 8 : 7; break;
    case Skill::Sheild: row = wide ? 10 : 9; break;
    default: break;
  }
  // The copy matters: the change below must not reach the table that words keeps.
  auto choice = row > 0 ? words("SkillMid").find(row - 1, OWN).copy() : List<Str>::make();
  // Overwriting keeps the count, so the second word becomes twice as likely: a heading, A and B
  // turn into A, A and B.
  if (choice.Count() > 1) choice[0] = choice[1];  // its first word only says what the others are for
  return choice;
}

// --- Arts ---

int EsotericaMgr::RandomNumberInNormalDistribution(float a, float b, float min, float max) {
  return World::RandomNumberInNormalDistributionInt(a, b, int(min), int(max), OWN);
}

EsotericaTemplateData* EsotericaMgr::RandomTemplate(g_emEsotericaType t) {
  // None draws from all templates. The result is null if there is nothing to draw from, and
  // callers must expect that.
  List<Str> names = t == g_emEsotericaType::None ? m_mapTemplates.Keys() : GetEsotericaTemplateForType(t);
  return names.empty() ? nullptr : m_mapTemplates.get(names[World::RandomRange(0, names.Count(), OWN)]);
}

Ref<EsotericaData> EsotericaMgr::newArt(const Str& name, bool skipUnlearned) {
  auto art = make<EsotericaData>();
  // Only an empty name uses up a number. The art is not in the map yet; the caller adds it when it
  // is complete.
  art->Name = name.empty() ? formatText("{0}", ++MID) : name;
  art->SkipUnlearned = skipUnlearned;
  return art;
}

static g_emElementKind anyOf(g_emElementKind element) {
  bool plain = element >= g_emElementKind::Jin && element <= g_emElementKind::Tu;
  // Anything outside Jin to Tu is replaced by a draw from 1 to 5, as 6 is excluded.
  return plain ? element : g_emElementKind(World::RandomRange(1, 6, OWN));
}

EsotericaData* EsotericaMgr::RandomEsoterica(int glevel, g_emEsotericaType type, SkillKind FightSkillKind,
                                             Element elementKind, const Str& Name, bool skipUnlearned,
                                             const Str& fightSkillName) {
  return RandomEsoterica(glevel, RandomTemplate(type), FightSkillKind, elementKind, Name, skipUnlearned,
                         fightSkillName);
}

EsotericaData* EsotericaMgr::RandomEsoterica(int glevel, const Str& ID, SkillKind FightSkillKind, Element elementKind,
                                             const Str& Name, bool skipUnlearned, const Str& fightSkillName) {
  EsotericaTemplateData* t = m_mapTemplates.get(ID);
  return RandomEsoterica(glevel, t, FightSkillKind, elementKind, Name, skipUnlearned, fightSkillName);
}

EsotericaData* EsotericaMgr::RandomEsoterica(int glevel, EsotericaTemplateData* t, SkillKind FightSkillKind,
                                             Element elementKind, const Str& Name, bool skipUnlearned,
                                             const Str& fightSkillName) {
  if (!t) return nullptr;
  auto art = newArt(Name, skipUnlearned);
  art->Element = anyOf(elementKind);
  int level = 0;
  // A template with a stage of its own overrides glevel. Otherwise the level is drawn around
  // glevel, within 1 to 12, and the stage follows from it.
  if (t->GLevel != g_emGongStageLevel::None) {
    art->GLevel = t->GLevel;
    level = GameDefine::RandomGLevelFromGongLevel(t->GLevel, OWN);
  } else {
    level = RandomNumberInNormalDistribution(float(glevel), 2, 1, 12);
    art->GLevel = GameDefine::GetGongStageLevel(level);
  }
  Ref<FightSkillDef> skill;
  if (t->Kind == Unit::FightSkill) {
    // The skill gets the element that was asked for, not the one drawn above, and the art then
    // takes over the skill's element so that the two agree.
    skill = FightMgr::Instance->SkillTemplate->RandomNewDef(level, FightSkillKind, elementKind, fightSkillName, OWN);
    art->SValue = skill->Name;
    art->Element = skill->Element;
    art->DisplayName = skill->DisplayName =
        RandomName(skill->Element, level, t->Type, GetFightSkillMidName(skill), t->Kind, OWN);
    skill->skipSave = skipUnlearned;
  }
  // Level 1 gives 5 to 14 times 500, so 2500 to 7000; level 12 gives 2500 to 34500.
  art->Exp = World::RandomRange(5, 5 * level + 10, OWN) * 500;
  // Levels 1 to 3 give 1, 4 to 6 give 2, and from 7 on it is 3, since the clamp holds back the 4
  // of levels 10 to 12.
  art->Difficulty = std::clamp((level + 2) / 3, 1, 3);
  art->TID = t->Name;
  if (!skill) {
    art->DisplayName = RandomName(art->Element, level, t->Type, middleNames(*t), t->Kind, OWN);
    art->Value = 1;
    if (hasAmount(t->Kind)) {
      // A higher level lets the draw reach further into the level map: 0 to 12 for levels 1 to 4,
      // up to 15 for 5 to 8, and up to 16 above that.
      int chances = level > 8 ? 17 : level > 4 ? 16 : level > 0 ? 13 : 8;
      art->LvL =
          GameDefine::GetValueByMap(GameDefine::EsotericaRandomLevel, float(World::RandomRange(0, chances, OWN)));
      // The amount varies by up to 30 percent either way: a template value of 10 ends between 7
      // and 13.
      art->Value = t->GetValue(art->LvL) * (1 + World::RandomRange(-0.3f, 0.3f, OWN));
    }
  }
  art->Type = t->Type;
  // If Name is already taken, the map keeps its old art and the caller gets this new one, which is
  // not in the map.
  _AddEsotericaToMap(art, true);
  // Without this reference such an art would be freed on return; it holds only until the next one
  // is made.
  made_ = art;
  return art;
}

EsotericaData* EsotericaMgr::RandomEsoterica(const Str& namePrefix, Element elementKind, g_emEsotericaType type,
                                             float valueCoe, int difficulty, g_emGongStageLevel gongLevel,
                                             const Str& valueDesc, const Str& Name, bool skipUnlearned, const Str&) {
  EsotericaTemplateData* t = RandomTemplate(type);
  auto isSkill = [&] { return t && t->Kind == Unit::FightSkill; };
  // No skill is made in this overload, so a fight skill template is drawn again, up to three times
  // from all types, and then once from Dan. The art's type can therefore differ from the one asked
  // for.
  for (int i = 0; i < 3 && isSkill(); ++i) t = RandomTemplate(g_emEsotericaType::None);
  if (isSkill()) t = RandomTemplate(g_emEsotericaType::Dan);
  if (!t) return nullptr;
  auto art = newArt(Name, skipUnlearned);
  art->Element = anyOf(elementKind);
  art->GLevel = gongLevel;
  art->Difficulty = difficulty;
  art->TID = t->Name;
  if (namePrefix.empty()) {
    int level = GameDefine::RandomGLevelFromGongLevel(gongLevel, OWN);
    // The name goes by the element asked for, so None brings no element prefix although the art
    // itself has drawn an element.
    art->DisplayName = RandomName(elementKind, level, type, middleNames(*t), t->Kind, OWN);
  } else {
    const List<Str> names = middleNames(*t);
    Str middle = names.empty() ? Str("") : names[World::RandomRange(0, names.Count(), OWN)];
    art->DisplayName = join({namePrefix, TFMgr::Instance->get_SpaceConnectStr(), middle});
  }
  art->ValueDesc = valueDesc;
  art->Value = 1;
  if (hasAmount(t->Kind)) {
    // valueCoe alone scales the amount, with no random spread: a template value of 10 and a factor
    // of 1.5 give 15.
    art->Value = t->GetValue(3) * valueCoe;
    art->LvL = 5;
  }
  art->Type = t->Type;
  _AddEsotericaToMap(art, true);
  made_ = art;
  return art;
}

}  // namespace Tolvaran
