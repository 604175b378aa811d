// What an item is and does, section by section.
#include "core/random/streams_kept.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/input/input.h"
#include "fight/enums/fabao_p.h"
#include "fight/fabao_data.h"
#include "fight/fabao_he_lian_mgr.h"
#include "fight/fight_define.h"
#include "game/define/game_define.h"
#include "game/define/time_words.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/areas/area_room.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/item_equpt_data.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/property_mgr.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "things/steps/item_steps.h"
#include "things/thing_mgr.h"
#include "ui/framework/misc.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/thing_description.h"
#include "work/lock_tool.h"

namespace Tolvaran {
namespace {

// Zero and negative values give no line at all, so callers can chain these without tests of their
// own.
Str positive(const char* line, float value) { return value > 0 ? tr(line, value) : Str(""); }
// A heading appears only above something: empty lines give an empty text.
Str section(const char* head, const Str& lines) { return lines.empty() ? Str("") : tr(head) + lines; }

// Null when the item lies in nobody's bag; the callers treat that as having no holder.
Npc* holderOf(ItemThing* item) { return item->InWhoseBag > 0 ? Npc::byId(item->InWhoseBag) : nullptr; }

Str fengshuiPiece(ItemThing* item) {
  if (item->FSItemState <= 0) return {};
  // The order matters: the room must exist before its feng shui is asked for, and a match means
  // something only where there is feng shui.
  const char* state = !item->AtRoom                        ? "<font color=#888888>(房间外无效)</font>"
                      : !int(item->AtRoom->get_FengShui()) ? "<font color=#888888>(无风水)</font>"
                      : item->get_FengshuiActive()         ? "<font color=#00FF00>(契合)</font>"
                                                           : "<font color=#FF0000>(不合)</font>";
  return tr("<font color=#D06508>[通灵镇物]{0}</font>\n", tr(state)) +
         (item->FSItemState == 1 ? tr("(未鉴定)\n") : item->GetFengshuiItemDesc());
}

// --- Worn

constexpr int PropertyEntry = 0, SkillEntry = 1, BaseValuesEntry = 2;

bool isTold(ItemEquptData* entry) {
  // Entries are skipped without a name, because the name is the key for looking up the property or
  // skill. Base values carry a list instead.
  return (!entry->name.empty() || entry->Type == BaseValuesEntry) && entry->hide != 1;  // base values have no name
}

Str propertyLine(ItemEquptData* entry, float scale) {
  auto property = PropertyMgr::Instance->GetDef(entry->name);
  return property ? Misc::FormatItemEquipDataStr(entry, property, scale) : Str();
}

// Turns one entry of the item itself into text. A property gives one line, base values one line
// for each number that isn't zero, and a skill up to two, for the level and for its limit.
Str ownEntry(ItemEquptData* entry, float quality, Npc* npc) {
  if (entry->Type == PropertyEntry) return propertyLine(entry, quality) + "\n";
  Str text;
  // The type is tested in the loop condition, so other entries pass through without a round. A
  // value of 2 at quality 1.5 reads as 30%.
  for (int i = 0; entry->Type == BaseValuesEntry && i < entry->basefive.Count(); ++i)
    if (float v = entry->basefive[i]; v != 0)
      text += formatText("{0}{1}  {2:N0}%\n", plusSign(v >= 0),
                         GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)), quality * v * 10);
  if (entry->Type != SkillEntry) return text;
  // The name of a skill can depend on who reads it. Without an NPC it is named as for a disciple
  // of the Dao kind.
  Str skill =
      GameDefine::GetSkillName(toValue<g_emNpcSkillType>(entry->name), !npc || npc->Rank == g_emNpcRank::Disciple,
                               npc ? npc->get_GongKind() : g_emGongKind::Dao);
  // The product is cut to a whole number before its sign is chosen: 3 at quality 1.2 is 3.6 and
  // shows as 3. The second pair raises the limit of the skill, not its level.
  for (auto [line, v] :
       {std::pair("{0}{1:F0}  {2}等级\n", entry->addv), {"{0}{1:F0}  {2}等级(提高上限)\n", entry->baddv}})
    if (v != 0) text += tr(line, plusSign(int(quality * v) >= 0), int(quality * v), skill);
  return text;
}

// Some effects wait until the wearer has reached a stage.
Str withStage(const Str& line, int level, Npc* holder) {
  // Levels above 12 share the last stage, so the lookup is not asked about them.
  auto stage = level > 12 ? g_emGongStageLevel::God2 : GameDefine::GetGongStageLevel(level);
  bool god = holder && holder->get_GongKind() == g_emGongKind::God;
  // Without a holder nothing counts as too early. For a holder below the stage whose GodCount is 0
  // the whole line turns grey; otherwise just the stage in front is coloured.
  bool early = holder && holder->get_Practice()->GodCount == 0 && holder->get_LogicStage() < level;
  return formatText(early ? "[color=#999999][{1}]{0}[/color]" : "[color=#999900][{1}][/color]{0}", line,
                    (god ? GameDefine::GongStageLevelGodTxt : GameDefine::GongStageLevelTxt).get(stage));
}

// What works for as long as it is worn.
Str wornEffect(const Str& name, float scale) {
  // An empty or unknown name gives no text, so equipment can add both modifiers without asking
  // first.
  auto def = name.empty() ? nullptr : ModifierMgr::Instance->GetDef(name);
  Str changes = def ? changesBy(*def, scale) : Str();
  return changes.empty() ? changes : changes + "\n";
}

// Describes the item as something to wear. npc is the one it is described to and affects the names
// of skills; holder is the one who carries it and decides which effects are marked as too early.
// Both may be null.
Str equipment(ItemThing* item, Npc* npc, Npc* holder) {
  auto worn = item->def->Item->Equip;
  float quality = item->GetQualityEquipValue(false);
  Str text;
  if (worn && worn->NeedSex != g_emNpcSex::None)
    text += tr("<font color=#00FF00>[仅{0}可装备]</font>\n", tr(worn->NeedSex == g_emNpcSex::Male ? "男性" : "女性"));
  text += positive("伤害强度：{0:N1}\n", damageOfWeapon(item));
  // The entries of the item itself scale with quality alone; those of its definition below get a
  // further factor from GetDefEquipDataScale.
  for (auto& entry : item->EquptData)
    if (isTold(entry)) text += ownEntry(entry, quality, npc);
  // Without an Equip part the loop gets a null list and has nothing to go through.
  for (auto& entry : worn ? worn->EquptData : nullptr) {
    Str line = isTold(entry) ? propertyLine(entry, quality * NpcEquipData::GetDefEquipDataScale(entry, item)) : Str();
    if (!line.empty())
      text += (entry->NeedLogicLevel > 0 ? withStage(line, entry->NeedLogicLevel, holder) : line) + "\n";
  }
  if (worn)
    text += wornEffect(worn->ToolModifier, NpcEquipData::scaleOfTool(item)) + wornEffect(worn->Modifier, quality);
  // The range is told only together with a speed, and is left out if it is zero.
  if (item->AttackSpeed > 0)
    text += tr("攻击速度：{0:N2}次/秒\n", item->AttackSpeed) +
            positive("攻击距离：{0:N2}米\n", worn ? worn->AttackRange : 0);
  text += positive("护盾转化加成：{0:N3}/点\n", quality * item->LingShield);
  for (auto [line, v] :
       {std::pair("最适温度上限：{1}[relativetemperature]{0:N2}[/relativetemperature]\n", item->TempMaxAdd),
        {"最适温度下限：{1}[relativetemperature]{0:N2}[/relativetemperature]\n", item->TempMinAdd}})
    if (v != 0) text += tr(line, quality * v, plusSign(v > 0));
  // The heading needs an Equip part or a list of entries. Without both, lines such as the attack
  // speed still appear, but bare.
  return section(worn || item->EquptData ? "<font color=#D06508>[装备]</font>\n" : "", text);
}

Str mount(ItemThing* item) {
  auto horse = item->def->Item->Lable == g_emItemLable::Horse ? item->GetHorseData() : nullptr;
  if (!horse) return {};
  auto race = horse->FromRace.empty() ? nullptr : NpcMgr::Instance->GetRaceDef(horse->FromRace);
  // The name comes from the race, else from ModName, and if that is empty too, the contract is
  // called mysterious.
  Str name = race ? race->DisplayName : horse->ModName;
  return formatText("<font color=#D06508>[{0}]</font>\n", GameDefine::GetItemLalbeName(g_emItemLable::Horse)) +
         tr("契约：{0}\n", name.empty() ? tr("神秘") : name) +
         (horse->Speed > 0 ? tr("移动速度：{0:F2}\n", horse->Speed) : tr("移动速度：未改变\n"));
}

// --- Taken

// What goes on working after the meal.
Str effect(const Str& name) {
  // A missing definition ends the text here. One with Display of 0 or less tells its changes but
  // not its name, and the length is added only if Duration is above 0.
  auto def = name.empty() ? nullptr : ModifierMgr::Instance->GetDef(name);
  if (!def) return {};
  Str text = changesBy(*def, 1);
  if (!text.empty()) text += "\n";
  if (def->Display <= 0) return text;
  return tr(def->Duration > 0 ? "{0}（{1}）\n" : "{0}\n", def->DisplayName, lengthOfTime(def->Duration)) + text;
}

Str meal(FoodData* food) {
  if (!food) return {};
  Str text = positive("精元：{0}\n", food->PracticeNutrition) + positive("食物：{0}\n", food->get_RealNutrition()) +
             positive("水份：{0}\n", food->Water) + positive("娱乐：{0}\n", food->FunAddion);
  // Tested before moods and effects are added, so the warning about raw food appears only together
  // with some nourishment, water or fun.
  if (!text.empty() && food->EatDirectable < 1) text = tr("<font color=#FF0000>(生食)</font>\n") + text;
  for (auto& mood : food->Moods)
    if (Str brought = moodBrought(mood); !brought.empty()) text += brought + "\n";
  text += effect(food->Modifier);
  return section("<font color=#D06508>[食用]</font>\n", text);
}

// Either part may be missing: no efficiency leaves the duration alone, and no days leave out the
// duration.
Str healing(float value, float days) {
  const Str lasts = days > 0 ? tr("持续时间：{0:N2}天\n", days, lengthOfTime(days * DaySeconds)) : Str();
  return positive("治疗效率：{0:N2}\n", value) + lasts;
}

Str drug(DrugData* drug) {
  if (!drug) return {};
  Str text = healing(drug->Value, drug->Duration), parts;
  for (auto part : drug->Parts)
    if (int(part)) parts += GameDefine::BodyPartTxt.get(part) + " ";
  // Body parts are named only next to a healing value or a duration; on their own they would say
  // nothing.
  if (!text.empty() && !parts.empty()) text += tr("作用部位：") + parts + "\n";
  return section("<font color=#D06508>[药物]</font>\n", text);
}

// Insight comes more easily to a clear mind.
Str insight(float value, Npc* npc) {
  if (value <= 0) return {};
  // The gain can be worked out only for a disciple of the Dao kind. Everyone else, and a
  // description without an NPC, gets the general hint.
  const bool learns = npc && npc->get_IsDisciple() && npc->get_GongKind() == g_emGongKind::Dao;
  return tr("参悟经验：{0}\n", value) + (learns ? tr("此人约得{0:N0}\n", npc->get_Practice()->insightFrom(value))
                                                : tr("实得多少，看心境和学习速度\n"));
}

// The days of a mortal always lead to the breakthrough.
Str unneeded(const Str& modifier, Npc* npc) {
  auto def = modifier.empty() ? nullptr : ModifierMgr::Instance->GetDef(modifier);
  auto helps = [](auto& change) { return change->Name == "PracticeRateAddPFromDan"; };
  // Speaks only of pills whose modifier has this change, and only to a disciple.
  if (!def || !npc || !npc->get_IsDisciple() || std::ranges::none_of(def->Properties, helps)) return {};
  // There may be no bottleneck ahead, in which case nothing is promised.
  auto neck = npc->get_Practice()->neckAhead();
  const bool isSure = neck && neck->Kind == g_emGongBottleNeckType::Work;
  return isSure ? tr("<font color=#D06508>{0}下一次突破必定成功，用不着它</font>\n", npc->GetName()) : Str();
}

Str elixir(ElixirData* pill, Npc* npc) {
  if (!pill) return {};
  return tr("<font color=#D06508>[丹药]</font>\n") + healing(pill->RecoveryValue, pill->RecoveryDuration) +
         positive("灵气：{0}\n", pill->Ling) + positive("筑基值：{0}\n", pill->ZhuJi) + insight(pill->TreeExp, npc) +
         (pill->Fesistance != 1 ? tr("耐药性：{0:P2}\n", 1 - pill->Fesistance) : Str()) +
         positive("分神数：{0}\n", pill->GodSoulCount) + effect(pill->Modifier) + unneeded(pill->Modifier, npc);
}

Str book(ItemThing* item, Npc* npc) {
  auto book = item->get_IsEsoterica() ? EsotericaMgr::Instance->GetEsoterica(item->EsotericaID) : nullptr;
  auto pattern = book ? EsotericaMgr::Instance->GetEsotericaTemplate(book->TID) : nullptr;
  // pattern is null whenever book is, so this one test covers both before GLevel is read.
  if (!pattern || int(book->GLevel) < 1) return {};
  auto& stages = GameDefine::GongStageLevelTxt;
  Str text = tr("<font color=#D06508>[秘籍·{0}]</font>\n", tr(book->IsSys ? "玄门秘籍" : "旁门心得")) +
             tr("[color=#00FF00][装备后可参悟][/color]\n");
  if (Str kind = GameDefine::GetEsotericaTypeStr(pattern->Type); !kind.empty()) text += tr("分类:{0}\n", kind);
  text += tr("提高道行:{0}\n", book->Difficulty);
  if (npc) {
    // With an NPC the required stage is set beside the one reached, and a warning follows if that
    // is lower. Without one only the requirement is told.
    auto reached = npc->get_Practice()->get_GongStateLevel();
    text += tr("需求境界：{0}({1})\n", stages.get(book->GLevel), stages.get(reached));
    if (reached < book->GLevel) text += tr("<font color=#FF0000>(境界不够，无法修炼)</font>\n");
  } else {
    text += tr("需求境界：{0}\n", stages.get(book->GLevel));
  }
  text += tr("秘籍内容:\n") + formatText("<font color=#CCFF66>{0}</font>\n",
                                         GameDefine::GetFixedStory(nullptr, effectOfArt(*pattern, book)));
  bool known = CangJingGeMgr::Instance && CangJingGeMgr::Instance->CheckEso(item->EsotericaID);
  return text + tr(known ? "<font color=#FFFF33>此秘籍已收录至藏经阁</font>\n" : "");
}

// --- Treasures

Str treasure(ItemThing* item, bool innerCore) {
  // The keys view string literals, which live as long as the program, so the static map never
  // holds a dangling view.
  static const std::unordered_map<std::string_view, const char*> relations = {
      {"SysFabao_Positive", "五行：相生\n"}, {"SysFabao_Same", "五行：相同\n"}, {"SysFabao_Negative", "五行：相克\n"}};
  if (!item->get_IsFaBao()) return {};
  auto& fabao = *item->Fabao;
  int god = item->CheckSpecialFlag(g_emNpcSpecailFlag::GodFabaoOwnerID);
  // An inner core takes precedence over a sacred object, and that over a plain treasure. Only the
  // second names an owner.
  Str text = innerCore ? tr("<font color=#D06508>[内丹]</font>\n")
             : god > 0 ? tr("<font color=#D06508>[法宝·信仰圣物]</font>\n") +
                             tr("归属：[color=#D06508]{0}[/color]\n", nameOfThing(god, "未知"))
                       : tr("<font color=#D06508>[法宝]</font>\n");
  bool fights = fabao.Kind == g_emItemLable::FightFabao;
  if (fights) text += tr("天劫洗练：{0}次\n", fabao.GodCount);
  for (auto& [id, base] : fabao.PS) {
    // Properties without a text are skipped, so a new one stays unseen until it gets an entry in
    // the table.
    Str line = FightDefine::get_TxtFabaoP().get(id);
    if (line.empty()) continue;
    // The value comes from GetProperty, not from the pair in PS, which serves for its key here.
    // Fighting treasures also get a remark comparing it with the base value.
    float value = fabao.GetProperty(id);
    text += formatText(line, value);
    if (fights)
      text += " (" + GameUlt::GetFabaoValueDesc(value, fabao.GetBaseValue(id), id == g_emFaBaoP::AttackRate) + ")";
    text += "\n";
  }
  if (auto relation = relations.find(fabao.PSModifierName.sv()); relation != relations.end())
    text += tr(relation->second);
  Str abilities;
  for (auto& ability : fabao.AbilityDatas) abilities += formatText("[color=#FF8B00]{0}[/color]\n", ability->Desc);
  return text + section("<font color=#D06508>[秘宝]</font>\n", abilities);
}

Str embryo(ItemThing* item) {
  Str steps;
  // Anything but an embryo yields a null list and so no section.
  for (auto& step : item->get_IsFabaoEmbryo() ? item->FabaoAcriveData->Actives : nullptr)
    steps += formatText("{0}({1:N0}/{2:N0})\n", step->def->des, step->get_GetCount(), step->get_GetActiveMax());
  return section("<font color=#D06508>[激活进度]</font>\n", steps);
}

Str spiritTool(ItemThing* item) {
  if (!item->get_IsHelianitem()) return {};
  auto& tool = *item->HelianValue;
  auto holder = holderOf(item);
  auto kind = holder ? holder->get_GongKind() : g_emGongKind::Dao;
  int needed = FabaoHeLianMgr::GetActiveCount(tool.defid);
  // Capped at the number needed, so five tools where three suffice read as 3/3. Without a holder
  // the count is 0.
  int worn = holder ? std::min(needed, holder->Equip->GetHelianThings(tool.npcid).Count()) : 0;
  // The first case that fits wins: a holder who is the very NPC of the tool gets no condition, the
  // God and Body kinds a refusal, and the rest the count. Nobody holding it counts as the Dao
  // kind.
  Str condition = holder && holder->ID == tool.npcid ? Str()
                  : kind == g_emGongKind::God        ? tr("神道修行无法使用灵器\n")
                  : kind == g_emGongKind::Body       ? tr("炼体修行无法使用灵器\n")
                                               : tr("激活条件:{0}之灵器({1}/{2})\n", tool.npcname, worn, needed);
  return tr("<font color=#D06508>[灵器]</font>[color=#66FFFF]({0})[/color]\n", tool.npcname) +
         FabaoHeLianMgr::GetFabaoHelianDes(tool.defid, tool.sparam) +
         formatText("\n[color={0}]{1}[/color]", tool.isactive ? "#00FF00" : "#FF0000", condition);
}

Str waiting(ItemThing* item) {
  Str text;
  // The remaining time is the return second minus the present one, so it is right just for the
  // moment the text is made.
  if (auto loan = item->GetStep<ReturnFbToRent>())
    text += tr("\n可持有时间：{0}", GameDefine::Time2String(loan->ReturnSec - World::Instance->get_TolSecond()));
  if (item->def->Name != "Item_AuctionPaper") return text;
  Value days = LuaMgr::Instance->NpcDoLuaWithResult(nullptr, "GameUlt.GetNextAuctionDay()");
  // Part of a day counts as a whole one: 2.3 becomes 3. If the script gives no number, the line is
  // left out.
  return days.isNumber() ? text + tr("\n距离下次拍卖会还剩{0}天", int(std::ceil(days.toDouble()))) : text;
}

Str captive(ItemThing* crate) {
  auto animal = as<PackAnimal>(crate->pAnimal.get());
  if (!animal) return {};
  // A text written for this very animal comes before the general one built from its race.
  if (!animal->desc.empty()) return animal->desc;
  auto race = NpcMgr::Instance->GetRaceDef(animal->race);
  return race ? tr("\n这里面似乎困着一只{0}", race->DisplayName) : Str();
}

// For developers and makers of mods
Str debugLines(ItemThing* item) {
  using Engine::Input, Engine::KeyCode;
  // All three keys must be held at once; the first one that isn't ends it.
  for (auto key : {KeyCode::LeftAlt, KeyCode::LeftControl, KeyCode::LeftShift})
    if (!Input::held(key)) return {};
  Str text =
      formatText("\nDEBUG:\nID:{2}\nFree:{0}\nLock:{1}\nStuff:{3}\nBurningPoint:{4}\nPutDown:{5}\nByMod:{6}\n",
                 item->get_FreeCount(), item->Lock ? item->Lock->get_LockCount() : 0, item->ID,
                 item->StuffDef ? item->StuffDef->Name : Str(), item->BurningPoint, item->CreateTime, item->FromMod);
  SpaceThing* space = item->get_SpaceThing();
  if (space && space->Lock)
    text += formatText("SpaceFree:{0}/{1} SpaceLock:{2}\n", space->Lock->get_FreeCount(),
                       space->Lock->get_ToltalCount(), space->Lock->get_LockCount());
  return text;
}

}  // namespace

// Quality and rate add a tenth of their product on top of the plain damage: damage 10 at quality
// 1.5 and rate 2 gives 10 * (0.3 + 1) = 13. Treasures and things without an Equip part give 0,
// which makes equipment drop the line.
float damageOfWeapon(ItemThing* item) {
  auto worn = item->def->Item->Equip;
  if (!worn || item->get_IsFaBao()) return 0;
  return worn->Damage * (item->GetQualityEquipValue(false) * item->get_Rate() * 0.1f + 1);
}

// A treasure carried by a spirit beast; it is the holder that makes the difference, so the same
// item reads differently once it leaves the bag.
bool isInnerCore(ItemThing* item) { return item->get_IsFaBao() && holderOf(item) && holderOf(item)->get_IsLingShou(); }

// Describes what a recipe would yield, by making a throwaway piece of middling quality and asking
// equipment about it. Definitions without an Item part give an empty text. stuff may be null if
// the material is still open.
Str describeProduct(ThingDef* def, ThingDef* stuff) {
  constexpr float UsualQuality = 0.5f;
  ItemData* data = def->Item;
  if (!data) return {};
  // Declared before the piece, so it is destroyed after it and covers its whole life.
  StreamsKept kept;  // a made piece may draw its name
  Ref<ItemThing> piece = make<ItemThing>();
  piece->ThingType = g_emThingType::Item;
  piece->def = def;
  piece->StuffDef = stuff;
  piece->Quality = UsualQuality;
  piece->SetPropertyByDefAndStuff(def, stuff, 0, /*fromQuickLoad=*/true);
  piece->OnInheritFromStuff(stuff, 0, {}, /*makeart=*/false);
  Str worn = equipment(piece, nullptr, nullptr);
  if (!worn.empty() && piece->GetQuality() >= 0) {
    // The note says that the material matters too when none was given and the recipe lets the
    // maker choose one.
    const bool anyStuff = !stuff && data->BeMade && !data->BeMade->StuffCategories.empty();
    worn += tr(anyStuff ? "（按品质{0:N0}计，随品质和材料而变）\n" : "（按品质{0:N0}计，随品质而变）\n",
               UsualQuality * 100);
  }
  // These depend on the definition alone, so no piece is needed; the null NPC leaves out the
  // personal hints.
  return worn + meal(data->Food) + drug(data->Drug) + elixir(data->Elixir, nullptr);
}

Str describeTreasure(ItemThing* item) { return treasure(item, isInnerCore(item)); }

// Joins the sections in the order shown; a section that doesn't apply is empty. Needs a definition
// with an Item part, which is read without a test. As a reward the item is told without its
// present circumstances: no inner core, no holder for its equipment effects and no maker.
Str describeItem(ItemThing* item, Npc* npc, bool asReward) {
  auto& data = *item->def->Item;
  bool innerCore = !asReward && isInnerCore(item);
  // The hint says to carry the item, so it disappears once somebody does.
  const bool usable = !data.UseLua.empty() && !item->get_IsFabaoEmbryo() && !holderOf(item);
  // A treasure remembers the name of what it was made from, other items point to their material.
  // An inner core shows neither.
  Str material = item->get_IsFaBao() ? item->Fabao->OName : item->StuffDef ? item->StuffDef->get_ThingName() : Str();
  Str text = join({positive("幽淬次数：{0}次\n", item->YouPower), positive("道淬次数：{0}次\n", item->DaoPower),
                   positive("灵淬次数：{0}次\n", item->LingPower), materialSection(innerCore ? Str() : material),
                   fengshuiPiece(item), equipment(item, npc, asReward ? nullptr : holderOf(item)), mount(item),
                   meal(data.Food), drug(data.Drug), book(item, npc),
                   usable ? tr("[color=#00FF00][带在身上，在装备页点它便可使用][/color]\n") : Str(),
                   elixir(data.Elixir, npc), treasure(item, innerCore), embryo(item), spiritTool(item),
                   GameUlt::GetWuTiBaseInfo(item, false, /*WrapEnd=*/true)});
  // The step is looked up only for items flagged as eggs. The share is clamped, so 0.75 reads as
  // 75% and an overdue egg stays at 100%.
  if (auto egg = item->CheckNoStackFlag(NoStackFlagDef::Egg) ? item->GetStep<EggBirthStep>() : nullptr)
    text += tr("孵化进度：{0:N0}%\n", std::clamp(share(egg->RunPregnentTime, egg->PregnentTime), 0.f, 1.f) * 100);
  if (!asReward && !item->Author.empty()) text += tr("制作者：") + item->Author;
  // The lines on loans, auctions and debugging start with their own line break, as the maker's
  // name ends without one.
  return text + captive(item) + waiting(item) + debugLines(item);
}

}  // namespace Tolvaran
