// Putting one's own attainments into a piece of equipment.
#include "fight/fabao_he_lian_mgr.h"
#include "defs/defs_loader.h"

#include "assets/tf_mgr.h"
#include "core/files/tab_table.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/npc_skill_type.h"
#include "fight/enums/he_lian_type.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "npc/enums/helian_kind.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"

namespace Tolvaran {

using Skill = g_emNpcSkillType;

namespace {

// Id of the stand-by row that GetFabaoHelianData hands out for an id it cannot find. The loader
// skips id 0 alone, so a row numbered -1 is kept like the others.
constexpr int Fallback = -1;

}  // namespace

// Fills both static tables, the records by id and the ids by type. Once they exist, a further call
// returns at once unless ReloadSettings is set; then both are made anew, so no id of the earlier
// load stays behind.
void FabaoHeLianMgr::InitFabaoHelianDef() {
  if (m_fabaoHelians && !GameWatch::Instance()->ReloadSettings) return;
  m_fabaoHelians = Dict<int, Ref<FabaoHelianData>>::make();
  m_fabaoHelianTypeList = Dict<int, List<int>>::make();
  using Table = std::shared_ptr<const KTabObject>;
  const char* folder = "Settings/Practice/FabaoHelian";
  ModsMgr::Instance->LoadTable(folder, [](const Table& table, const Str& flag, const std::string& path) {
    // The try stands inside the loop, so a row that throws is logged with its path and number and
    // the rows after it are still read.
    for (int row = DefsLoader::FirstRow; row <= table->Row(); ++row) try {
        int id = table->GetValue(row, "ID", int{});
        // 0 is also the default given to GetValue, so it cannot serve as a real id.
        if (id == 0) continue;
        Ref<FabaoHelianData> data = new FabaoHelianData;
        data->id = id;
        data->type = TypeConverter::ChangeType<HeLianType>(table->GetValue(row, "Type", Str{}).sv());
        data->kind = TypeConverter::ChangeType<HelianKind>(table->GetValue(row, "Kind", Str{}).sv());
        data->name = table->GetValue(row, "Name", Str{});
        data->sParam = table->GetValue(row, "sParam", Str{});
        data->fParam = table->GetValue(row, "fParam", float{});
        data->fParam2 = table->GetValue(row, "fParam2", float{});
        data->lv = table->GetValue(row, "Lv", int{});
        data->des = table->GetValue(row, "Des", Str{});
        data->disname = table->GetValue(row, "Disname", Str{});
        data->FromMod = flag;
        m_fabaoHelians[id] = data;
        // A reference, so that the list made on the next line lands in the dictionary and not in a
        // copy.
        auto& ids = m_fabaoHelianTypeList[int(data->type)];
        if (!ids) ids = List<int>::make();
        // A later table may bring the same id again; its record replaces the earlier one, and the
        // id must not be listed twice.
        if (!ids.Contains(id)) ids.Add(id);
      } catch (const std::exception& e) { KLog::Err("{0}\nROW:{1}\n{2}", path, row, e.what()); }
  });
  // Has to run after the first pass, because it only fills texts of records that exist already. It
  // leaves name alone, since for skill kinds that column is turned into an enum value and must not
  // be translated.
  ModsMgr::Instance->LoadTableLanguage(folder, [](const Table& table, const Str& flag, const std::string&) {
    for (int row = DefsLoader::FirstRow; row <= table->Row(); ++row) {
      FabaoHelianData* data = m_fabaoHelians.get(table->GetValue(row, "ID", int{}));
      if (!data || !data->CanFillLanText(flag)) continue;
      data->des = table->GetValue(row, "Des", Str{});
      data->disname = table->GetValue(row, "Disname", Str{});
    }
  });
}

// An unknown id yields the row -1 in place of null. The name, description and count methods below
// use the result unchecked, so the tables have to hold that row.
FabaoHelianData* FabaoHeLianMgr::GetFabaoHelianData(int id) {
  FabaoHelianData* data = m_fabaoHelians.get(id);
  return data ? data : m_fabaoHelians.get(Fallback).get();
}
// Returns null, not an empty list, when no row has the type. Otherwise the list is new and may be
// changed freely, but the records in it are the shared ones.
List<Ref<FabaoHelianData>> FabaoHeLianMgr::GetFabaoHeliansForType(HeLianType type) {
  List<int> ids = m_fabaoHelianTypeList.get(int(type));
  if (!ids) return nullptr;
  auto all = List<Ref<FabaoHelianData>>::make();
  for (int id : ids)
    if (auto data = m_fabaoHelians.get(id)) all.Add(data);
  return all;
}

static EsotericaData* esoterica(const Str& id) { return EsotericaMgr::Instance->GetSysEsoterica(id); }

// Makes a text according to the kind, then puts it where disname says "[TXT]". With an empty
// disname the text itself is the result: kind None and name X give "[X]" and a line break.
Str FabaoHeLianMgr::GetFabaoHelianName(int id, const Str& sparam) {
  FabaoHelianData* data = GetFabaoHelianData(id);
  Str text;
  switch (data->kind) {
    case HelianKind::None: text = formatText("[{0}]\n", data->name); break;
    // Here name holds the name of a skill enum value, and fParam the level the cap is raised to.
    case HelianKind::SkillLevel:
      text = formatText(TFMgr::Get("突破{0}技能等级上限{1}"), GameDefine::GetSkillName(toValue<Skill>(data->name)),
                        data->fParam);
      break;
    case HelianKind::Esoterica:
      // When no such art is found the text stays empty, so "[TXT]" simply vanishes from disname.
      if (EsotericaData* art = esoterica(sparam)) text = art->DisplayName;
      break;
    default: text = formatText("{0}\n", data->name); break;
  }
  return data->disname.empty() ? text : Str(replaceAll(data->disname.str(), "[TXT]", text));
}

// Outside the Esoterica kind, des is used and the made-up name steps in when des is empty. For an
// art, the text is the name, a blank line and the art's own description.
Str FabaoHeLianMgr::GetFabaoHelianDes(int id, const Str& sparam) {
  FabaoHelianData* data = GetFabaoHelianData(id);
  Str name = GetFabaoHelianName(id, sparam);
  if (data->kind != HelianKind::Esoterica) return data->des.empty() ? name : Str(data->des.str() + "\n");
  EsotericaData* art = esoterica(sparam);
  // Turns a backslash followed by n, as typed in the texts, into a real line break. Only the
  // Esoterica branch does this.
  return replaceAll(formatText("{0}\n\n{1}\n", name, art ? art->get_Desc() : Str()), "\\n", "\n");
}

// Levels 1 to 4 give 2, 4, 6 and 8, level 5 gives 12. Any other level gives 18, and that includes
// 0 and below.
int FabaoHeLianMgr::GetActiveCount(int id) {
  int level = GetFabaoHelianData(id)->lv;
  return level >= 1 && level <= 4 ? 2 * level : level == 5 ? 12 : 18;
}

Str FabaoHeLianMgr::GetHelianTypeStr(HeLianType type) {
  // Indexed by the value of the enum, so the order must follow HeLianType and a type added before
  // _Count needs its text here. None and values out of range give null.
  static const char* const texts[]{nullptr,    "内门特质", "法宝相关", "法术相关",
                                   "护盾相关", "炼丹相关", "炼器相关", "修炼相关"};
  return type > HeLianType::None && type < HeLianType::_Count ? TFMgr::Get(texts[int(type)]) : nullptr;
}
Str FabaoHeLianMgr::GetHelianKindStr(HelianKind kind) {
  switch (kind) {
    case HelianKind::None: return TFMgr::Get("内门特质");
    case HelianKind::SkillLevel: return TFMgr::Get("技能等级上限");
    case HelianKind::Esoterica: return TFMgr::Get("已学会的秘籍");
    case HelianKind::Property: return TFMgr::Get("相关属性");
    default: return nullptr;
  }
}

// Climbs while GodSoulCost reaches level * level + 1, so the steps lie at 2, 5, 10, 17, 26, 37 and
// 50. A cost of 12 passes 2, 5 and 10, stops at 17 and gives level 4; 50 or more gives 8.
int FabaoHeLianMgr::GetHelianLv(Npc* npc) {
  int level = 1;
  while (level < 8 && npc->GodSoulCost >= level * level + 1) ++level;
  return level;
}
Str FabaoHeLianMgr::GetHelianLvStr(int level) {
  static const char* const texts[]{"一境:初现", "二境:凝练", "三境:出神", "四境:入化",
                                   "五境:反虚", "六境:合道", "七境:化身", "八境:纯阳"};
  return TFMgr::Get(level >= 1 && level <= 8 ? texts[level - 1] : "未知境界");
}

// The reason states the requirement and is set even when the check passes, so callers must go by
// the result and not by whether reason is empty. None passes with an empty reason; an unknown type
// fails with one.
bool FabaoHeLianMgr::CheckCanHelian(Npc* npc, HeLianType type, Out<Str> reason) {
  auto skilled = [&](Skill skill, const char* text) {
    reason = TFMgr::Get(text);
    // Level 20 itself is enough, as the texts say; the same goes for 300 in the Practice case.
    return npc->PropertyMgr->SkillData->GetSkillLevel(skill) > 19;
  };
  reason = "";
  switch (type) {
    case HeLianType::None: return true;
    case HeLianType::Disciple:
      reason = TFMgr::Get("任意元神期的修行者都可以将某些内门特质通过元神寄托赋予装备。");
      return npc->Rank == g_emNpcRank::Disciple;
    case HeLianType::Fabao:
      return skilled(Skill::Fabao, "只有对御器之道有足够的造诣（20级以上），才能将这部分感悟寄托于装备。");
    case HeLianType::Magic:
      return skilled(Skill::FightSkill, "只有对术法之道有足够的造诣（20级以上），才能将这部分感悟寄托于装备。");
    case HeLianType::FightHU:
      return skilled(Skill::Barrier, "只有对护御之道有足够的造诣（20级以上），才能将这部分感悟寄托于装备。");
    case HeLianType::RefiningDan:
      return skilled(Skill::Medicine, "只有对炼丹之道有足够的造诣（20级以上），才能将这部分感悟寄托于装备。");
    case HeLianType::Refining:
      return skilled(Skill::Manual, "只有对炼器之道有足够的造诣（20级以上），才能将这部分感悟寄托于装备。");
    case HeLianType::Practice:
      reason = TFMgr::Get("只有道行精深的修行者（300以上），才能将修炼的感悟寄托于装备。");
      return npc->get_Practice()->GetDaoHang(false) > 299;
    default: return false;
  }
}

float FabaoHeLianMgr::GetFitValue(Npc* npc, ItemThing* item, int level) {
  float element = 0;
  switch (GameDefine::CheckElementRelation(npc->get_Practice()->gongElement(), item->get_ElementKind())) {
    case g_emElementRelation::None: element = -0.01f; break;
    case g_emElementRelation::Same: element = 0.01f; break;
    case g_emElementRelation::Born: element = 0.02f; break;
    case g_emElementRelation::Contrary: element = -0.02f; break;
    default: break;
  }
  return std::max(0.1f, item->GetCarryTime(npc->ID) + 1.5f - 0.1f * level - 0.05f * npc->get_Practice()->HeLianCount +
                            element * item->get_Rate());
}
// The worse the fit, the higher the cost: 1.15 costs 1, 0.4 costs 3, and the floor of 0.1 costs
// 10. The cap keeps it within the most god soul the npc can have.
int FabaoHeLianMgr::GetCost(Npc* npc, ItemThing* item, int level) {
  return std::min(int(std::ceil(1 / GetFitValue(npc, item, level))), int(npc->get_Practice()->get_MaxGodSoulCount()));
}

}  // namespace Tolvaran

#include "fight/fabao_he_lian_mgr.inc"
