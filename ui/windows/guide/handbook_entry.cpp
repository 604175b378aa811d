#include "ui/windows/guide/handbook_entry.h"

#include "core/text/convert.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/comment_topics.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/formations/zhen_defs.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formula_defs.h"
#include "practice/gong_def.h"
#include "practice/magic_def.h"
#include "practice/practice_mgr.h"
#include "story/enums/ill_hand_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "things/thing_mgr.h"
#include "ui/windows/panels/texts.h"
#include "world/outer/place_def.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

const std::vector<HandbookPart>& HandbookPart::all() {
  using enum IllHandLabel;
  // clang-format off
  static const std::vector<HandbookPart> parts{
      {IllHandType::AllItem, "天下奇物",
       {{Dan, "丹药"}, {Baowu, "宝物"}, {Treasure, "秘宝"}, {Spell, "符咒"}, {Curiosity, "奇物"}, {FSItem, "镇物"},
        {DOther, "内门杂物"}, {Equip, "装备"}, {Food, "食物"}, {WOther, "外门杂物"}, {Material, "材料"}, {Fish, "鱼类"}}},
      {IllHandType::MiaoFa, "妙法玄机",
       {{Practice, "修炼途径"}, {Gong, "功法"}, {ShangGuZhen, "上古阵法"}, {SlotSuit, "阵法真意"}, {Magic, "神通"}}},
      {IllHandType::ZhongShen, "众生之相",
       {{Animal, "动物"}, {JYAnimal, "妖兽"}, {Boss, "凶兽"}, {LsAnimal, "灵宠"}, {YsAnimal, "妖族"}}},
      {IllHandType::Environmental, "环境生态",
       {{Building, "建筑人文"}, {Plant, "矿石植被"}, {NaturalWonders, "自然奇景"}, {Weather, "天气"}}},
      {IllHandType::Tessvar, "红尘百态", {{School, "门派"}, {Place, "地点"}, {MapStory, "历练"}}}};
  // clang-format on
  return parts;
}

namespace {

struct Facts {
  const char* hint = "";
  Str icon, desc;
};

template <class Def>
Str descOf(Def* def) {
  return def ? def->Desc : Str();
}

Facts ofThing(const char* hint, g_emThingType type, const Str& name) {
  ThingDef* def = ThingMgr::Instance->GetDef(type, name, false);
  return {hint, formatText("thing://{0},{1}", int(type), name), def ? def->get_Desc() : Str()};
}

Facts ofRace(const Str& name) {
  RaceDef* race = NpcMgr::Instance->GetRaceDef(name);
  LsRaceInfo* beast = LingShouMgr::dicLsRaceInfo.get(name);
  return {"生物图鉴需要玩家拥有或击杀该生物来点亮。", race ? race->TexPath : Str(),
          beast && !beast->desc.empty() ? beast->desc : descOf(race)};
}

int frameOf(const IllHandData& data) {
  using enum IllHandLabel;
  if (data.kind == IllHandKind::Practice) return 3;
  const IllHandLabel framed[] = {Animal, LsAnimal, Boss, JYAnimal, YsAnimal};
  auto found = data.kind == IllHandKind::Race ? std::ranges::find(framed, data.label) : std::end(framed);
  return found == std::end(framed) ? 0 : int(found - framed) + 1;
}

Facts factsOf(const IllHandData& data) {
  constexpr const char* Find = "物品图鉴的内容需要在游戏中通过发现来点亮。";
  const Str& name = data.name;
  switch (data.kind) {
    case IllHandKind::Item: return ofThing(Find, g_emThingType::Item, name);
    case IllHandKind::Building: return ofThing("建筑图鉴需要玩家亲手建造来点亮。", g_emThingType::Building, name);
    case IllHandKind::Plant:
    case IllHandKind::Rock: return ofThing("矿石植被图鉴需要玩家开采来点亮。", g_emThingType::Plant, name);
    case IllHandKind::Race: return ofRace(name);
    case IllHandKind::Spell:
      return {Find, "res/Sprs/object/object_fuzhou02b", descOf(PracticeMgr::Instance->GetSpellDef(name))};
    case IllHandKind::Gong:
      return {"功法图鉴需要玩家门派获取来点亮。", "res/Sprs/ui/icon_TYgongfa01",
              descOf(PracticeMgr::Instance->GetGongDef(name))};
    case IllHandKind::Weather: {
      WeatherDef* def = GameEventMgr::Instance->GeWeatherDef(name);
      return {"天气图鉴需要玩家遭遇对应天气来点亮。", def->TexPath.empty() ? def->Icon : def->TexPath,
              def->DisplayName};
    }
    case IllHandKind::Magic: {
      MagicDef* def = PracticeMgr::Instance->GetMagicDef(name);
      return {"神通图鉴需要玩家阵营的角色亲自学习来点亮。", "res/Sprs/ui/icon_TYshentong01",
              def ? def->get_Desc() : Str()};
    }
    case IllHandKind::School:
      return {"门派图鉴需要玩家拜山对应的门派来点亮。", "res/Sprs/ui/icon_TYmenpai01",
              descOf(SchoolGlobleMgr::Instance->GetSchoolData(toValue<int>(name.sv())))};
    case IllHandKind::Place: {
      PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(name);
      return {"地点图鉴需要玩家前往目标地点历练来点亮。", def->Icon, def->Desc};
    }
    case IllHandKind::MapStory: {
      auto story = AllIllustratedHandMgr::Instance->GetIHMapStory(name);
      return {"历练事件图鉴需要玩家经历对应事件来点亮。", "res/Sprs/ui/icon_chuandao01", story ? story->desc : Str()};
    }
    case IllHandKind::Zhen: {
      ZhenSuitDef* def = ZhenMgr::Instance->GetSuitDef(name);
      return {"上古阵法图鉴需要玩家结成完整的上古阵法来点亮。", "res/Sprs/ui/icon_TYshangguzhengfa01",
              def ? def->Description : Str()};
    }
    case IllHandKind::SlotSuit:
      return {"阵法真意图鉴需要玩家结成包含对应真意的阵法来点亮。", "res/Sprs/ui/icon_TYzhengfa01", data.displayname};
    case IllHandKind::Practice: return {"修炼方式图鉴的内容需要在游戏中通过该方法修炼来点亮。", data.icon, {}};
  }
  return {};
}

Str wayName(const Str& name) {
  return tr(name == "NpcDiscipleOfGod" ? "神修" : name == "NpcDiscipleOfBody" ? "体修" : "仙修");
}

}  // namespace

HandbookEntry::HandbookEntry(const IllHandData& data) {
  auto& handbook = *AllIllustratedHandMgr::Instance;
  Facts facts = factsOf(data);
  title = data.kind == IllHandKind::Practice ? wayName(data.name) : data.displayname;
  icon = facts.icon;
  frame = frameOf(data);
  lit = handbook.GetLighten(data.type, data.label, data.name) == 1;
  auto caught = data.label == IllHandLabel::Fish ? handbook.GetHandMapData(data.type, data.label, data.name) : nullptr;
  if (!lit)
    tip = tr(data.label == IllHandLabel::NaturalWonders ? "通过在地图环境中选择特定环境解锁。" : facts.hint);
  else if (caught)
    tip = tr("{0}\n最大重量：{1:f1}斤\n捕获数量：{2}", facts.desc, caught->fParam, caught->count);
  else
    tip = facts.desc;
}

Ref<CommentUIDef> HandbookEntry::topic(const IllHandData& data) const {
  using Window = CommentSecondaryUITypes;
  static const std::map<IllHandKind, const char*> made = {{IllHandKind::Item, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Spell, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Building, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Plant, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Rock, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Weather, CommentMainUITypes::Weather},
                                                          {IllHandKind::Magic, CommentGongSubclassTypes::Magic},
                                                          {IllHandKind::School, Window::SectSummary},
                                                          {IllHandKind::Place, Window::Location},
                                                          {IllHandKind::Race, CommentNpcTypes::Animal},
                                                          {IllHandKind::MapStory, Window::MapStory},
                                                          {IllHandKind::Zhen, Window::ZhenGraph}};
  if (!lit) return nullptr;
  if (data.kind == IllHandKind::Gong)
    return CommentMgr::Instance->GetCommentUIDefInGongInfo(CommentGongSubclassTypes::Gong,
                                                           PracticeMgr::Instance->GetGongDef(data.name));
  if (auto kind = made.find(data.kind); kind != made.end())
    return CommentMgr::GenCommentUIDef(kind->second, data.name, title, tip);
  return CommentMgr::GetCommentData({data.kind == IllHandKind::SlotSuit ? Window::ZhenSlotSuit : "", data.name});
}

}  // namespace Tolvaran
