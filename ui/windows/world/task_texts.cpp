#include "ui/windows/world/task_texts.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "story/events/map_story_defs.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "world/enums/school_relation_rank.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/trade/wares.h"

namespace Tolvaran {

namespace {

std::string requestOf(const TradeTaskDef& def, int school) {
  return formatText(def.Desc, SchoolGlobleMgr::Instance->GetSchoolName(school)) + "\n";
}

// A sect that hates us may ask for weapons.
std::string standingOf(int school) {
  auto& sects = *SchoolMgr::Instance;
  return TFMgr::Get("他们看我们：{0} {1:F0}",
                    {GameDefine::SchoolRelationRankTxt.get(sects.GetSchoolRelationRank(school)),
                     sects.GetSchoolRelation(school)})
             .str() +
         "\n";
}

std::string goodsOf(const Dict<Str, int>& needs) {
  return needs ? formatText("\n{0}\n{1}\n", TFMgr::Get("该任务要求赠送如下道具："), listGoods(needs)) : "";
}

std::string stakeLine(const char* colour, const Str& label, float favours, float goodwill) {
  std::string line;
  if (favours > 0) line = label.str() + formatText(TFMgr::Get("{0}点人情"), int(favours));
  if (goodwill > 0) {
    line += line.empty() ? label.str() : ",";
    if (TFMgr::Instance->get_NotSimpleChinese() && !line.ends_with(' ')) line += " ";
    line += formatText(TFMgr::Get("{0}点门派好感"), int(goodwill));
  }
  return formatText("[color={0}]{1}[/color]\n", colour, line);
}

std::string stakesOf(const TradeTaskDef& def) {
  std::string text = "\n";
  float rate = SchoolTaskData::get_SuccessResultRate();
  if (auto won = def.Success)
    text += stakeLine("#9e6404", TFMgr::Get("完成奖励："), rate * float(won->FriendPoint),
                      RuntimeVar::get_Var()->get_RealSchoolAddRelationScale() * float(won->Relation) * rate);
  if (auto lost = def.Fail)
    text += stakeLine("#990000", TFMgr::Get("失败惩罚："), float(-lost->FriendPoint), float(-lost->Relation));
  return text;
}

}  // namespace

Str listGoods(const Dict<Str, int>& needs) {
  std::string goods, comma = TFMgr::Instance->get_NotSimpleChinese() ? ", " : ",";
  for (auto& [item, count] : needs)
    goods += formatText("{0}{1} x{2}", goods.empty() ? "" : comma,
                        ThingMgr::Instance->GetDef(g_emThingType::Item, item)->get_ThingName(), count);
  return goods;
}

// The definition says it, or else it is made in these workshops.
static Str sourceOf(const ThingDef& item) {
  if (!item.From.empty()) return item.From;
  std::vector<Str> makers;
  for (auto& name : ThingMgr::ProduceBuilings) {
    ThingDef* maker = ThingMgr::Instance->GetDef(g_emThingType::Building, name);
    if (maker &&
        std::ranges::any_of(maker->Building->Produces, [&](auto& made) { return made->ThingDef == item.Name; }))
      makers.push_back(maker->get_ThingName());
  }
  return listNames(makers);
}

bool isInStock(const Dict<Str, int>& needs) {
  if (!needs || needs.empty()) return false;
  for (auto& [item, count] : needs)
    if (World::Instance->Warehouse->GetItemCount(item) < count) return false;
  return true;
}

bool isReadyToGive(const Dict<Str, int>& needs) {
  std::map<std::string, int> ready;
  for (auto& ware : waresOfPlayer()) ready[ware.name.str()] += ware.stock;
  for (auto& [item, count] : needs)
    if (ready[item.str()] < count) return false;
  return true;
}

static std::string haveAndNeed(const Str& item, int count) {
  return formatText("{0} {1}/{2}", ThingMgr::Instance->GetDef(g_emThingType::Item, item)->get_ThingName(),
                    World::Instance->Warehouse->GetItemCount(item), count);
}

Str goodsInShort(const Dict<Str, int>& needs) {
  std::string first;
  for (auto& [item, count] : needs) {
    const bool lacks = World::Instance->Warehouse->GetItemCount(item) < count;
    if (first.empty() || lacks) first = haveAndNeed(item, count);
    if (lacks) break;
  }
  return needs && needs.Count() > 1 ? first + " …" : first;
}

Str stockOf(const Dict<Str, int>& needs) {
  std::vector<std::string> goods;
  std::string sources;
  for (auto& [item, count] : needs) {
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, item);
    const int have = World::Instance->Warehouse->GetItemCount(item);
    goods.push_back(haveAndNeed(item, count));
    const Str source = have < count ? sourceOf(*def) : Str();
    if (!source.empty()) sources += "\n" + formatText(TFMgr::Get("{0}的来源：{1}"), def->get_ThingName(), source);
  }
  return goods.empty() ? Str() : Str(formatText(TFMgr::Get("门中现有：{0}"), listNames(goods)) + sources);
}

Str describeOffer(const SchoolTaskData::TaskData4Accept& offer, const TradeTaskDef& def) {
  std::string demand = offer.Secret ? formatText(TFMgr::Get("该任务将要求进入地图击杀一位{0}的敌人。"),
                                                 GameDefine::GetGongStageLevelTxt(offer.lv)) +
                                          "\n"
                                    : goodsOf(offer.ItemNeed);
  return requestOf(def, offer.FromSchool) + standingOf(offer.FromSchool) + demand + stakesOf(def);
}

Str describeGoodsTask(const SchoolTaskData::TaskData& task, const TradeTaskDef& def, int school) {
  return requestOf(def, school) + stakesOf(def) + goodsOf(task.ItemNeed);
}

Str describeKillTask(const SecretData& secret, const TradeTaskDef& def) {
  return secret.Desc.str() + "\n" + stakesOf(def);
}

}  // namespace Tolvaran
