// The buttons of places.
#include "assets/tf_mgr.h"
#include "game/world.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/windows/regions/wnd_open_outs_window.h"
#include "ui/windows/world/wnd_world.h"
#include "world/enums/school_state.h"
#include "world/outer/outspread_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

namespace {

// The values are pages of m_CloseMode: 0 open, 1 closed, 2 locked.
enum Access { Open, Closed, Locked };
// How near the map has to be, from 0 to 1, for the names of regions and of all places; sects are always named.
constexpr float RegionNamesFrom = 0.3f, AllNamesFrom = 0.6f;
const Vec2 BesidePanel{260, 0};  // a chosen place stays in sight

Access accessOf(int school) {
  if (!SchoolGlobleMgr::Instance->HasSchoolPower(school)) return Open;
  auto& power = *SchoolGlobleMgr::Instance->GetSchoolPower(school);
  return power.State == g_emSchoolState::Close ? Closed : power.LockPlace > 0 ? Locked : Open;
}

// At a nearness of 0.4 a sect and a place within a region are named and other places are not. The
// comparisons are strict, so at exactly 0.6 those others still have no name.
bool isNamed(const PlaceDef& def, float near) {
  return near > AllNamesFrom || def.School > 0 ||
         (near > RegionNamesFrom && !OutspreadMgr::GetRegionNameByPlace(def.Name).empty());
}

}  // namespace

UI_BntPlace* Wnd_World::addPlaceButton(const Str& name, const Str& title, const Str& icon) {
  Ref button = UI_BntPlace::CreateInstance();
  Component* layer = UIInfo->m_map->m_Places;
  layer->addChild(button);
  button->set_name(name);
  button->set_text(title);
  button->set_icon(icon);
  // The button under the pointer moves to the front of its layer, so that neighbours do not cover
  // it.
  button->onRollOver().set(
      [layer](UI::Event* event) { layer->setChildIndex(event->sender, layer->get_childCount() - 1); });
  return button;
}

void Wnd_World::addOurPlace() {
  ourbnt = addPlaceButton("OurPlace", TFMgr::Get("我们的位置"), "icon/temple-gate");
  ourbnt->set_skin("discred");
}

void Wnd_World::UpdatePlace() {
  // All buttons are made anew, so a pointer to one must not be kept across this call.
  for (auto& [name, button] : bnts) button->Dispose();
  bnts.Clear();
  auto& places = *PlacesMgr::Instance;
  for (auto& [name, place] : places.Places) {
    PlaceDef* def = places.GetPlaceDef(name);
    bool real = def && def->Location && !def->Name.sv().starts_with('_');  // not the stand-in for a lost one
    if (!place->UnLock || !real) continue;
    auto button = addPlaceButton(name, def->DisplayName, iconOf(*def));
    // The def tells whether the place is the seat of a sect, while place->School tells whose it is
    // in this game. The two can differ.
    if (def->School > 0) {
      SchoolData* owner = SchoolGlobleMgr::Instance->GetSchoolData(place->School);
      button->set_skin("discjade");
      const bool named = owner && owner->Name != def->DisplayName;  // else one name would stand there twice
      button->m_school->set_text(named ? owner->Name : Str());
      button->submittedFlag()->set_visible(SchoolGlobleMgr::Instance->IsSubmissionToPlayer(place->School));
    }
    if (def->Flipping > 0) {
      // The icon is mirrored about its middle; with the pivot at a corner it would flip out of its
      // button.
      button->m_icon->setPivot(0.5f, 0.5f);
      button->m_icon->setScale(-1, 1);
    }
    // Levels 1 to 4 give pages 0 to 3. A level of 0 stays at page 0, and one of 9 at page 3.
    button->m_PlaceKind->set_selectedIndex(std::clamp(def->Level - 1, 0, 3));
    button->m_CloseMode->set_selectedIndex(accessOf(place->School));
    button->m_NewPlace->set_selectedIndex(places.IsNewPlaces(name));
    showRegionOn(*button, name);
    button->m_school->set_visible(!button->m_school->get_text().empty());
    showDanger(*button->m_hard, *def, place);
    // The handler copies the name, because the one in the loop is only a reference into Places.
    button->onClick().set([this, name = name] { LocalPlace(name, true); });
    bnts[name] = button;
  }
  // Sizes and spots are set once bnts is complete, and the sect view is told last, when the new
  // buttons are in place.
  placeButtons();
  sectView_.placesRebuilt();
}

// Seats of sects keep their size; other places grow as the player comes nearer.
void Wnd_World::placeButtons() {
  // The icon takes 30 parts of 52. A button of 26 gets an icon of 15 with a margin of 5.5 on each
  // side.
  constexpr float PlaceSize = 52, IconShare = 30 / PlaceSize;
  auto resize = [](UI_BntPlace& button, float size) {
    button.setSize(size, size);
    const float icon = size * IconShare, margin = (size - icon) / 2;
    button.m_icon->setSize(icon, icon);
    button.m_icon->setPosition(margin, margin);
  };
  // At the nearest zoom this is 52, and at half of that zoom 26. Our own place grows in the same
  // way.
  const float grown = PlaceSize * chart_.zoom() / WorldChart::NearestZoom;
  resize(*ourbnt, grown);
  chart_.put(ourbnt, World::Instance->OurPlace);
  for (auto& [name, button] : bnts) {
    PlaceDef& def = *PlacesMgr::Instance->GetPlaceDef(name);
    // The seat of a sect with a scale of 1.5 measures 78 at any zoom.
    resize(*button, def.Scale * (def.School > 0 ? PlaceSize : grown));
    chart_.put(button, locationOf(def));
    bool named = isNamed(def, chart_.nearness());
    button->m_HideName->set_selectedIndex(!named);
    // A place without a visible name tells it in the tooltip instead.
    button->set_tooltip(named ? Str() : def.DisplayName);
  }
}

void Wnd_World::LocalPlace(const Str& place, bool click) {
  // Callers pass an empty name when a click should lead nowhere. A name in bnts is known to have a
  // def, which the next line relies on.
  if (place.empty() || !bnts.ContainsKey(place)) return;
  Vec2 location = locationOf(*PlacesMgr::Instance->GetPlaceDef(place));
  chart_.centreOn(click ? location + BesidePanel : location);
  if (click) ShowPlaceInfo(place);
}

void Wnd_World::ShowPlaceInfo(const Str& name) {
  if (!name.empty()) Wnd_OpenOutsWindow::HideIfShown();
  placePanel_.show(name);
  if (name.empty()) return;
  ShowNpcInfo(nullptr);
  // The mark is taken both from the data and from the button, which spares rebuilding all places
  // for it.
  PlacesMgr::Instance->RemoveNewPlaceFlag(name);
  if (auto button = bnts.get(name)) button->m_NewPlace->set_selectedIndex(0);
}

}  // namespace Tolvaran
