// What an item is good for: wearing, eating, using; and what it is called.
#include "assets/tf_mgr.h"
#include "core/state/raised.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_item_local.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/kinds_of_game.h"
#include "game/script_bearer.h"
#include "lua/lua_mgr.h"
#include "npc/item_equpt_data.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/esoterica_mgr.h"
#include "story/modifiers/modifier_def.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/buildings/fengshui_item_special.h"
#include "things/enums/item_lable.h"
#include "things/enums/room_kind.h"
#include "things/item_thing.h"
#include "things/steps/item_steps.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "things/work_of_art.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/item_pack.h"

namespace Tolvaran {

// --- Wearing ---

float ItemThing::GetQualityEquipValue(bool oldvision) const {
  // Items whose label has no quality count as full value, unless oldvision asks for the formula
  // regardless.
  if (!oldvision && !GameDefine::CheckLableHasQuality(def->Item->Lable)) return 1;
  // A lack of quality costs half its size: quality 0.6 gives 1 - 0.4 * 0.5 = 0.8, and quality 1
  // gives 1. Works of art use their own value instead.
  return get_IsArt() ? ArtEquipValue : 1 - (1 - Quality) * 100 * 0.005f;
}

static Ref<ItemEquptData> effect(const Str& name, float addv, float baddv) {
  auto data = make<ItemEquptData>();
  data->name = name;
  data->addv = addv;
  data->baddv = baddv;
  return data;
}

// Each call appends an entry, even if one with the same name exists, so calling it twice gives the
// effect two entries.
void ItemThing::AddEquiptData(const Str& name, float addv, float addp, float baddv, float baddp,
                              g_emNpcSpecailFlag flag, const Str& modifier, bool hide) {
  auto data = effect(name, addv, baddv);
  data->addp = addp;
  data->baddp = baddp;
  data->flag = flag;
  data->modifier = modifier;
  data->hide = hide;
  EquptData.Add(data);
}

void ItemThing::AddEquiptSkillData(g_emNpcSkillType skill, float level, float levelover) {
  // The skill is stored under its formatted name, with level and levelover in the two value
  // fields. Type 1 tells it from the entries made by AddEquiptData.
  auto data = effect(formatText("{0}", skill), level, levelover);
  data->Type = 1;
  EquptData.Add(data);
}

Color ItemThing::GetEquptColor() const {
  // The fully transparent colour is returned before any material is looked at, so neither stuff
  // nor definition tints such items.
  if (def->KeepModelColor >= 1 || SArt) return {0, 0, 0, 0};
  ItemDataBeMaterial* material = materialOf(StuffDef);
  return material ? material->get_ColorWhenBeMain() : def->get_Color();
}

static EquipData* equipOf(ThingDef* def) { return def && def->Item ? def->Item->Equip.get() : nullptr; }

HorseData* ItemThing::GetHorseData() const {
  EquipData* equip = equipOf(def);
  // The item's own data wins over that of the definition; the result is null if neither exists.
  return HorseData || !equip ? HorseData.get() : equip->HorseData.get();
}

// Returns the item's own cape if it has one, else the definition's. With a material, a tinted copy
// is made on the first call and kept, so a later change of StuffDef does not recolour it.
CapeData* ItemThing::GetCapeData() {
  EquipData* equip = equipOf(def);
  if (CapeData || !equip) return CapeData;
  ItemDataBeMaterial* material = materialOf(StuffDef);
  if (!equip->CapeData || !material) return equip->CapeData;
  // The tint goes into a copy because the definition's cape is shared by all items of that kind.
  CapeData = new Tolvaran::CapeData;
  CapeData->CopyFrom(equip->CapeData);
  CapeData->ColorR = material->ColorWhenBeCape;
  // The second colour is the first one times 1.3.
  CapeData->ColorG = GameUlt::Color2HtmlString(GameUlt::HtmlString2Color(material->ColorWhenBeCape) * 1.3f);
  return CapeData;
}

void ItemThing::BindItem2Npc(Npc* npc) {
  // A null npc leaves an existing binding in place; UnBindNpc is the way to remove it.
  if (!npc) return;
  Bind2Npc = npc->ID;
  Bind2NpcName = npc->GetName();
}

void ItemThing::UnBindNpc() {
  Bind2Npc = 0;
  Bind2NpcName = nullptr;
}

void ItemThing::SetCarryTime(int npcid, float normaltime, float closedoortime) {
  auto& time = ItemCarryDic[npcid];
  if (!time) time = new ItemCarryTime;
  // Despite the name of the method, both times are added to what this npc has gathered so far.
  time->normalTime += normaltime;
  time->closeDoorTime += closedoortime;
}

float ItemThing::GetCarryTime(int npcid) const {
  ItemCarryTime* time = ItemCarryDic.get(npcid);
  // Ordinary time counts in days at half the weight of a closed-door unit: 2 days give 0.01, as
  // does a closeDoorTime of 1. An npc without an entry gets 0, and none is created.
  return time ? time->closeDoorTime * 0.01f + time->normalTime / DaySeconds * 0.005f : 0;
}

// --- Eating and using ---

bool ItemThing::EatAble() const {
  FoodData* food = def->Item ? def->Item->Food.get() : nullptr;
  // The four values are summed before the test, so a negative one can cancel the others: 5 and -5
  // make 0, and then a modifier, mood or damage is needed.
  if (food && (food->get_RealNutrition() + food->Water + food->PracticeNutrition + food->FunAddion > 0 ||
               !food->Modifier.empty() || !food->Moods.empty() || !food->Damages.empty()))
    return true;
  // Food that gives nothing does not settle it: the same item can still be eaten for one of its
  // elixir effects.
  ElixirData* elixir = def->Item ? def->Item->Elixir.get() : nullptr;
  return elixir &&
         (elixir->ZhuYan > 0 || elixir->Ling > 0 || elixir->ZhuJi > 0 || elixir->TreeExp > 0 || elixir->BodyType != 0 ||
          elixir->Reborn > 0 || elixir->GodSoulCount > 0 || !elixir->Script.empty() || !elixir->Modifier.empty() ||
          !elixir->RecoveryLable.empty() || !elixir->UnLockThink.empty());
}

bool ItemThing::CheckCanUse(Npc* npc) const {
  if (!EatAble() && (!def->Item || def->Item->UseLua.empty())) return false;
  // Without an npc the question is only whether the item has a use at all.
  if (!npc) return true;
  auto body = npc->PropertyMgr ? npc->PropertyMgr->BodyData : nullptr;
  return npc->get_IsPlayerThing() && !npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CANNOT_USEITEM) &&
         !npc->get_IsVistor() && !npc->IsGod && !npc->get_IsZombie() && !npc->get_IsPuppet() &&
         npc->get_RaceType() == g_emNpcRaceType::Wisdom && npc->get_CanDoAction() &&
         (!body || (!body->Dead && !body->WaitDead));
}

// Needs an npc and an item definition. Runs the script first, then eating, and takes one unit if
// either of them reports success.
bool ItemThing::UseItem(Npc* npc) {
  Value verdict;  // other results say nothing
  if (!def->Item->UseLua.empty())
    verdict = LuaMgr::Instance->NpcDoLuaWithResult(npc, def->Item->UseLua, {{"it", Value(this)}});
  bool used = verdict.kind() == Kind::Bool && verdict.toBool();
  // Eating is tried even if the script has already succeeded, and both together still cost a
  // single unit.
  if (EatAble()) used |= npc->EatItem(this, nullptr, npc->get_GongKind() == g_emGongKind::Body);
  if (used) SubCount(1);
  return used;
}

// --- Copies for adventures: the editor's item stays, the player's people get one of their own ---
// Its class in a script counts once: it is with the one that is in use.

bool ItemThing::get_IsEditRPGItem() const {
  // The ID range includes its start and excludes FirstPlainId. A copy made for the player's people
  // has a RPGSourceItemID and so is not taken for an editor's item.
  return inAdventure() && ID >= ThingMgr::RPGMapThingEditStartId && ID < ThingMgr::FirstPlainId && RPGSourceItemID < 1;
}

static bool isPlayersNpc(Thing* t) {
  return t && inAdventure() && t->get_IsPlayerThing() && t->ThingType == g_emThingType::Npc;
}

// Gives one of the player's people the copy that stands for an editor's item, making it on first
// request. Anyone else, and any other item, gets this item itself.
ItemThing* ItemThing::GetRPGNormalItem(Thing* t) {
  if (!isPlayersNpc(t) || !get_IsEditRPGItem()) return this;
  Ref copy = as<ItemThing>(ThingMgr::Instance->FindThingByID(RPGLinkNormalItemID));
  // A link is followed but not renewed: if the linked copy can no longer be found, the result is
  // null and no second one is made.
  if (RPGLinkNormalItemID <= 0) {
    // The flag is raised only while the copy is being made and falls at the end of this block.
    const Raised withoutClass(isOnlyRead);
    copy = FightMapMgr::MakeItem(make<ItemPack>(this, false), true, ThingMgr::Instance->GetNextRPGSourceID());
    // The two IDs link the pair in both directions: this one leads GetRPGSourceItem back, and the
    // one set below leads here again.
    copy->RPGSourceItemID = ID;
    copy->IsNormalWeapon = IsNormalWeapon;
    RPGLinkNormalItemID = copy->ID;
  }
  // This runs for a copy found as well as for a new one, so the script class moves to it each time
  // it is handed out.
  if (copy && luaclass) luaclass->passTo(copy);
  return copy;
}

ItemThing* ItemThing::GetRPGSourceItem(Thing* t) {
  // An item without a source is its own source; otherwise the lookup gives null if the editor's
  // item is gone.
  if (!isPlayersNpc(t) || RPGSourceItemID <= 0) return this;
  return as<ItemThing>(ThingMgr::Instance->FindThingByID(RPGSourceItemID));
}

// --- Names and descriptions ---

Str ItemThing::GetName() {
  Str name = Thing::GetName();
  // The embryo suffix goes on before the size, so a large item reads size, name, suffix.
  if (get_IsFabaoEmbryo()) name += TFMgr::Get("-灵胎");
  if (FishScale < GameDefine::BigFishScale) return name;
  return TFMgr::Get(FishScale >= GameDefine::BestBigScale ? "巨型" : "大") + TFMgr::Instance->get_SpaceConnectStr() +
         name;
}

Str ItemThing::GetNameSuffix() {
  auto egg = GetStep<EggBirthStep>();
  if (!egg) return Thing::GetNameSuffix();
  // Clamped so that an overdue egg shows 100 and not more: 30 of 120 gives 25.
  float share = std::clamp(egg->RunPregnentTime / egg->PregnentTime, 0.f, 1.f);
  return formatText(TFMgr::Get("孵化进度：{0:N0}%"), 100 * share);
}

Str ItemThing::GetDesc() {
  // The description of an art goes first, then a special one for the name, then the plain one; a
  // step that finds nothing passes on to the next.
  if (!EsotericaID.empty())
    if (auto art = EsotericaMgr::Instance->GetSysEsoterica(EsotericaID)) return art->get_Desc();
  if (auto lable = def->Item->Lable; lable == g_emItemLable::Other || lable == g_emItemLable::Food)
    if (Str desc = ThingMgr::Instance->GetSpecialNameDesc(GetName()); !desc.empty()) return desc;
  return Thing::GetDesc();
}

Str ItemThing::GetDebugLog() { return Thing::GetDebugLog() + formatText("\nRotStart:{0}", RotStartDay); }

bool ItemThing::get_IsFish() const { return def && def->Item && def->Item->Fish; }
float ItemThing::get_GetFishBaseWeight() const { return get_IsFish() ? def->Item->Fish->BaseWeight : 0; }
bool ItemThing::get_IsPreciousFish() const { return get_IsFish() && def->Item->Fish->Precious > 0; }

Str ItemThing::GetFishScaleStr() const {
  // Base weight times scale with one decimal: 2 times 1.5 reads 3.0. Anything that is not a fish
  // gives an empty text.
  return get_IsFish() ? Str(formatText("{0:f1}", get_GetFishBaseWeight() * FishScale)) : Str();
}

static std::string point(std::string_view color, std::string_view text) {
  return "[color=#" + std::string(color) + "][size=13]   ·[i]" + std::string(text) + "[/i][/size][/color]\n";
}

Str ItemThing::GetFengshuiItemDesc() {
  // Asking for the text can create the data, since get_FengshuiItem makes it when it is first
  // needed.
  if (!get_FengshuiItem()) return nullptr;
  FengshuiItemData& d = *get_FengshuiItem();
  Str power, place;
  // An element without power, or power without an element, states no demand on the surroundings.
  if (d.ElementKind != g_emElementKind::None && d.ElementPower != 0)
    power = formatText(TFMgr::Get("须处{0}{1}之境地，"),
                       GameDefine::GetValueByMap(GameDefine::mapElementPowerDesc, d.ElementPower),
                       GameDefine::FSItemElementDesc.get(d.ElementKind));
  if (d.Localtion != g_emFengshuiItemLocal::None)
    place = TFMgr::Get("且") + TFMgr::Instance->get_SpaceConnectStr() + GameDefine::mapFSItemLocalDesc.get(d.Localtion);
  std::vector<Str> rooms;  // any of them will do
  // RoomKind is a mask, so one value can name several rooms; they are joined with slashes, and an
  // empty list falls back to the general word for a room.
  for (auto& [kind, room] : GameDefine::m_RoomKindData)
    if (int(kind) & int(d.RoomKind)) rooms.push_back(room->Name);
  // The sign of AddV is dropped, so 30 and -30 are described alike.
  int level = GameDefine::GetValueByMap(GameDefine::FengshuiItemPowerLevel, std::abs(d.AddV));
  std::string text =
      formatText(TFMgr::Get("☯[size=13]此物{0}，有镇压风水之效。其性属{1}，{2}于{3}{4}{5}方能生效。[/size]\n"),
                 GameDefine::FSItemPowerDesc[level], GameDefine::Element2Txt.get(get_ElementKind()), power,
                 GameDefine::FSItemRoomLevelDesc[d.RoomLevel],
                 rooms.empty() ? TFMgr::Get("房间") : Str(joinText("/", rooms)), place);
  if (!d.Specials.empty()) text += TFMgr::Get("☯[size=13]因其性特异，故另有所需：[/size]\n").sv();
  for (int id : d.Specials)
    if (auto special = ThingMgr::Instance->GetFengshuiItemSpecial(id)) text += point("FAF4C0", special->Desc);
  if (!d.Modifiers.empty()) text += TFMgr::Get("☯[size=13]此物通灵，可泽被房间内角色：[/size]\n").sv();
  // The index is needed for the scale that belongs to the modifier. Names without a definition are
  // skipped, but their index still counts.
  for (int i = 0; i < d.Modifiers.Count(); ++i)
    if (auto modifier = ModifierMgr::Instance->GetDef(d.Modifiers[i]))
      for (auto& line : modifier->GetSimpleDesc(d.GetModidierScale(i))) text += point("CCFA00", line);
  return text;
}

}  // namespace Tolvaran
