#pragma once

// The first two lines of the tables that the editors write: the columns, and what they mean to those who open such a
// file. They are the same in every language.
namespace Tolvaran::TableHeadings {

inline constexpr const char* Stories =
    "ID\tRace\tGrades\tSex\tName\tDesc\tBeginYear\tPerception\tPhysique\tCharisma\tIntelligence\tLuck\tFight\tQi\t"
    "SocialContact\tMedicine\tCooking\tBuilding\tFarming\tMining\tArt\tManual\tDouFa\tDanQi\tFabao\tFightSkill\t"
    "Barrier\tZhen\tF1\tF2\tF3\tF4\tF5\tF6\tIsCreat\n"
    "ID\t种族\t阶段 0童年 1成年 2重大事件 \t性别 0均可 1男 "
    "2女\t名字\t描述\t触发开始年份\t感知\t体质\t魅力\t悟性\t运气\t"
    "战斗\t气感\t社交 （所有技能等级后面可以附加,X。X为热爱程度 1为热爱 2为痴迷）\t医术\t厨艺\t建筑\t农事\t采掘\t艺术\t"
    "制造\t斗法\t丹器\t御物\t术法\t护体\t阵法\t特性1\t特性2\t特性3\t特性4\t特性5\t特性6\n";

// The second line lacks some columns, as it always did.
inline constexpr const char* People =
    "ID\tIsHide\tLastName\tFristName\tDesc\tSex\tAge\tBodyType\tHair\tBeard\tClothesStuff\tBodyColor\tBackStory1\t"
    "BackStory2\tBackStory3\tFeature1\tFeature2\tFeature3\tExperience1\tExperience2\tExperience3\tExperience4\t"
    "Relation1\tRelation2\tRelation3\tSeed\tEyebrows\tREye\tLEye\tNose\tMouth\tEar\tYinji\tBahen\tShipin\tRace\t"
    "YBodyColor\tYHair\tThinks\tFiveInfo\tSkillInfo\tSkillLoveInfo\tIsCreat\n"
    "ID\t是否隐藏1(不参与随机但参与创建 2不参与随机也不参与创建)\t姓\t名\t轮回者来源\t性别(1男2女)\t年龄\t"
    "身体类型(1正常2壮3胖)\t头发ID\t胡须ID\t衣服主材料\t肤色(正常0白1黑2黄3)\t背景故事1\t背景故事2\t背景故事3\t"
    "附加特性1\t附加特性2\t附加特性3\t经历1\t经历2\t经历3\t经历4\t关系1(ID|NAME)\t关系2(ID|NAME)\t关系3(ID|NAME)\t\t"
    "眉毛ID\t右眼ID\t左眼ID\t鼻子ID\t嘴巴ID\t耳朵ID\t印记ID\t疤痕ID\t饰品ID\t创建方式\n";

inline constexpr const char* Thoughts =
    "Name\tDisplayName\tScene\tTarget\tEmotion\tOtherWorld\tDownMod\n"
    "Name\t显示名称\t认知\t理智\t感知\tOrvessa\n";

}  // namespace Tolvaran::TableHeadings
