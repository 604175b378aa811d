/*
 * Fills the constant tables of GameDefine that turn skills, work, production, item labels and body
 * parts into display text, icon paths or related enum values. The skill tables come in three
 * variants and are plain lists where the position is the key: slot 0 is blank, and slots 1 to 16
 * keep one order throughout, with slots 4 and 10 changing their skill by variant. The work and
 * item dictionaries are keyed by enum, and two of them chain: a produce kind gives a work kind,
 * which can give a skill. Display texts pass through translated while these objects are
 * initialized; icon paths and enum links do not.
 */
#include "defs/enums/item_kind.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/produce_kind.h"
#include "defs/game_texts.h"
#include "game/define/game_define.h"
#include "practice/enums/body_part_kind.h"
#include "things/enums/item_lable.h"
#include "work/enums/behaviour_work_kind.h"

namespace Tolvaran {

// -- Skills and properties

const List<Str> GameDefine::skilltxtBodyDisciple =
    translated(List<Str>{"", "战斗", "气感", "处世", "内视", "烹饪", "版筑", "农耕", "金石", "雅艺", "格物", "斗法",
                         "丹器", "御器", "术法", "护体", "阵法"});
// Differs from skilltxtBodyDisciple only in slot 4 (炼丹 instead of 内视) and slot 10 (炼器 instead of
// 格物). Nothing but position ties a name to its icon and description, so an entry inserted in the
// middle must go into the same place in all nine skill lists, or every later skill shows its
// neighbour's text or picture.
const List<Str> GameDefine::skilltxtDisciple =
    translated(List<Str>{"", "战斗", "气感", "处世", "炼丹", "烹饪", "版筑", "农耕", "金石", "雅艺", "炼器", "斗法",
                         "丹器", "御器", "术法", "护体", "阵法"});
// Slot 4 is 歧黄 and slot 10 is 巧匠 here. They share slots with 炼丹 and 炼器 because, as the description
// in slot 12 tells the player, the first pair turns into the second on entering the inner sect.
const List<Str> GameDefine::skilltxt =
    translated(List<Str>{"", "战斗", "气感", "处世", "歧黄", "烹饪", "版筑", "农耕", "金石", "雅艺", "巧匠", "斗法",
                         "丹器", "御器", "术法", "护体", "阵法"});
// Slots 5 to 8 (烹饪, 版筑, 农耕, 金石) have no picture in this variant, so code that reads an icon must
// expect an empty path. The blanks still have to stay: without them xrui_bg35 would slide from
// slot 9, 雅艺, to slot 5, 烹饪.
const List<Str> GameDefine::skilliconBodyDisciple{"",
                                                  "res/Sprs/ui/xrui_bg20",
                                                  "res/Sprs/ui/xrui_bg21",
                                                  "res/Sprs/ui/xrui_bg34",
                                                  "res/Sprs/ui/xrui_bg49",
                                                  "",
                                                  "",
                                                  "",
                                                  "",
                                                  "res/Sprs/ui/xrui_bg35",
                                                  "res/Sprs/ui/xrui_bg50",
                                                  "res/Sprs/ui/xrui_bg41",
                                                  "res/Sprs/ui/xrui_bg23",
                                                  "res/Sprs/ui/xrui_bg36",
                                                  "res/Sprs/ui/xrui_bg37",
                                                  "res/Sprs/ui/xrui_bg38",
                                                  "res/Sprs/ui/xrui_bg43"};
// Only slot 4 (xrui_bg40 instead of xrui_bg49) and slot 10 (xrui_bg39 instead of xrui_bg50) differ
// from the list above, matching the two names that differ. The other pictures are repeated, so
// replacing a shared one means editing both lists.
const List<Str> GameDefine::skilliconDisciple{"",
                                              "res/Sprs/ui/xrui_bg20",
                                              "res/Sprs/ui/xrui_bg21",
                                              "res/Sprs/ui/xrui_bg34",
                                              "res/Sprs/ui/xrui_bg40",
                                              "",
                                              "",
                                              "",
                                              "",
                                              "res/Sprs/ui/xrui_bg35",
                                              "res/Sprs/ui/xrui_bg39",
                                              "res/Sprs/ui/xrui_bg41",
                                              "res/Sprs/ui/xrui_bg23",
                                              "res/Sprs/ui/xrui_bg36",
                                              "res/Sprs/ui/xrui_bg37",
                                              "res/Sprs/ui/xrui_bg38",
                                              "res/Sprs/ui/xrui_bg43"};
// Here slots 5 to 8 do have pictures, and slots 3, 4, 9 and 10 use their own; slots 1, 2 and 11 to
// 16 are the same as in the other two lists. The numbers in the file names do not follow the
// slots: slot 8 is xrui_bg13 and slot 10 is xrui_bg12, so sorting the entries would break the
// pairing.
const List<Str> GameDefine::skillicon{"",
                                      "res/Sprs/ui/xrui_bg20",
                                      "res/Sprs/ui/xrui_bg21",
                                      "res/Sprs/ui/xrui_bg15",
                                      "res/Sprs/ui/xrui_bg14",
                                      "res/Sprs/ui/xrui_bg16",
                                      "res/Sprs/ui/xrui_bg18",
                                      "res/Sprs/ui/xrui_bg19",
                                      "res/Sprs/ui/xrui_bg13",
                                      "res/Sprs/ui/xrui_bg17",
                                      "res/Sprs/ui/xrui_bg12",
                                      "res/Sprs/ui/xrui_bg41",
                                      "res/Sprs/ui/xrui_bg23",
                                      "res/Sprs/ui/xrui_bg36",
                                      "res/Sprs/ui/xrui_bg37",
                                      "res/Sprs/ui/xrui_bg38",
                                      "res/Sprs/ui/xrui_bg43"};
// Besides slots 4 and 10, slots 2 and 9 are also worded differently here from the other two lists,
// although their names 气感 and 雅艺 are the same in all three. A change to the wording of either
// skill therefore has to be checked against each variant separately.
const List<Str> GameDefine::skillDescBodyDisciple = translated(List<Str>{
    "", "影响战斗能力。", "对灵气的感知能力，影响灵气护盾穿透率，法宝镇压几率。",
    "影响角色之间互动事件发生的概率，招募角色的概率等。",
    "对自身身体了解掌控的能力，影响淬体效率，淬体时出现有效进化的概率。在凡人阶段的岐黄技能会一定程度上影响该值。",
    "影响烹饪速度，烹饪成功率等。", "影响建筑速度，建筑受伤时的概率等。", "影响种植作物速度，收获作物产量等。",
    "影响采掘速度，采掘产量等。", "对灵感的把握能力，影响淬体时高级进化方向的出现概率。",
    "对世界万物规律的理解能力，影响吐纳和吞噬获得精华的效率。在凡人阶段的巧匠技能会一定程度上影响该值。",
    "影响进入内门时，御物，术法，护体的初始等级。", "影响岐黄，巧匠技巧，在进入内门时转化为炼丹，炼器的比例。",
    "影响角色驾驭法宝的能力。", "影响角色施展咒法的能力。", "影响角色灵气抵挡伤害的能力。", "影响角色结阵的能力。"});
// Matches skillDesc in all slots but 4 and 10, where 炼丹 and 炼器 replace medicine making and
// crafting. Text for any other slot is written out twice, so an edit to one list should be carried
// over to the other to keep both wordings equal.
const List<Str> GameDefine::skillDescDisciple = translated(List<Str>{
    "", "影响战斗能力。", "影响角色灵气最大值。", "影响角色之间互动事件发生的概率，招募角色的概率等。",
    "影响炼丹时的速度，炼丹时的产量，炼丹时的成功率。", "影响烹饪速度，烹饪成功率等。",
    "影响建筑速度，建筑受伤时的概率等。", "影响种植作物速度，收获作物产量等。", "影响采掘速度，采掘产量等。",
    "影响制作物品品质等。", "影响炼器时的速度，炼器产品的质量，炼器成功率以及炼器品阶加成。",
    "影响进入内门时，御物，术法，护体的初始等级。", "影响岐黄，巧匠技巧，在进入内门时转化为炼丹，炼器的比例。",
    "影响角色驾驭法宝的能力。", "影响角色施展咒法的能力。", "影响角色灵气抵挡伤害的能力。", "影响角色结阵的能力。"});
// Slot 4 speaks of making medicine and treating wounds, slot 10 of the speed and quality of
// crafted items, in line with 歧黄 and 巧匠 in skilltxt. The leading blank keeps the texts aligned
// with the names: slot 1 is 战斗 in both.
const List<Str> GameDefine::skillDesc = translated(
    List<Str>{"", "影响战斗能力。", "影响角色灵气最大值。", "影响角色之间互动事件发生的概率，招募角色的概率等。",
              "影响制药速度，治疗外门伤的疗效等", "影响烹饪速度，烹饪成功率等。", "影响建筑速度，建筑受伤时的概率等。",
              "影响种植作物速度，收获作物产量等。", "影响采掘速度，采掘产量等。", "影响制作物品品质等。",
              "影响制作物品速度，制作物品品质等。", "影响进入内门时，御物，术法，护体的初始等级。",
              "影响岐黄，巧匠技巧，在进入内门时转化为炼丹，炼器的比例。", "影响角色驾驭法宝的能力。",
              "影响角色施展咒法的能力。", "影响角色灵气抵挡伤害的能力。", "影响角色结阵的能力。"});
// Names skills by enum value, not by slot, so reordering the text lists does not affect it. Of the
// skills that BehaviourLinkSkill ties to work, only Fight is here, through Hunting; Cooking,
// Building, Farming and Mining are in neither this list nor Dnoexp.
const List<g_emNpcSkillType> GameDefine::noexp{
    g_emNpcSkillType::Fight, g_emNpcSkillType::Qi,         g_emNpcSkillType::DouFa,   g_emNpcSkillType::DanQi,
    g_emNpcSkillType::Fabao, g_emNpcSkillType::FightSkill, g_emNpcSkillType::Barrier, g_emNpcSkillType::Zhen};
// Shares no entry with noexp, so code that needs both sets has to test both lists. These two are
// the skills that Treat and the three crafting works, Smithing, Sew and Handwork, link to in
// BehaviourLinkSkill.
const List<g_emNpcSkillType> GameDefine::Dnoexp{g_emNpcSkillType::Medicine, g_emNpcSkillType::Manual};
// Another list read by position. The blank in slot 5 holds the place between the five base
// attributes in slots 0 to 4 and the body functions that start with 痛感 in slot 6; dropping it
// would shift all six of those down by one.
const List<Str> GameDefine::functiontxt =
    translated(List<Str>{"神识", "根骨", "魅力", "悟性", "机缘", "", "痛感", "意识", "经脉", "移动", "身手", "感知"});
// Slots 0 to 4 describe the attributes named in the same slots of functiontxt, from 神识 to 机缘. Slot
// 5 describes potential, for which functiontxt holds a blank, so a label for that text cannot be
// taken from there. Unlike the skill lists, this one has no blank in front.
const List<Str> GameDefine::BasePDesc =
    translated(List<Str>{"角色对外界的探查与反馈的能力，影响角色的视野，以及需要精细工作的效率等属性。",
                         "角色身体的强度，影响角色的寿命，抗寒抗热，以及与体力相关的效率等属性。",
                         "角色获取他人好感的能力，包括外在容貌与内在气质，影响角色的社交能力。",
                         "角色思考的能力，影响角色的学习速度等属性。", "角色受上天眷顾的程度，影响角色概率相关的属性。",
                         "角色在修炼上的潜在能力。潜力与角色的年龄与个人经历有关，一旦进入内门就会锁定，无法被改变。"});

// -- Work

const Dict<g_emBehaviourWorkKind, Str> GameDefine::workBehaviourtxt =
    translated(Dict<g_emBehaviourWorkKind, Str>{{g_emBehaviourWorkKind::Build, "筑工"},
                                                {g_emBehaviourWorkKind::Care, "照顾"},
                                                {g_emBehaviourWorkKind::Carry, "苦力"},
                                                {g_emBehaviourWorkKind::Clean, "苦力"},
                                                {g_emBehaviourWorkKind::Cooking, "膳夫"},
                                                {g_emBehaviourWorkKind::Cutoff, "木客"},
                                                {g_emBehaviourWorkKind::Handwork, "巧匠"},
                                                {g_emBehaviourWorkKind::Hunting, "猎户"},
                                                {g_emBehaviourWorkKind::Mine, "石工"},
                                                {g_emBehaviourWorkKind::OutFire, "救灾"},
                                                {g_emBehaviourWorkKind::Plant, "农人"},
                                                {g_emBehaviourWorkKind::Rest, "休养"},
                                                {g_emBehaviourWorkKind::Sew, "衣匠"},
                                                {g_emBehaviourWorkKind::Smithing, "铁匠"},
                                                {g_emBehaviourWorkKind::Treat, "郎中"},
                                                {g_emBehaviourWorkKind::Xiulian, "筑基"}});
// Each text is one string: a coloured heading, then one task per line, with the color tag closed
// before the first line break so that the tasks keep the normal colour. In the Carry entry the
// closing tag is split over two literals, which the compiler joins into one. Xiulian has a name in
// workBehaviourtxt but no entry here, so a lookup has to cope with a missing key.
const Dict<g_emBehaviourWorkKind, Str> GameDefine::workBehaviourDesc = translated(Dict<g_emBehaviourWorkKind, Str>{
    {g_emBehaviourWorkKind::Build,
     "[color=#9e6404]相关工作：[/color]\n移除地板\n拆除建筑\n修理建筑\n移动和安装建筑\n建造建筑\n搬运建筑原料"},
    {g_emBehaviourWorkKind::Care, "[color=#9e6404]相关工作：[/color]\n搬人上床\n照顾病人"},
    {g_emBehaviourWorkKind::Carry,
     "[color=#9e6404]相关工作：[/"
     "color]\n祭祀\n搬人上床\n搬运燃料\n埋葬\n搬运角色\n挑水\n搬运物品\n搬运生产原料\n打扫地面"},
    {g_emBehaviourWorkKind::Clean, "[color=#9e6404]相关工作：[/color]\n扫地"},
    {g_emBehaviourWorkKind::Cooking, "[color=#9e6404]相关工作：[/color]\n烹饪\n搬运烹饪原料"},
    {g_emBehaviourWorkKind::Cutoff, "[color=#9e6404]相关工作：[/color]\n劈柴\n搬运劈柴原料\n砍伐树木\n割除植物"},
    {g_emBehaviourWorkKind::Handwork, "[color=#9e6404]相关工作：[/color]\n切石\n搬运切石原料\n手工制造\n搬运手工原料"},
    {g_emBehaviourWorkKind::Hunting, "[color=#9e6404]相关工作：[/color]\n屠宰\n狩猎\n探索"},
    {g_emBehaviourWorkKind::Mine, "[color=#9e6404]相关工作：[/color]\n开采矿石"},
    {g_emBehaviourWorkKind::OutFire, "[color=#9e6404]相关工作：[/color]\n灭火"},
    {g_emBehaviourWorkKind::Plant, "[color=#9e6404]相关工作：[/color]\n收获植物\n种植植物"},
    {g_emBehaviourWorkKind::Rest, "[color=#9e6404]相关工作：[/color]\n上床休养"},
    {g_emBehaviourWorkKind::Sew, "[color=#9e6404]相关工作：[/color]\n制作衣物\n搬运衣物原材料"},
    {g_emBehaviourWorkKind::Smithing, "[color=#9e6404]相关工作：[/color]\n锻造物品\n搬运锻造原料"},
    {g_emBehaviourWorkKind::Treat, "[color=#9e6404]相关工作：[/color]\n治疗普通疾病\n制药"}});
// Several works can share a skill: Smithing, Sew and Handwork all lead to Manual, so the link
// cannot be turned round to find one work from a skill. Works without a linked skill, such as
// Carry, Clean, Cutoff, Care, OutFire and Rest, are simply left out, so check for the key before
// using the result.
const Dict<g_emBehaviourWorkKind, g_emNpcSkillType> GameDefine::BehaviourLinkSkill{
    {g_emBehaviourWorkKind::Treat, g_emNpcSkillType::Medicine},
    {g_emBehaviourWorkKind::Cooking, g_emNpcSkillType::Cooking},
    {g_emBehaviourWorkKind::Build, g_emNpcSkillType::Building},
    {g_emBehaviourWorkKind::Plant, g_emNpcSkillType::Farming},
    {g_emBehaviourWorkKind::Mine, g_emNpcSkillType::Mining},
    {g_emBehaviourWorkKind::Smithing, g_emNpcSkillType::Manual},
    {g_emBehaviourWorkKind::Sew, g_emNpcSkillType::Manual},
    {g_emBehaviourWorkKind::Handwork, g_emNpcSkillType::Manual},
    {g_emBehaviourWorkKind::Hunting, g_emNpcSkillType::Fight}};
// Gives the work kind that a production job counts as, and so, through BehaviourLinkSkill, its
// skill. StoneWork becomes Handwork and then Manual; RefiningDan becomes Treat and then Medicine;
// CutWood becomes Cutoff, where the chain ends because that work has no linked skill. None is
// mapped to None explicitly, so a lookup with it still finds an entry.
const Dict<g_emProduceKind, g_emBehaviourWorkKind> GameDefine::ProdeceLinkWork{
    {g_emProduceKind::None, g_emBehaviourWorkKind::None},
    {g_emProduceKind::Cooking, g_emBehaviourWorkKind::Cooking},
    {g_emProduceKind::DrugProduct, g_emBehaviourWorkKind::Treat},
    {g_emProduceKind::Handwork, g_emBehaviourWorkKind::Handwork},
    {g_emProduceKind::Sew, g_emBehaviourWorkKind::Sew},
    {g_emProduceKind::Smithing, g_emBehaviourWorkKind::Smithing},
    {g_emProduceKind::StoneWork, g_emBehaviourWorkKind::Handwork},
    {g_emProduceKind::CutWood, g_emBehaviourWorkKind::Cutoff},
    {g_emProduceKind::RefiningDan, g_emBehaviourWorkKind::Treat},
    {g_emProduceKind::Sacrifice, g_emBehaviourWorkKind::Carry},
    {g_emProduceKind::Refining, g_emBehaviourWorkKind::Smithing}};

// -- Items

const Dict<g_emItemLable, Str> GameDefine::ItemLabletxt =
    translated(Dict<g_emItemLable, Str>{{g_emItemLable::Wood, "木材"},
                                        {g_emItemLable::WoodBlock, "木料"},
                                        {g_emItemLable::Rock, "石头"},
                                        {g_emItemLable::RockBlock, "石块"},
                                        {g_emItemLable::Metal, "金属"},
                                        {g_emItemLable::Plant, "植物"},
                                        {g_emItemLable::PlantProduct, "植物产物"},
                                        {g_emItemLable::Ingredient, "食物原料"},
                                        {g_emItemLable::Meat, "肉类"},
                                        {g_emItemLable::Leather, "皮毛"},
                                        {g_emItemLable::Cloth, "布"},
                                        {g_emItemLable::Bone, "骨骼"},
                                        {g_emItemLable::LeftoverMaterial, "角料"},
                                        {g_emItemLable::Weapon, "武器"},
                                        {g_emItemLable::FightFabao, "法宝"},
                                        {g_emItemLable::TreasureFabao, "奇物"},
                                        {g_emItemLable::Hat, "帽子"},
                                        {g_emItemLable::Clothes, "衣服"},
                                        {g_emItemLable::Trousers, "裤子"},
                                        {g_emItemLable::Food, "食物"},
                                        {g_emItemLable::Drug, "药物"},
                                        {g_emItemLable::Dan, "灵丹"},
                                        {g_emItemLable::Spell, "符咒"},
                                        {g_emItemLable::SpellPaper, "符纸"},
                                        {g_emItemLable::Tool, "工具"},
                                        {g_emItemLable::MetalBlock, "金属锭"},
                                        {g_emItemLable::Esoterica, "秘籍"},
                                        {g_emItemLable::LingStone, "灵石"},
                                        {g_emItemLable::Garbage, "垃圾"},
                                        {g_emItemLable::Other, "其他"},
                                        {g_emItemLable::SoulCrystal, "珀"},
                                        {g_emItemLable::Treasure, "宝物"},
                                        {g_emItemLable::BambooBlock, "竹子"},
                                        {g_emItemLable::Cape, "披风"},
                                        {g_emItemLable::Horse, "灵契"}});
// Groups labels under broader kinds. No label is listed twice, so a search from label to kind
// gives at most one answer; keep that when adding labels. The None kind is a real group here,
// holding Tool, Garbage and Other. The grouping may surprise: Meat and Ingredient are Consumable
// rather than Material, and both fabao labels are Practice rather than Equipment. Hat and
// BambooBlock have display names but belong to no kind, so a walk over the kinds does not reach
// them.
const Dict<g_emItemKind, List<g_emItemLable>> GameDefine::ItemKindLinkLables{
    {g_emItemKind::Material,
     {g_emItemLable::Wood, g_emItemLable::WoodBlock, g_emItemLable::Rock, g_emItemLable::RockBlock,
      g_emItemLable::Metal, g_emItemLable::MetalBlock, g_emItemLable::Plant, g_emItemLable::PlantProduct,
      g_emItemLable::LeftoverMaterial, g_emItemLable::Leather, g_emItemLable::Cloth, g_emItemLable::Bone}},
    {g_emItemKind::Equipment,
     {g_emItemLable::Weapon, g_emItemLable::Cape, g_emItemLable::Clothes, g_emItemLable::Trousers,
      g_emItemLable::Treasure, g_emItemLable::Horse}},
    {g_emItemKind::Consumable,
     {g_emItemLable::Food, g_emItemLable::Meat, g_emItemLable::Ingredient, g_emItemLable::Drug}},
    {g_emItemKind::Practice,
     {g_emItemLable::SpellPaper, g_emItemLable::SoulCrystal, g_emItemLable::Spell, g_emItemLable::Dan,
      g_emItemLable::LingStone, g_emItemLable::Esoterica, g_emItemLable::FightFabao, g_emItemLable::TreasureFabao}},
    {g_emItemKind::None, {g_emItemLable::Tool, g_emItemLable::Garbage, g_emItemLable::Other}}};
// Membership cannot be worked out from the item kind, so a new label has to be considered for this
// set by itself. Weapon, Clothes and Trousers are in it while Cape, Treasure and Horse, also
// Equipment, are not; Spell is in it while SpellPaper is not.
const Set<g_emItemLable> GameDefine::sLableHasQ{
    g_emItemLable::Weapon,  g_emItemLable::FightFabao, g_emItemLable::TreasureFabao, g_emItemLable::Hat,
    g_emItemLable::Clothes, g_emItemLable::Trousers,   g_emItemLable::Tool,          g_emItemLable::Spell};

// -- Bodies and talk

const Dict<g_emBodyPartKind, Str> GameDefine::BodyPartTxt =
    translated(Dict<g_emBodyPartKind, Str>{{g_emBodyPartKind::Any, "任意"},
                                           {g_emBodyPartKind::Bone, "骨骼"},
                                           {g_emBodyPartKind::Flesh, "皮肉"},
                                           {g_emBodyPartKind::Meridian, "经脉"},
                                           {g_emBodyPartKind::Organ, "器官"},
                                           {g_emBodyPartKind::Virtual, "皮肉"}});
// Has no blank in front, so slot 0 is already a real topic, 食物, and a random pick may use the
// whole range of 24.
const List<Str> GameDefine::talktxts = translated(
    List<Str>{"食物", "男人", "女人", "修炼", "过往", "美景", "动物", "功法", "战斗", "气感", "厨艺", "农事",
              "玄学", "邪教", "正派", "秘密", "天气", "门派", "阵法", "昨天", "爱好", "猫",   "狗",   "早饭"});

}  // namespace Tolvaran
