/*
 * Turns a magic into a button: shows what it costs, tells whether an Npc can cast it, and orders
 * or withdraws the cast. GetBntData finds or builds the shared button and refills its costs for
 * the Npc given; CheckEnable and GetCostDesc then read those stored costs, so call it again before
 * asking about somebody else. Orders already standing are found by casts(), which drives the
 * pressed state, the marked targets and the withdrawal. A new order goes through DoAct, which
 * casts at once, asks in a dialog, or hands over to a selection mode of the UI.
 */
#include "ui/actions/npc_magic_bnt.h"
#include "assets/tf_mgr.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_type.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_time.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/prestige_rank.h"
#include "npc/npc.h"
#include "practice/body_practice.h"
#include "practice/enums/magic_type.h"
#include "practice/magic_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/logic/orders/dialogs.h"
#include "ui/logic/ui_logic_mgr.h"
#include "work/enums/individual_command_type.h"
#include "work/orders/give.h"
#include "work/orders/magic_commands.h"
#include "world/outer/outspread_defs.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

// Only the reference is static. The dictionary is never deleted, so no button is destroyed during
// program exit; Clear() is what empties it.
auto& sMagicData = *new Dict<Str, Ref<NpcMagicBnt>>;

Str costLine(const Str& line, bool affordable) {
  return affordable ? line : Str("[color=#FF0000]" + line + "[/color]");
}

int stockOf(Npc& npc, const ItemCostData& cost) {
  // A cost with quenching of 1 or more is paid from the caster's own body practice, not the
  // warehouse. Somebody of another kind than Body has none of it, so such a cost stops him.
  if (cost.quenching < 1) return World::Instance->Warehouse->GetItemCount(cost.name);
  auto body = npc.get_GongKind() == g_emGongKind::Body ? npc.get_Practice()->BodyPracticeData.get() : nullptr;
  return body ? body->GetQuenchingItemCount(cost.name) : 0;
}

// Without one of its own, a sect has that of its kind.
Str pictureOf(int sect) {
  auto& sects = *SchoolGlobleMgr::Instance;
  auto rank = sects.GetSchoolPrestigeRank(sect);
  if (auto data = sects.GetSchoolData(sect); data && !data->TexPath.empty()) return data->TexPath;
  // Ranks compare by their order in the enum: up to Rank21 gives the first picture, from Rank11
  // upwards the second, and whatever lies between gets the neutral third.
  if (rank <= g_emPrestigeRank::Rank21) return "res/Sprs/map/map_xiepai01";
  return rank >= g_emPrestigeRank::Rank11 ? "res/Sprs/map/map_zhengpai01" : "res/Sprs/map/map_tongyong01";
}

}  // namespace

// The handlers capture the button, not its costs, so they see whatever InitBntData stored last.
// Without a def no handler is set.
NpcMagicBnt::NpcMagicBnt(MagicDef* magic) : def(magic) {
  if (!def) return;
  Name = def->DisplayName;
  Desc = def->get_Desc();
  Icon = def->Icon;
  CMD = def->CMD;
  IsVaild = life_.only([this](Thing* t, AreaBase*) { return CheckVaild(t); });
  IsEnable = life_.only([this](Thing* t, AreaBase*) { return CheckEnable(t); });
  IsActed = life_.only([this](Thing* t, AreaBase*) { return casts(t).Count() > 0; });
  GetTargetPos = life_.only([this](Thing* t, AreaBase*) { return targets(t); });
  Act = life_.only([this](Thing* t, AreaBase*) {
    // The list is taken once, before anything is finished. Testing it again afterwards would find
    // it empty and order the magic anew with the same press that withdrew it.
    auto ordered = casts(t);
    for (auto& cast : ordered) cast->FinishCommand(true);
    if (ordered.empty()) DoAct(t);
  });
}

// The dictionary owns the button. After Clear(), or once another def has replaced it, a bare
// pointer kept from here may dangle.
NpcMagicBnt* NpcMagicBnt::GetBntData(const Str& magic, Npc* npc) {
  auto def = PracticeMgr::Instance->GetMagicDef(magic);
  if (!def) return nullptr;
  auto& button = sMagicData[magic];
  // A button still holding a different MagicDef object under the same name is replaced, since its
  // texts, icon and CMD were copied from the old one.
  if (!button || button->def != def) button = new NpcMagicBnt(def);
  button->InitBntData(npc);
  return button;
}

void NpcMagicBnt::Clear() { sMagicData.Clear(); }

// CostGong and ItemCost are the same for everybody; the others are worked out for this Npc.
void NpcMagicBnt::InitBntData(Npc* npc) {
  CostLing = def->RealCostLing(npc);
  CostAge = def->RealCostAge(npc);
  CostGong = def->CostGong;
  CostLingMax = def->RealCostMaxLing(npc);
  CostFaith = def->RealCostFaith(npc);
  ItemCost = def->ItemCost;
  ECost = def->GetECost(npc);
}

// --- Whether it can be paid ---

bool NpcMagicBnt::CheckVaild(Thing* thing, AreaBase*) const {
  return !thing->get_IsDeath() && !as<Npc>(thing)->IsCorpse && thing->get_IsPlayerThing();
}

// The thing has to be an Npc. A standing order passes before any cost is looked at, otherwise
// somebody who can no longer pay could not withdraw it.
bool NpcMagicBnt::CheckEnable(Thing* thing, AreaBase*) const {
  if (casts(thing).Count()) return true;  // to take it back
  auto& npc = *as<Npc>(thing);
  auto& practice = *npc.get_Practice();
  // Having exactly the cost is enough: with a maximum age of 120 and an age of 115, a CostAge of 5
  // passes and 6 fails. A CostAge of 0 skips the test, so somebody past his maximum age isn't
  // stopped by it.
  if (npc.get_LingV() < CostLing || (CostAge > 0 && npc.get_MaxAge() - npc.get_Age() < CostAge) ||
      practice.StageValue < CostGong || npc.get_MaxLing() < CostLingMax || practice.get_GodFaith() < CostFaith ||
      !npc.get_CanDoMagic())
    return false;
  if ((ECost && !MagicCostCheck::Check(ECost, &npc)) || !CheckSpecialCost(def->Name)) return false;
  for (auto& cost : ItemCost)
    if (stockOf(npc, *cost) < cost->get_rcount()) return false;
  if (def->EnableFlag != g_emNpcSpecailFlag{} && npc.HasSpecialFlag(def->EnableFlag)) return false;
  // Only magics of type Class have a script to ask, and it is asked after all the costs. If none
  // is found, the magic counts as enabled.
  auto script = def->Type == MagicType::Class ? PracticeMgr::Instance->GetMagicClass(def->Name) : nullptr;
  return !script || script->EnableCheck(thing);
}

Str NpcMagicBnt::GetCostDesc(Npc* npc) const {
  // A cost of 0 gives no line. A cost of 50 with 30 at hand gives "50(30)" in red.
  auto line = [](const char* format, float cost, float has) {
    return cost > 0 ? costLine(TFMgr::Get(format, {cost, has}), has >= cost) : Str();
  };
  Str text = Str("") + line("\n灵气：{0:N0}({1:N0})", CostLing, npc->get_LingV()) +
             line("\n削减最大灵气：{0:N0}({1:N0})", CostLingMax, npc->get_MaxLing()) +
             line("\n寿元：{0:N0}({1:N0})", CostAge, npc->get_MaxAge() - npc->get_Age()) +
             line("\n信仰：{0:N0}({1:N0})", CostFaith, npc->get_Practice()->get_GodFaith());
  if (ECost) text = text + MagicCostCheck::GetDesc(ECost, npc);
  for (auto& cost : ItemCost) {
    auto item = ThingMgr::Instance->GetDef(g_emThingType::Item, cost->name);
    MakeCountString(text, item ? item->get_ThingName() : cost->name, cost->get_rcount(), stockOf(*npc, *cost));
  }
  // Called for the line it appends; the answer isn't needed here, as that line already turns red
  // when the stock is short.
  CheckSpecialCost(def->Name, text);
  return text + line("\n修为：{0:N0}({1:N0})", CostGong, npc->get_Practice()->StageValue);
}

int NpcMagicBnt::get_cuiCostCount() { return CommandAbsorbLing::get_cuiCostCount(); }

// The need stands before the stock: needing 3 and having 2 reads "3/2", in red.
void NpcMagicBnt::MakeCountString(Str& txt, const Str& thingName, int rcount, int count) {
  txt = txt + costLine(TFMgr::Get("\n{0}: {1}/{2}", {thingName, rcount, count}), count >= rcount);
}

bool NpcMagicBnt::CheckSpecialCost(const Str& magicname) {
  Str unused;
  return CheckSpecialCost(magicname, unused);
}

bool NpcMagicBnt::CheckSpecialCost(const Str& magicname, Str& txt) {
  constexpr std::string_view Prefix = "Magic_";
  std::string_view magic = magicname.sv();
  // The name counts with or without the prefix, so "Magic_SoulCrystalYouPowerUp" and
  // "SoulCrystalYouPowerUp" need the same item. Names outside the three below have no special cost
  // and pass.
  if (magic.starts_with(Prefix)) magic.remove_prefix(Prefix.size());
  const char* name = magic == "JieHuiDaoPowerUp"         ? "Item_God_JieHui"
                     : magic == "SoulCrystalYouPowerUp"  ? "Item_SoulCrystalYou"
                     : magic == "SoulCrystalLingPowerUp" ? "Item_SoulCrystalLing"
                                                         : nullptr;
  auto item = name && World::Instance ? ThingMgr::Instance->GetDef(g_emThingType::Item, name) : nullptr;
  if (!item) return true;
  int need = get_cuiCostCount(), count = World::Instance->Warehouse->GetItemCount(item->Name);
  // The free count replaces the warehouse count only when the latter suffices. Needing 10 with 12
  // stored but 8 free, the line reads 10/8 and the check fails; with 7 stored it reads 10/7 and
  // the map isn't asked.
  if (count >= need) count = World::Instance->map->Things->GetSpecialItemFreeCount(item->Name);
  if (!txt.isNull()) MakeCountString(txt, item->get_ThingName(), need, count);
  return count >= need;
}

// --- Casting ---

List<Ref<Command>> NpcMagicBnt::casts(Thing* thing) const {
  List<Ref<Command>> found;
  // Scripted magics share the command "MagicNormal" and are told apart by Param::Magic. The others
  // are known by their CMD alone.
  bool scripted = def->Type == MagicType::Class;
  for (auto& command : thing->CheckCommand(scripted ? Str("MagicNormal") : CMD, true))
    if (command->m_bValid && (!scripted || command->get(Param::Magic) == def->Name)) found.Add(command);
  return found;
}

List<Vec3> NpcMagicBnt::targets(Thing* thing) const {
  List<Vec3> places;
  for (auto& command : casts(thing)) {
    auto scripted = as<CommandMagicNormal>(command);
    if (!scripted) places.Add(command->get_Pos());
    // The keys of a scripted order are IDs of things if isthing is set, otherwise grid cells.
    // Things that can't be found any more are left out.
    for (int id : scripted ? scripted->keys : List<int>())
      if (!scripted->isthing)
        places.Add(GridMgr::Inst->Grid2Pos(id));
      else if (auto target = ThingMgr::Instance->FindThingByID(id))
        places.Add(target->get_ViewPos());
  }
  return places;
}

void NpcMagicBnt::DoAct(Thing* thing, AreaBase*) const {
  auto& logic = *UILogicMgr::Instance;
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = def->SelectMode > g_emSelectMode::Single ? "res/Sprs/ui/icon_storagearea" : "res/Sprs/ui/icon_sousuo01";
  if (def->Type == MagicType::Class) {
    if (def->SelectMode == g_emSelectMode::None) return castWithoutTarget(as<Npc>(thing));
    return logic.ChangeMode(g_emUILogicMode::MagicCommand, entry, false, {def->Name, thing});
  }
  if (def->SelectType != g_emIndividualCommandType::None)
    return logic.ChangeMode(g_emUILogicMode::IndividualCommand, entry, false,
                            {thing, def->SelectType, CMD, def->CheckFlag, def->Name, def->BatchType});
  // An earlier order of this CMD is removed before the new one, which has the caster himself as
  // its target.
  thing->RemoveCommand(CMD);
  if (auto command = thing->AddCommand(CMD, {thing})) command->set(Param::Magic, def->Name);
}

// A few ask how long, or where.
void NpcMagicBnt::castWithoutTarget(Npc* npc) const {
  // The dialogs answer later, so the caster and the name are held by value instead of through the
  // button, which may be gone by then.
  auto cast = [caster = Ref(npc), magic = def->Name](const Value& parameter) {
    auto command = give<CommandMagicNormal>(caster, List<int>(), false, magic);
    if (!command) return;
    if (!parameter.isNull()) command->set(Param::ForMagic, parameter);
    // casts() recognises a scripted order by this parameter.
    command->set(Param::Magic, magic);
  };
  std::vector<Orders::Choice> choices;
  if (def->ClassName == "Magic_GodPXinZhai") {
    constexpr float MostDays = 28;
    // Turns the slider's amount into whole days from 1 to 28: 0 gives 1, 3.6 gives 4, and the top
    // of 27 gives 28. The label and the order both use it, so they agree; the order gets the days
    // in seconds.
    auto days = [](float v) { return std::floor(v) + 1; };
    Orders::askAmount(
        TFMgr::Get("请选择心斋时间"), MostDays - 1, [=](float v) { return TFMgr::Get("心斋时长：{0}天", {days(v)}); },
        {}, [=](float v) { cast(days(v) * DaySeconds); });
  } else if (def->ClassName == "Magic_lingshou_outspread") {
    for (auto& region : OutspreadMgr::Instance->GetOpenRegions()) {
      auto known = OutspreadMgr::GetRegionDef(region);
      auto place = PlacesMgr::Instance->GetPlaceDef(known->ClickPlace);
      choices.push_back({region, known->DisplayName, place ? place->Icon : Str()});
    }
    Orders::chooseOne(
        {}, choices, [cast](Str region) { cast(region); }, false);
  } else if (def->ClassName == "Magic_lingshou_school") {
    constexpr int Sects = 12;
    auto& sects = *SchoolGlobleMgr::Instance;
    for (int id = 1; id <= Sects; ++id)
      if (sects.giftsTo(id) > 0) choices.push_back({std::to_string(id), sects.GetSchoolName(id), pictureOf(id)});
    // Choices are keyed by text, so sect 7 travels as "7" and becomes a number again before it
    // reaches the order.
    Orders::chooseOne(
        {}, choices, [cast](Str id) { cast(Value(id).to<int>()); }, false);
  } else {
    cast({});
  }
}

}  // namespace Tolvaran

#include "ui/actions/npc_magic_bnt.inc"
