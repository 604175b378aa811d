#pragma once
// What buttons and panels have in common about people: asking the player for somebody, and who can do what.
#include "ui/windows/pickers/wnd_select_npc.h"

namespace Tolvaran::Actions {

// One of those that the choice allows.
void choosePerson(NpcChoice choice, const std::function<void(Npc&)>& chosen);
void choosePeople(NpcChoice choice, const std::function<void(const List<Ref<Npc>>&)>& chosen);
void chooseSquad(int key);  // who belongs to a numbered group
void selectSquad(int key);
NpcChoice disciples(const Fn<bool(Npc*)>& condition = {});
bool readsBooks(Npc* npc);  // neither a beast, nor a god, nor one who tempers his body
Str socialGifts(Npc* npc);  // lines for choosing a speaker
void showSocialGifts(UI::InGame::UI_Bnt_SelectNpcItem* entry, Npc* npc);  // in the list itself

bool fitAndOurs(Npc* npc);
void flee(Npc* npc);

}  // namespace Tolvaran::Actions
