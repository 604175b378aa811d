// For test commands and scripts: each acts on the formation that somebody stands in.
#include "core/log/log.h"
#include "game/world.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"

namespace Tolvaran {

void ZhenMgr::Debug_ChangeZhen(Npc* npc) {
  Zhen* z = GetZhen(npc);
  if (!z) return;
  const int count = z->aryZhenNpcId.Count(), core = z->aryZhenNpcId.IndexOf(z->nCoreNpcId);
  // How many living members to count on the way round from the core, the last of them taking over.
  // With 5 ids, the core at 1 and wanted 2, indexes 2, 3, 4 and 0 are tried; if 2 is broken, 3 and
  // 4 count and 4 takes over. With too few left nothing changes.
  int wanted = World::RandomRange(1, count);
  for (int i = 1; i < count; ++i) {
    const int id = z->aryZhenNpcId[(core + i) % count];
    Npc* member = z->IsNodeNpcBroken(id) ? nullptr : Npc::byId(id);
    if (member && --wanted == 0) return void(_ChangeZhen(z, member));
  }
}

void ZhenMgr::Debug_CancelZhen(Npc* npc) {
  if (Zhen* z = GetZhen(npc)) CancelZhen(z, false);
}

void ZhenMgr::Debug_CreateEnemyZhen(const Str& name, const Str& info, const List<int>& ids) {
  auto shape = make<ZhenShape>();
  shape->ShapeName = name;
  shape->Enemy = 1;
  SetShapeNode(shape, ShapeInfo2Nodes(info));
  // An illegal shape is only logged; CreateZhen is still called with it, and with the people in
  // the order of ids.
  if (!shape->Legal) KLog::Err("import enemy zhen error! {0}=>{1}", name, info);
  auto npcs = List<Ref<Npc>>::make();
  for (int id : ids) npcs.Add(Npc::byId(id));
  CreateZhen(false, shape, npcs);
}

void ZhenMgr::Debug_RevealNode(Npc* npc) {
  if (Zhen* z = GetZhen(npc)) RevealNode(z, z->RandomNpc(true));
}

void ZhenMgr::Debug_BrokenNode(Npc* npc) { CheckBrokenZhenNode(npc); }

void ZhenMgr::Debug_ReduceSta(Npc* npc, float v) {
  if (Zhen* z = GetZhen(npc)) ReduceStability(z, v);
}

}  // namespace Tolvaran
