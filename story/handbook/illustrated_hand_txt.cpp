/*
 * Holds the titles of the handbook's parts and chapters and the hints on how to unlock an entry.
 * parts() is the one table of titles, and chapterOf() reads the names of goods from its first
 * part, so the two always agree. The hints are chosen separately, by the kind of entry and in one
 * case by its chapter.
 */
#include "story/handbook/illustrated_hand_txt.h"

#include "story/enums/ill_hand_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"

namespace Tolvaran {

// Built at the first call and kept, so references to it stay valid. The part with the items has to
// stay first, because chapterOf() looks nowhere else.
const std::vector<IllustratedHandTxt::Part>& IllustratedHandTxt::parts() {
  using enum IllHandLabel;
  // clang-format off
  static const std::vector<Part> parts{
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

// Dan gives "丹药". Gong belongs to another part, so it gets the general word at the end.
const char* IllustratedHandTxt::chapterOf(IllHandLabel item) {
  for (auto& [label, title] : parts()[0].chapters)
    if (label == item) return title;
  return "道具";
}

const char* IllustratedHandTxt::UnLockDesc(IllHandKind kind, IllHandLabel label) {
  // Comes before the kinds, because a definition of any kind, such as a plant or a building, can
  // put itself into this chapter by its label.
  if (label == IllHandLabel::NaturalWonders) return "通过在地图环境中选择特定环境解锁。";
  switch (kind) {
    case IllHandKind::Item:
    case IllHandKind::Spell: return "物品图鉴的内容需要在游戏中通过发现来点亮。";
    case IllHandKind::Building: return "建筑图鉴需要玩家亲手建造来点亮。";
    case IllHandKind::Plant:
    case IllHandKind::Rock: return "矿石植被图鉴需要玩家开采来点亮。";
    case IllHandKind::Weather: return "天气图鉴需要玩家遭遇对应天气来点亮。";
    case IllHandKind::Gong: return "功法图鉴需要玩家门派获取来点亮。";
    case IllHandKind::SlotSuit: return "阵法真意图鉴需要玩家结成包含对应真意的阵法来点亮。";
    case IllHandKind::Magic: return "神通图鉴需要玩家阵营的角色亲自学习来点亮。";
    case IllHandKind::School: return "门派图鉴需要玩家拜山对应的门派来点亮。";
    case IllHandKind::Place: return "地点图鉴需要玩家前往目标地点历练来点亮。";
    case IllHandKind::Race: return "生物图鉴需要玩家拥有或击杀该生物来点亮。";
    case IllHandKind::MapStory: return "历练事件图鉴需要玩家经历对应事件来点亮。";
    case IllHandKind::Zhen: return "上古阵法图鉴需要玩家结成完整的上古阵法来点亮。";
    case IllHandKind::Practice: return "修炼方式图鉴的内容需要在游戏中通过该方法修炼来点亮。";
  }
  // Reached by a kind that has no case above; it has no hint.
  return "";
}

}  // namespace Tolvaran
