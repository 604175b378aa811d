/*
 * Takes a copy of the player's message settings, notes and numbered groups, and lays it over the
 * running world later. now() and apply() must name the same fields, or a setting gets lost on the
 * way. Groups are merged for the party alone, while the rest replaces what is there.
 */
#include "world/fight_maps/sect_settings.h"

#include "game/world.h"
#include "story/messages/msg_show_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

Ref<SectSettings> SectSettings::now() {
  auto& messages = *MsgShowMgr::Instance;
  auto settings = make<SectSettings>();
  settings->HiddenEvents = messages.EventHide.copy();
  settings->HiddenPeople = messages.NpcHide.copy();
  settings->Answers = messages.Story.copy();
  settings->Notes = World::Instance->NoteBooks.copy();
  settings->Groups = ThingMgr::Instance->HotKeyEx.copy();
  return settings;
}

void SectSettings::apply(const List<int>& party) const {
  auto& messages = *MsgShowMgr::Instance;
  messages.EventHide = HiddenEvents.copy();
  messages.NpcHide = HiddenPeople.copy();
  messages.Story = Answers.copy();
  World::Instance->NoteBooks = Notes.copy();

  auto& groups = ThingMgr::Instance->HotKeyEx;
  const auto setKey = [](int id, int key) {
    if (Thing* one = ThingMgr::Instance->FindThingByID(id)) one->HotKey = key;
  };
  // The party first leaves all groups, with -1 for no key, so that nobody ends up in an old and a
  // new one. If stored group 2 holds 5 and 9 and the party is just 5, then 5 joins group 2 and 9
  // is left as he is.
  for (int id : party) setKey(id, -1);
  for (int key : groups.Keys()) groups[key].RemoveAll([&](int id) { return party.Contains(id); });
  for (auto& [key, ids] : Groups)
    for (int id : ids)
      if (party.Contains(id)) groups[key].Add(id), setKey(id, key);
}

}  // namespace Tolvaran

#include "world/fight_maps/sect_settings.inc"
