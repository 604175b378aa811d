// How an NPC shows itself.
#include "core/text/unicode.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/npc_fight_driver.h"
#include "game/enums/event.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/stage/effect_picture.h"
#include "game/stage/stage.h"
#include "map/running.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/where_seen.h"
#include "things/buildings/building_thing.h"

namespace Tolvaran {

// The picture is made on the first draw that finds him visible; later draws just move it.
void Npc::OnDraw(bool first) {
  if (Hide) {
    if (!view) FrishRender = false;
    return;
  }
  if (first) {
    if (!view) {
      view = Stage::Get().MakeNpc(this);
      if (viewModelOffset != Vec3{}) {
        view->SetModelOffset(viewModelOffset);
        // He looks towards his core and past it: at (5, 0, 5) with an offset of (1, 0, 0) he faces
        // (4, 0, 5).
        view->Face2Pos(Pos - viewModelOffset);
      }
      const bool lies =
          sameWord(CurAni.sv(), "die") || CurAni == "Down";  // who has fallen can't move, and lies already
      PlayAnimation(CurAni, /*checkact=*/!lies, lies ? 1 : 0);
      // A new picture shows a whole body, so the parts already cut off are reported to it again.
      for (auto& [name, part] : FightParts)
        if (part->St == 1) view->SendMessage2ViewHelper("CutBodyPart", name);
      // Whoever carries it may have been drawn before.
      Npc* bearer = Npc::byId(CheckSpecialFlag(g_emNpcSpecailFlag::FLAG_BEPICK));
      if (bearer && bearer->view && bearer->get_NpcInHand() == this) bearer->view->OnPickUpNpc(this, false);
    }
    // Work space 0 doesn't move him.
    if (InBuilding && m_nWorkSpaceIndex > 0 && !inLesson()) Pos = InBuilding->GetWorkSpacePos(m_nWorkSpaceIndex);
  }
  if (view) view->SetPostion(Pos);
}

// Animation, offset and mods stay with the NPC, so OnDraw can build the same picture again.
void Npc::OnClearDraw() {
  if (!view) return;
  view->PickUp();
  view->Leave();
  view = nullptr;
}

void Npc::Render(float dt) {
  Thing::Render(dt);
  if (view && AtG && !Hide) view->Render(dt);
}

bool Npc::get_NeedRender() const { return view && Thing::get_NeedRender(); }

// Fights don't ask where a picture shows its bones: a game runs alike with and without pictures.
// Members of a formation stand on the cell of its core, and are seen and aimed at in their places.
// So are the parts of a great beast, around it.
Vec3 Npc::get_ViewPos() const {
  // A part leaves viewModelOffset out: at (10, 0, 4) a head is seen at (10, 2.2, 4) and a tail at
  // (12, 0.3, 4).
  if (!FightPartDef) return Pos + viewModelOffset;
  return Pos + (FightPartDef->Local == "head"   ? Vec3(0, 2.2f, 0)
                : FightPartDef->Local == "tail" ? Vec3(2, 0.3f, 0)
                                                : Vec3());
}
Vec3 Npc::get_ViewHitPos() const { return get_ViewPos(); }

bool Npc::get_IsSelectAble() const {
  // Each condition must hold, both ends included: with 1 to 3, a value of 3 passes and 4 doesn't.
  // Without a parent driver there is nothing to ask, so the part can't be selected.
  if (get_IsPart() && FightPartDef && !FightPartDef->Condtions.empty()) {
    NpcFightDriver* driver = const_cast<Npc*>(this)->GetParentFightDriver();
    if (!driver) return false;
    for (auto& condition : FightPartDef->Condtions) {
      float v = driver->GetTempSave(condition->Name);
      if (v < condition->Min || v > condition->Max) return false;
    }
  }
  return !HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CANTSELECT) && Thing::get_IsSelectAble();
}

// CurAni changes only when the view was told to play, and keeps the name that the race puts in
// place of the one asked for.
void Npc::PlayAnimation(const Str& name, bool checkact, float nt) {
  if (name.empty()) return;
  Str own = get_Race() ? get_Race()->ReplaceAnis.get(name, name) : name;
  if (!view || !IsValid || !AtG || (checkact && !get_CanDoAni())) return;
  view->PlayAnimation(own, nt);
  CurAni = own;
}
// Leaves CurAni alone, so a picture made later doesn't repeat the gesture.
void Npc::PlayAnimationView(const Str& name) {
  if (view && !name.empty())
    view->SendViewMessage("gesture", get_Race() ? get_Race()->ReplaceAnis.get(name, name) : name);
}
void Npc::ResetAni4Loading() {
  if (isLoading()) CurAni = "Idle";
}
void Npc::PlayAudio(const Str& path) {
  if (view)
    view->PlayAudio(path);
  else
    GameWatch::Instance()->PlaySound(Pos, path);
}

void Npc::SetModelOffset(Vec3 offset) {
  viewModelOffset = offset;
  if (view) view->SetModelOffset(offset);
}

// GetNpcModPath shows the last path. An index below 0 or beyond the end therefore puts the new one
// on show, while 0 slips it beneath those already there.
void Npc::AddNpcModPath(const Str& path, int idx) {
  if (!NpcMods) NpcMods = List<Str>::make();
  if (idx < 0 || idx > NpcMods.Count())
    NpcMods.Add(path);
  else
    NpcMods.Insert(idx, path);
  if (view) view->UpdateModel();
}
void Npc::RemoveNpcModPath(const Str& path) {
  NpcMods.Remove(path);
  if (NpcMods.empty()) NpcMods = nullptr;
  if (view) view->UpdateModel();
}
// A path added by hand comes first. Next comes the race he was before taking human form, if the
// animal is to be shown, and its JYRace is preferred where that exists and isn't lost. Otherwise
// the answer is empty.
Str Npc::GetNpcModPath() {
  if (!NpcMods.empty()) return NpcMods.last();
  if (!AnimalHumanFrom || !AnimalHumanFrom->get_ShowAnimal()) return {};
  RaceDef* race = NpcMgr::Instance->GetRaceDef(AnimalHumanFrom->FromRace);
  if (race && !race->JYRace.empty())
    if (RaceDef* elite = NpcMgr::Instance->GetRaceDef(race->JYRace); elite && !elite->isLost()) race = elite;
  return race ? race->GetMod(get_Sex()) : Str();
}

void Npc::SetVisable(bool b) {
  if (view) view->SetVisable(b);
}
void Npc::SetFixedRolepaint(const Str& Fixed) {
  Rolepaint = Fixed;
  raise(g_emEvent::UpdateNpcView);
}
Vec3 Npc::GetBipPosition(const Str& name) const {
  // A zero vector means that no bone was found, so a bone exactly at the origin also gives Pos.
  const Vec3 bone = view ? view->BonePos(name) : Vec3();
  return bone == Vec3() ? Pos : bone;  // without pictures nobody has any
}
// The answer depends on whether there is a picture, so the course of a fight must keep to
// get_ViewPos. Parts use that here too, as does whatever isn't an NPC.
Vec3 whereSeen(Thing& thing) {
  Npc* npc = as<Npc>(&thing);
  const Vec3 figure = npc && npc->view && !npc->get_IsPart() ? npc->view->BonePos("Root") : Vec3();
  return figure == Vec3() ? thing.get_ViewPos() : figure;
}
Ref<EffectPicture> Npc::BindEffect(const Str& path, const Str& bip, float autodestory) {
  return Stage::Get().BindEffect(path, this, bip, autodestory);
}
Ref<EffectPicture> Npc::BindEffect(int id, const Str& bip, float autodestory) {
  return Stage::Get().BindEffect(id, this, bip, autodestory);
}

}  // namespace Tolvaran
