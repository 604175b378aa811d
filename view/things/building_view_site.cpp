// A building before it stands, and after it has fallen.
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/produce_kind.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "game/define/game_define.h"
#include "map/running.h"
#include "things/buildings/building_thing.h"
#include "things/enums/damage_source.h"
#include "things/enums/item_lable.h"
#include "view/map/sight.h"
#include "view/things/building_view.h"

namespace Tolvaran {

using namespace Engine;

constexpr const char* Folder = "res/sprs/buildingnew/building_";

// Yields one sprite for each cell the building blocks, or one on its own cell if it blocks none,
// so the list is never empty. The pieces have no picture yet; the caller chooses it.
std::vector<Ref<MapSprite>> BuildingView::coverCells() const {
  List<int> cells = thing_->GetObstacle();
  if (cells.empty()) cells = {thing_->Key};
  std::vector<Ref<MapSprite>> pieces;
  for (int key : cells) {
    auto& piece = pieces.emplace_back(make<MapSprite>());
    piece->scale = {1.2f, 1.2f};
    piece->back = 0.05f;
    piece->moveTo(toPicture(GridMgr::Inst->Grid2Pos(key)));
  }
  return pieces;
}

void BuildingView::CreateBuildAni() {
  // Existing pieces are kept, so BuildFailed clears the list first. Buildings with a FillTarrain
  // never get a scaffold, and UpdateBuildAnis then loops over nothing.
  if (!BuildAnis.empty() || !thing_->def->Building->FillTarrain.empty()) return;
  BuildAnis = coverCells();
  for (auto& site : BuildAnis) site->sprite = Pictures::get(Str(Folder) + "site1");
}

void BuildingView::Render(float dt) {
  if (!thing_) return;
  ThingView::Render(dt);
  if (ViewHelper) ViewHelper->Step(dt);
  if (building().get_BuildingState() == g_emBuildingState::Building && building().BuildPercentage > 0)
    UpdateBuildAnis(building().BuildPercentage);
  // The order of the tests matters: the time is added only in frames where the first two hold, and
  // the colour is reset once it exceeds 3.
  if (thing_->DontFire && firePercent > 0 && (unburntFor_ += dt) > 3) ResetColor();  // nobody will repair it
  showInTheDark();
  if (isLamp() && !planned_) shineAtNight();
}

bool BuildingView::isLamp() const {
  const BuildingData& data = *thing_->def->Building;
  return thing_->LightSource && !data.WorkTexPath.empty() && data.ProduceKind == g_emProduceKind::None && !data.Drive;
}

constexpr float Dusk = 0.7f;

// Plans shine a little at night: they can be made out, and are not yet there.
void BuildingView::showInTheDark() {
  // The layer is written in every frame, so the sprite drops back to Standing as soon as it is
  // light or no longer a plan.
  const bool dark = planned_ && Sight::daylight(thing_->AtRoom) < Dusk;
  if (sprite_) sprite_->layer = dark ? SortingLayer::Marker : SortingLayer::Standing;
}

// Lamps are lit when it gets dark.
void BuildingView::shineAtNight() {
  bool lit = Sight::daylight(thing_->AtRoom) < Dusk;
  // The exchange stores the new state and returns the old one, so the picture is changed only at
  // the turn between day and night, not in every frame.
  if (std::exchange(lit_, lit) != lit) ChangeSpr(lit ? thing_->def->Building->WorkTexPath : thing_->def->TexPath, true);
}

// The scaffold rises, and the building within becomes clearer.
void BuildingView::UpdateBuildAnis(float done) {
  if (!sprite_ || !thing_) return;
  if (BuildAnis.empty()) CreateBuildAni();
  // Without the lower bound, -0.5 would ask for a picture called site0.
  done = std::clamp(done, 0.f, 1.f);
  // The picture number goes from 1 to 3: 0.2 gives 0.7, cut to 0, so site1; 0.3 gives site2; 0.6
  // gives site3; 1 would give a fourth, which the cap prevents.
  for (auto& site : BuildAnis)
    site->sprite = Pictures::get(Folder + ("site" + std::to_string(1 + std::min(int(done * 3.5f), 2))));
  // Opacity moves in steps of a tenth, from 0.4 at the start over 0.7 at half to 0.9 at the end.
  // The colour is therefore refreshed only when a step is crossed.
  float alpha = 0.4f + std::round(done * 5) / 10;
  if (std::exchange(alpha_, alpha) != alpha) refreshColor();
}

// A building always falls to the same ruins.
void BuildingView::CreateRuins() {
  ThingDef* made = stuff();
  bool wooden =
      made && made->Item && (made->Item->Lable == g_emItemLable::Wood || made->Item->Lable == g_emItemLable::WoodBlock);
  Ruins = coverCells();
  // Counting on from the ID varies neighbouring pieces without chance. With ID 10, wooden pieces
  // take pictures 7, 5, 6 and so on, others 4, 1, 2.
  for (int n = thing_->ID; auto& ruin : Ruins) {
    int look = wooden ? 5 + ++n % 3 : 1 + ++n % 4;
    ruin->sprite = Pictures::get(Folder + ("posunjianzhu0" + std::to_string(look)));
    ruin->layer = SortingLayer::Item;
    auto broken = material();
    ruin->color = building().DieSource == g_emDamageSource::Fire ? GameDefine::FireColor
                  : broken                                       ? broken->get_ColorWhenBeMain()
                                                                 : thing_->def->get_Color();
  }
}

}  // namespace Tolvaran
