/*
 * Fills item places, portraits and the panel of a school's leader. Painting a leader takes an NPC
 * made from his seed: ShowSchoolData keeps the portrait data for later looks, ShowPaint paints and
 * removes the NPC, and the random state and the arts are then put back. forgetLeaders empties that
 * store, which outlives single windows.
 */
#include "ui/framework/window_extension.h"

#include "assets/tf_mgr.h"
#include "core/random/streams_kept.h"
#include "core/state/puts_back.h"
#include "core/text/format.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/esoterica_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/bindings/UI_Item.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_SchoolLeader.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/trade/school_trade_data.h"

namespace Tolvaran {

using namespace UI::InGame;

// All five are written each time, so a place that is used again keeps nothing of its former item.
static void fill(UI_Item& place, const Str& icon, const Str& title, const Str& tip, const Str& count) {
  place.m_icon->set_url(icon);
  place.m_title->set_text(title);
  place.set_tooltip(tip);
  place.m_desc->set_text(count);
  place.m_count->set_text(count);
}

void WindowExtension::ShowItem(UI_Item* uiitem, const Str& item, int count) {
  ThingDef* def = item.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, item);
  if (!def) return fill(*uiitem, {}, {}, {}, {});
  fill(*uiitem, formatText("thing://{0},{1}", int(g_emThingType::Item), def->Name), def->get_ThingName(),
       formatText("{0}\n{1}", def->get_ThingName(), def->get_Desc()), formatText("{0}", count));
}

void WindowExtension::ShowUnknow(UI_Item* uiitem) {
  fill(*uiitem, "res/Sprs/ui/icon_what", {}, TFMgr::Get("未知之物"), {});
}

void WindowExtension::ShowPaint(UI_NpcRolepaint* rolepaintUI, Npc* npc, bool delNpcAfterRender) {
  if (!npc) return;
  auto painter = NpcRolepaintMgr::get_Instance();
  painter->SetRolepaintPartData(rolepaintUI, painter->GetNpcRolepaintData(npc));
  if (!delNpcAfterRender) return;
  // What he carries is deleted first, while it can still be reached through him.
  if (npc->Bag) {
    npc->Bag->RemoveBeg();
    npc->Bag->DelAll();
  }
  ThingMgr::Instance->RemoveThing(npc);
}

// A leader has to be made to be painted: once in each game is enough.
static auto& portraitsOfLeaders() {
  static auto& all = *new Dict<int, Ref<NpcRolepaintPartData>>(Dict<int, Ref<NpcRolepaintPartData>>::make());
  return all;
}

void WindowExtension::forgetLeaders() { portraitsOfLeaders().Clear(); }

void WindowExtension::ShowSchoolData(UI_SchoolLeader* uiLeader, Object* schooldata) {
  auto account = as<SchoolTradeData::Data>(schooldata);
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(account->SchId);
  if (!school) return;
  uiLeader->m_title->set_text(school->Name);
  auto& leader = *account->FindLeader();
  uiLeader->m_name->set_text(JianghuMgr::Instance->GetJHNpcName(leader.lseed));  // as the list of people has it
  auto painter = NpcRolepaintMgr::get_Instance();
  // A reference into the store: the entry is made here and filled further down, for the next look.
  // It stays null if no NPC can be made, and then the next look tries again.
  auto& portrait = portraitsOfLeaders()[seedSum(World::Instance->GlobleSeed, leader.lseed)];
  if (portrait) return painter->SetRolepaintPartData(uiLeader->m_zcnr, portrait);
  // A look changes nothing: neither what chance brings next, nor which arts there are.
  StreamsKept kept;
  auto& arts = *EsotericaMgr::Instance;
  auto before = arts.m_mapEsoterica.copy();
  // Sets the seed to its present value: what counts is that it is put back at the end, after the
  // next line has changed it.
  const Meanwhile sameSeed(World::Seed, World::Seed);
  World::SetRandomSeed(leader.lseed);
  Npc* sitter = JianghuMgr::Instance->GetNpc(leader.lseed);
  // Taken before ShowPaint, which removes the sitter.
  if (sitter) portrait = painter->GetNpcRolepaintData(sitter);
  ShowPaint(uiLeader->m_zcnr, sitter, true);
  // Goes through a copy, since removing changes the map itself.
  for (auto& [id, art] : arts.m_mapEsoterica.copy())
    if (!before.ContainsKey(id)) arts.RemoveEsoterica(id);
}

}  // namespace Tolvaran

#include "ui/framework/window_extension.inc"
