/*
 * Keeps the pictures of the map in lists by square chunks and draws those in the chunks around the
 * camera's view. A picture joins a list at its first moveTo and leaves it when destroyed. While
 * being drawn, it tests whether it hides watched places, plans or, if a tree, buildings, and fades
 * accordingly; trees also step back behind selected buildings. Watching goes in rounds:
 * keepNothingInSight, keepInSight for each place, then draw, and after the next keepNothingInSight
 * wasHidden gives the answers. The lists are shared by the whole program, so clear has to end each
 * map.
 */
#include "view/map/map_sprites.h"

#include "engine/app/time.h"
#include "view/map/places.h"
#include "view/map/sight.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr int ChunkSide = 8, ChunksAcross = 40;  // more than the largest map has
constexpr float SwayingUpTo = 8;                 // size of the camera: from farther nobody sees it
constexpr float HighestPicture = 6, WidestPicture = 4;

std::vector<MapSprite*>& chunk(int index) {
  // Allocated once and never freed, so a picture destroyed while the program ends can still take
  // itself off its list. The other lists here are held the same way.
  static auto& all = *new std::vector<std::vector<MapSprite*>>(ChunksAcross * ChunksAcross);
  return all[size_t(index)];
}

Ref<Material>& snowed() {
  static auto& material = *new Ref<Material>;
  return material;
}

struct Watched {
  Vec2 feet;
  bool throughAll;  // else through trees alone
  bool isHidden = false;
};

std::vector<Watched>& watched() {
  static auto& people = *new std::vector<Watched>;
  return people;
}

// The round that is complete. Marks in the current one are set only while pictures are drawn, so
// wasHidden reads this list.
std::vector<Watched>& watchedBefore() {
  static auto& people = *new std::vector<Watched>;
  return people;
}

// Of the plans that this frame shows
std::vector<Vec2>& plansInSight() {
  static auto& places = *new std::vector<Vec2>;
  return places;
}

std::vector<const PlanInSight*>& plans() {
  static auto& all = *new std::vector<const PlanInSight*>;
  return all;
}

std::vector<const SelectedInSight*>& selectedBuildings() {
  static auto& all = *new std::vector<const SelectedInSight*>;
  return all;
}

// There are too many walls to ask each of them for each tree.
constexpr int CellsAcross = ChunkSide * ChunksAcross;
std::shared_ptr<BuiltCells>& builtCells() {
  static auto& cells = *new auto(std::make_shared<BuiltCells>(CellsAcross * CellsAcross));
  return cells;
}
// Places outside the grid count for the nearest cell on its edge.
uint8_t& at(BuiltCells& cells, int x, int y) {
  return cells[size_t(std::clamp(x, 0, CellsAcross - 1) + CellsAcross * std::clamp(y, 0, CellsAcross - 1))];
}

std::vector<Ref<Material>>& winterMaterials() {
  static auto& all = *new std::vector<Ref<Material>>;
  return all;
}

float snowValue = 0, gusts = 0, bending = 1;  // gusts: how far they have come

// Place 37.5 is in chunk 4; what lies outside goes to the first or last chunk.
int chunkOf(float place) { return std::clamp(int(place) / ChunkSide, 0, ChunksAcross - 1); }

}  // namespace

PlanInSight::PlanInSight(std::vector<Vec2> places) : places(std::move(places)) { plans().push_back(this); }
PlanInSight::~PlanInSight() { std::erase(plans(), this); }

SelectedInSight::SelectedInSight(const MapSprite& picture, std::vector<Vec2> feet, std::vector<Vec2> workplaces)
    : picture(&picture), feet(std::move(feet)), workplaces(std::move(workplaces)) {
  selectedBuildings().push_back(this);
}
SelectedInSight::~SelectedInSight() { std::erase(selectedBuildings(), this); }

BuiltInSight::BuiltInSight(std::vector<Vec2> places) : places_(std::move(places)), cells_(builtCells()) { count(1); }
BuiltInSight::~BuiltInSight() { count(-1); }
// Counts instead of flags: where two things share a cell, it stays built on until both are gone.
void BuiltInSight::count(int change) {
  for (Vec2 place : places_) at(*cells_, int(place.x), int(place.y)) += change;
}

MapSprite::~MapSprite() {
  if (chunk_ >= 0) std::erase(chunk(chunk_), this);
}

// A picture is not drawn before its first call. This changes the lists that MapSprites::draw walks
// through, so it must not be called from within that.
void MapSprite::moveTo(Vec2 place) {
  place_ = place;
  int now = chunkOf(place.x) + ChunksAcross * chunkOf(place.y);
  if (now == chunk_) return;
  if (chunk_ >= 0) std::erase(chunk(chunk_), this);
  chunk(now).push_back(this);
  chunk_ = now;
}

// Where somebody would have to stand to be hidden behind the middle part of a picture of some height
static Rect hiddenBy(const MapSprite& picture) {
  constexpr float Waist = 0.5f, Beside = 0.3f;
  const Vec2 whole = picture.sprite->size(), size{whole.x * picture.scale.x, whole.y * picture.scale.y};
  const Vec2 foot = picture.place() + picture.offset;
  const float low = picture.place().y - picture.back - Beside;
  // A picture of 2 by 3 at (10, 10), with no offset and no back, covers x from 9 to 11 and y from
  // 9.7 to 12.5.
  return {foot.x - size.x / 2, low, size.x, foot.y + size.y - Waist - low};
}

static bool hidesBuilding(const Rect& hidden) {
  // Rounds so that a cell counts when its middle is covered: 9.7 to 12.5 gives the cells 10 and
  // 11.
  auto cell = [](float side) { return int(std::ceil(std::clamp(side, 0.f, mapSide) - 0.5f)); };
  for (int y = cell(hidden.y); y < cell(hidden.bottom()); ++y)
    for (int x = cell(hidden.x); x < cell(hidden.right()); ++x)
      if (at(*builtCells(), x, y) > 0) return true;
  return false;
}

static bool hidesSomebody(const MapSprite& picture, const Rect& hidden) {
  bool any = false;
  for (Watched& one : watched())
    if ((picture.isTree || one.throughAll) && hidden.contains(one.feet)) any = one.isHidden = true;
  return any;
}

// Plans are transparent themselves and hide nothing.
static bool standsInTheWay(const MapSprite& picture) {
  constexpr float LowPicture = 1.2f;
  if (picture.layer != SortingLayer::Standing || picture.sprite->size().y * picture.scale.y <= LowPicture) return false;
  const Rect hidden = hiddenBy(picture);
  auto hides = [&](Vec2 feet) { return hidden.contains(feet); };
  // hidesSomebody comes first because it also sets the marks; after another test that holds, it
  // would be skipped and they would be missing.
  return hidesSomebody(picture, hidden) || (picture.color.a == 255 && std::ranges::any_of(plansInSight(), hides)) ||
         (picture.isTree && hidesBuilding(hidden));
}

static float depthOf(const MapSprite& picture) { return depthAt(picture.place().y) + picture.back; }

// Trees step back behind what is selected.
static float depthOfTree(const MapSprite& tree) {
  constexpr float Behind = 0.01f;
  float depth = depthOf(tree);
  if (selectedBuildings().empty()) return depth;
  const Rect hidden = hiddenBy(tree);
  for (auto building : selectedBuildings())
    if (std::ranges::any_of(building->feet, [&](Vec2 feet) { return hidden.contains(feet); }))
      depth = std::max(depth, depthOf(*building->picture) + Behind);
  return depth;
}

static bool blocksSelected(const MapSprite& tree) {
  auto isThere = [&](Vec2 place) { return distance(place, tree.place()) < 0.5f; };
  return std::ranges::any_of(selectedBuildings(),
                             [&](auto building) { return std::ranges::any_of(building->workplaces, isThere); });
}

// Under snow, a picture without a material of its own takes the shared one, and one with a winter
// material takes that; any other keeps its own.
const Material* MapSprite::shownMaterial() const {
  if (!outdoors || !snowed()) return material.get();
  return !material ? snowed().get() : winter ? winter.get() : material.get();
}

void MapSprite::draw(DrawQueue& queue) {
  if (!visible || !sprite) return;
  // A building must not look like a mere plan, and a tree that is selected or in the way must not be missed.
  const float through = isTree && !selected && !blocksSelected(*this) ? 0.3f : 0.6f;
  // Fading takes 0.35 seconds of real time either way: a frame of 0.035 seconds moves it by a
  // tenth.
  const float step = std::min(Engine::Time::realDelta(), ThinsIn) / ThinsIn;
  thinned_ += std::clamp(float(standsInTheWay(*this)) - thinned_, -step, step);
  Color32 shown = color;
  shown.a = uint8_t(float(shown.a) * std::lerp(1.f, through, thinned_));
  auto where = Affine::move(place_ + offset + away);
  if (angle != 0) where = where * Affine::turn(angle);
  if (sway > 0 && queue.view().size <= SwayingUpTo) {
    // The phase depends on the place, so gusts run across the map and plants do not all bend
    // together.
    float gust = gusts - place_.x * 0.35f;
    where.y.x += sway * bending * (std::sin(gust) + 0.5f * std::sin(gust * 2.3f + place_.y));
  }
  queue.add({.sprite = sprite,
             .place = where * Affine::scale(scale.x * size, scale.y * size),
             .order = {layer, order, isTree ? depthOfTree(*this) : depthOf(*this)},
             .color = shown,
             .extra = extra,
             .flipX = flipX,
             .material = shownMaterial()});
}

int MapSprites::keepInSight(Vec2 feet, bool throughAll) {
  watched().push_back({feet, throughAll});
  return int(watched().size()) - 1;
}
void MapSprites::keepNothingInSight() {
  // Swapping keeps the finished round for wasHidden and reuses the older list. A number is
  // therefore good for one round only.
  std::swap(watched(), watchedBefore());
  watched().clear();
}
bool MapSprites::wasHidden(int number) {
  return number >= 0 && number < int(watchedBefore().size()) && watchedBefore()[size_t(number)].isHidden;
}

void MapSprites::clear() {
  for (int i = 0; i < ChunksAcross * ChunksAcross; ++i) {
    // Somebody may still hold the picture; with -1 its destructor leaves the lists alone, and a
    // later moveTo enters it anew.
    for (MapSprite* one : chunk(i)) one->chunk_ = -1;
    chunk(i).clear();
  }
  plans().clear();
  selectedBuildings().clear();
  // A new grid, not a cleared one: each BuiltInSight still alive holds the old grid and counts
  // down there, not on the next map.
  builtCells() = std::make_shared<BuiltCells>(CellsAcross * CellsAcross);
}

void MapSprites::setSnow(float amount) {
  if (amount > 0.02f && !snowed()) snowed() = make<Material>("Sprites/Grass_Super_Test");
  // Without the shared material, shownMaterial gives pictures their own again, and the winter
  // materials below get 0.
  if (amount <= 0.02f) snowed() = nullptr;
  snowValue = snowed() ? amount * 0.65f : 0;
  if (snowed()) snowed()->setNumber(propertyId("_SnowValue"), snowValue);
  for (auto& material : winterMaterials()) material->setNumber(propertyId("_SnowValue"), snowValue);
}

void MapSprites::takesSnow(Material* material) {
  // Set at once, as otherwise the material would wait for the next setSnow.
  material->setNumber(propertyId("_SnowValue"), snowValue);
  winterMaterials().emplace_back(material);
}

// Plants bend farther in a storm, and more often.
void MapSprites::setWind(float force) {
  // The faster wave in draw runs at 2.3 times the pace, so ten turns are 23 whole ones for it and
  // the wrap causes no jerk.
  constexpr float FullTurns = 6.2831853f * 10;  // after which all waves are where they were
  gusts = std::fmod(gusts + Sight::gameDelta() * (0.95f + 0.35f * force), FullTurns);
  bending = 0.9f + 0.1f * force;
}

void MapSprites::draw(DrawQueue& queue) {
  Rect seen = queue.view().seen();
  // Lists go by place, not by extent, so the range is widened for pictures that reach into view
  // from outside, above all tall ones standing below it.
  int left = chunkOf(seen.x - WidestPicture), right = chunkOf(seen.x + seen.width + WidestPicture);
  int low = chunkOf(seen.y - HighestPicture), high = chunkOf(seen.y + seen.height + 1);
  // Has to be filled before the first picture is drawn, since standsInTheWay looks here.
  plansInSight().clear();
  for (auto plan : plans())
    for (Vec2 place : plan->places)
      if (place.x >= seen.x && place.x <= seen.right() && place.y >= seen.y && place.y <= seen.bottom())
        plansInSight().push_back(place);
  for (int y = low; y <= high; ++y)
    for (int x = left; x <= right; ++x)
      for (MapSprite* one : chunk(x + ChunksAcross * y)) one->draw(queue);
}

}  // namespace Tolvaran

#include "view/map/map_sprites.inc"
