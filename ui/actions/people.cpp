#include "ui/actions/people.h"
#include "npc/npc.h"
#include "things/thing_mgr.h"

namespace Tolvaran::Actions {

void choosePeople(NpcChoice choice, const std::function<void(const List<Ref<Npc>>&)>& chosen) {
  choice.CallBack = [chosen](List<int> ids) {
    auto people = List<Ref<Npc>>::make();
    for (int id : ids)
      if (auto npc = as<Npc>(ThingMgr::Instance->FindThingByID(id))) people.Add(npc);
    chosen(people);
  };
  Wnd_SelectNpc::get_Instance()->ask(choice);
}

void choosePerson(NpcChoice choice, const std::function<void(Npc&)>& chosen) {
  choosePeople(choice, [chosen](auto& people) {
    if (people.Count()) chosen(*people[0]);
  });
}

NpcChoice disciples(const Fn<bool(Npc*)>& condition) {
  NpcChoice choice;
  choice.Mode = g_emNpcRank::Disciple;
  choice.Condition = condition;
  return choice;
}

bool readsBooks(Npc* npc) {
  return npc->get_CanDoDiscipleWork() && npc->get_GongKind() != g_emGongKind::God &&
         npc->get_GongKind() != g_emGongKind::Body;
}

}  // namespace Tolvaran::Actions
