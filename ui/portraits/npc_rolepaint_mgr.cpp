/*
 * Draws portraits into widgets, either as one whole picture or as layers composed from part data.
 * DoNpcRolepaint asks wholePictureOf first; if that gives nothing, GetNpcRolepaintData describes
 * the person and SetRolepaintPartData shows the layers one by one through show. SetRandomRolepaint
 * takes the second path for people who needn't exist, after filling the gaps of the data by
 * chance. NpcRolepaintUI ties a widget to a person by entering itself in the manager's bound_
 * list, which the game's events go through to redraw whoever has changed.
 */
#include "ui/portraits/npc_rolepaint_mgr.h"

#include "core/json/json.h"
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "engine/draw/pictures.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/face.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/portraits/portrait_positions.h"
#include "view/npc/portrait_parts.h"

namespace Tolvaran {

using UI::InGame::UI_NpcRolepaint;

namespace {

// From 1 to 4, and the same for the same seed. The remainder is taken before abs, so even the
// smallest int is in range: -7 gives -3, then 3, then 4.
int scarOf(int seed) { return std::abs(seed % 4) + 1; }
// Age levels 0 and 1 share hair colour 1.
int hairColorOf(int ageLevel) { return std::max(ageLevel, 1); }

// Pictures are larger than most frames: broad shoulders end where the frame does.
Ref<Engine::Sprite> cutToFrame(Engine::Sprite* picture, Vec2& at, Vec2& size, Vec2 frame) {
  // What sticks out on three sides, in widget units; the top isn't cut. A picture 140 wide at -20
  // in a frame of 100 has 20 too much on the left and -20 + 140 - 100 = 20 on the right.
  const float left = std::max(0.f, -at.x), right = std::max(0.f, at.x + size.x - frame.x);
  const float below = std::max(0.f, at.y + size.y - frame.y);
  // Returned whole if nothing sticks out, and also if the cut would leave nothing of it.
  if (left + right + below <= 0 || left + right >= size.x || below >= size.y) return picture;
  // Picture pixels for one widget unit: if 280 pixels are shown 140 wide, this is 2, and an
  // overhang of 20 takes away 40 pixels.
  const float pixels = picture->rect().width / size.x;
  Rect part = picture->rect();
  part.x += left * pixels;
  part.width -= (left + right) * pixels;
  part.y += below * pixels;  // counted from below
  part.height -= below * pixels;
  // Only the left edge moves the place. What is cut below shortens the picture, but its upper edge
  // stays where it was.
  at.x += left;
  size -= Vec2{left + right, below};
  return make<Engine::Sprite>(picture->texture(), part, picture->pivot(), picture->pixelsPerUnit());
}

// Of some there are several, for those who dye and adorn the same hair differently.
Ref<Engine::Sprite> pictureOf(const Str& path, int way) {
  // Way 2 looks for the path with "_way2" at its end; if there is no such picture, the plain one
  // serves.
  Ref<Engine::Sprite> own = way > 0 ? Engine::Pictures::find(path.str() + "_way" + std::to_string(way)) : nullptr;
  return own ? own : Ref<Engine::Sprite>(Engine::Pictures::find(path));
}

// Clothes have the colours that they have on the map. `part` is what is seen of their picture.
Ref<UI::Picture> dyed(Engine::Sprite* part, const Str& path, const List<Color>& colors) {
  auto clothes = make<UI::Picture>(part);
  Ref<Engine::Sprite> whole = Engine::Pictures::find(path), edges = Engine::Pictures::find(path + "_edges");
  clothes->mask = Engine::Pictures::maskOf(path);
  if (!clothes->mask || !edges) return clothes;  // those of a mod
  Rect rect = part->rect();                      // both pictures have the same size
  // The part may have been cut to the frame, so the same cut is made in the edges by moving it
  // from one picture's origin to the other's. With the whole at 100 and the edges at 400, a part
  // at 110 becomes one at 410.
  rect.x += edges->rect().x - whole->rect().x;
  rect.y += edges->rect().y - whole->rect().y;
  clothes->stuffColor = colors[0];
  clothes->above = make<UI::Picture>(make<Engine::Sprite>(edges->texture(), rect, part->pivot()));
  clothes->above->mask = clothes->mask;
  clothes->above->stuffColor = colors[1];
  return clothes;
}

// The picture at its place in the frame, which stands on the widget's lower edge.
void show(UI_NpcRolepaint& widget, int child, const Str& path, NpcRolepaintPosition* place = nullptr, int way = 0,
          const List<Color>& dyes = nullptr) {
  Ref<UI::Loader> loader = child < widget.get_childCount() ? as<UI::Loader>(widget.getChildAt(child)) : nullptr;
  // An empty path clears a layer that exists, but doesn't make a new one.
  if (!loader && path.empty()) return;
  if (!loader) {  // traits of mods may bring more layers than the widget has
    loader = UI::Loader::create();
    widget.addChildAt(loader, std::min(child, widget.get_childCount()));
  }
  Ref<Engine::Sprite> sprite = path.empty() ? nullptr : pictureOf(path, way);
  loader->set_data(path);
  if (!sprite) return loader->set_texture(nullptr);
  const Rect& rect = sprite->rect();
  const PortraitFrame frame(widget);
  // Without a place of its own a picture goes to the middle of the square.
  Vec2 middle = frame.toWidget(place ? Vec2{place->x, place->y}
                                     : Vec2{NpcRolepaintPosition::Middle, NpcRolepaintPosition::Middle});
  Vec2 size{rect.width * frame.pixel, rect.height * frame.pixel};
  Vec2 pivot = PortraitFrame::pivotOf(*sprite);
  // The corner is chosen so that the pivot falls on the place: with the place at 100, a pivot of
  // 0.5 and a size of 80, the picture begins at 60.
  Vec2 at{middle.x - pivot.x * size.x, middle.y - pivot.y * size.y};
  const float scale = place ? place->scale : 1, rotation = place ? place->rotation : 0;
  // The overhang is worked out for an upright picture of plain size, so one that is scaled or
  // turned is left uncut.
  if (scale == 1 && rotation == 0) sprite = cutToFrame(sprite, at, size, {widget.get_width(), widget.get_height()});
  loader->set_texture(dyes ? dyed(sprite, path, dyes) : make<UI::Picture>(sprite));
  loader->set_visible(true);
  loader->setSize(size.x, size.y);
  loader->setPivot(pivot.x, pivot.y);
  loader->setPosition(at.x, at.y);
  loader->setScale(scale, scale);
  loader->set_rotation(rotation);
}

// A portrait of one piece fills the frame, whatever its size, unless its race wants it larger or smaller.
void showWhole(UI_NpcRolepaint& widget, const Str& path, float size) {
  // This finds or makes the first loader, notes the path and resets scale and rotation; texture,
  // size and position are replaced below.
  show(widget, 0, path);
  auto loader = as<UI::Loader>(widget.getChildAt(0));
  Ref<Engine::Sprite> picture = Engine::Pictures::find(path);
  if (!loader || !picture) return;
  loader->set_texture(make<UI::Picture>(picture));  // uncut
  const float width = widget.get_width(), height = widget.get_height();
  const Vec2 whole{picture->rect().width, picture->rect().height};
  // The tighter side decides. A picture of 400 by 400 in a widget of 200 by 300 gets 0.5, thus 200
  // by 200; a size of 1.2 makes it 240, which then begins at -20 across and 60 down, centred and
  // standing on the lower edge.
  const float scale = size * std::min(width / whole.x, height / whole.y);
  loader->setSize(whole.x * scale, whole.y * scale);
  loader->setPosition((width - loader->get_width()) / 2, height - loader->get_height());
}

// Somebody's picture of one piece, and its size; empty if his face is composed.
std::pair<Str, float> wholePictureOf(Npc& npc) {
  auto ofRace = [](RaceDef* race) {
    // A race that gives no scale above 0 counts as 1.
    return race ? std::pair{race->Rolepaint, race->RolepaintScale > 0 ? race->RolepaintScale : 1}
                : std::pair{Str(), 1.f};
  };
  // The beast comes before all other pictures while the animal is to be shown. If its race has no
  // picture, the search goes on: the person's own, that of the former life, and last that of the
  // present race.
  if (npc.get_HumanFromAnimal() && npc.AnimalHumanFrom->get_ShowAnimal())
    if (RaceDef* from = NpcMgr::Instance->GetRaceDef(npc.AnimalHumanFrom->FromRace))
      if (auto beast = ofRace(NpcMgr::Instance->GetRaceDef(from->JYRace.empty() ? from->Name : from->JYRace));
          !beast.first.empty())
        return beast;
  if (!npc.Rolepaint.empty()) return {npc.Rolepaint, 1.f};
  ReincarnateData* life =
      npc.Reaincarnate > 0 ? NpcMgr::Instance->GetReincarnateDataByID(npc.Reaincarnate, npc.IsPrefabNpc) : nullptr;
  if (life && !life->FixedLooks.empty()) return {life->FixedLooks, 1.f};
  return ofRace(npc.get_Race());
}

// What the text doesn't give is left to chance. The game's own texts name the parts, and leave out only what is 0.
Ref<NpcRolepaintPartData> portraitFrom(std::string_view json) {
  auto data = fromJson<NpcRolepaintPartData>(json);
  if (!data || data->basicpart) return data;
  // Reads the text a second time just to learn which names it holds. Members that it lacks get the
  // value of a fresh object, by which SetRandomRolepaint knows what is still to be drawn.
  Dict<Str, Value> given;
  JsonReader in(json);
  ObjectReader(in).value(typeOf<Dict<Str, Value>>, &given);
  const auto unset = make<NpcRolepaintPartData>();
  for (auto& member : data->getClass()->saved)
    if (!given.ContainsKey(member.name)) member.set(data, member.get(unset));
  return data;
}

// What a thing was before it became human
Str anyDefinition(g_emThingType type) {
  Dict<Str, Ref<ThingDef>> all = ThingMgr::s_mapThingDefs.get(int(type));
  // Counts down to the drawn entry: 2 returns the third name. An empty table draws nothing and
  // gives an empty name.
  int wanted = all.Count() > 0 ? World::RandomRange(0, all.Count(), World::RandomType::emNpcRolepaint) : 0;
  for (auto& [name, def] : all)
    if (wanted-- == 0) return name;
  return {};
}

}  // namespace

NpcRolepaintMgr* NpcRolepaintMgr::get_Instance() {
  // Never destroyed, so the destructor of an NpcRolepaintUI can still reach it when the program
  // ends. Each call also listens, which is how the manager moves on to the events of a new game.
  static auto& manager = *new Ref<NpcRolepaintMgr>(new NpcRolepaintMgr);
  manager->listen();
  return manager;
}

// Each game has events of its own.
void NpcRolepaintMgr::listen() {
  // Registers once for each EventMgr; a second time would redraw twice for one event. Keeping a
  // reference to the old one means that a new one can't be mistaken for it by its address.
  if (!EventMgr::Instance || heardFrom_ == EventMgr::Instance) return;
  heardFrom_ = EventMgr::Instance;
  for (auto event : {g_emEvent::NpcHealthChanged, g_emEvent::UpdateNpcView})
    EventMgr::Instance->RegisterEvent(event, method(this, &NpcRolepaintMgr::OnNpcChanged));
}

void NpcRolepaintMgr::OnNpcChanged(Thing* sender, const List<Value>&) {
  if (auto npc = as<Npc>(sender)) UpdateNpcRolepaint(npc);
}

void NpcRolepaintMgr::UpdateNpcRolepaint(Npc* npc) {
  // Goes through a copy, so that a change of bound_ while drawing doesn't upset the loop. The
  // callback given to SetNpc isn't repeated for these redraws.
  for (auto widget : std::vector(bound_))
    if (widget->_npc == npc) DoNpcRolepaint(npc, {}, widget->_loader);
}

// --- Drawing ---

PortraitFrame::PortraitFrame(const UI_NpcRolepaint& widget) {
  constexpr float Pixels = 256;  // of all parts
  // Small ones end below the collar: there people are known by their robes.
  const bool small = widget.get_scaleX() < 1 && widget.get_width() == widget.get_height();
  // Its sides are empty.
  const float side = small ? widget.get_width() * 1.2f : std::min(widget.get_width() * 1.12f, widget.get_height());
  // A small widget of 100 by 100 has a side of 120, its corner at -10 and -7.2, and loses what
  // lies below. One of 200 by 300 at full scale has a side of 224, its corner at -12 and 76, and
  // the square ends at its lower edge.
  pixel = side / Pixels;
  // The side is 2 * Middle units long, so a place of Middle, Middle is the centre of the square.
  unit = pixel * Pixels / (2 * NpcRolepaintPosition::Middle);
  corner = {(widget.get_width() - side) / 2, small ? -0.06f * side : widget.get_height() - side};
}

Vec2 PortraitFrame::pivotOf(const Engine::Sprite& picture) {
  // Sprites count the pivot's height from below, widgets from above: 64 of 256 becomes 0.75.
  return {picture.pivot().x / picture.rect().width, 1 - picture.pivot().y / picture.rect().height};
}

void NpcRolepaintMgr::ClearUIShow(UI_NpcRolepaint* widget) {
  for (int i = 0; i < widget->get_childCount(); ++i) {
    auto loader = as<UI::Loader>(widget->getChildAt(i));
    // Layers stand in front of other children, as show inserts a new loader before a child that is
    // none. The first other child therefore ends them.
    if (!loader) return;
    loader->set_texture(nullptr);
  }
}

void NpcRolepaintMgr::DoNpcRolepaint(Npc* npc, const Action<>& callback, UI_NpcRolepaint* widget) {
  // Without a person or a widget nothing is drawn and the callback isn't called either.
  if (!npc || !widget) return;
  auto [fixed, size] = wholePictureOf(*npc);
  if (fixed.empty()) {
    SetRolepaintPartData(widget, GetNpcRolepaintData(npc));
  } else {
    ClearUIShow(widget);
    showWhole(*widget, fixed, size);
  }
  if (callback) callback();
}

void NpcRolepaintMgr::SetRolepaintPartData(UI_NpcRolepaint* widget, NpcRolepaintPartData* data,
                                           const Action<>& callback) {
  // SetRandomRolepaint may come without a widget, just for the data; then the callback doesn't
  // run.
  if (!widget) return;
  ClearUIShow(widget);
  int child = 0;
  const int way = data->isjg == 1 ? 0 : data->hairway;  // hair that shows what they were isn't dyed
  // Empty paths are counted too, so the number of the clothes stays that of
  // NpcRolepaintPart::Cloth. The colours are fetched before child is counted up, or the next layer
  // would be dyed.
  auto add = [&](const Str& path) {
    const auto colors = child == int(NpcRolepaintPart::Cloth) ? PortraitParts::colorsOfClothes(*data) : nullptr;
    show(*widget, child++, path, PortraitPositions::find(*data, path), way, colors);
  };
  for (const Str& path : PortraitParts::paths(*data)) add(path);
  for (const Str& path : PortraitParts::marks(*data)) add(path);
  if (callback) callback();
}

// --- Faces ---

int NpcRolepaintMgr::GetNpcAgeLevel(float age, float maxAge) { return Face::ageLevelOf(age, maxAge); }
int NpcRolepaintMgr::GetNpcAgeLevel(Npc* npc) { return Face::ageLevelOf(*npc); }

Ref<NpcRolepaintPartData> NpcRolepaintMgr::GetNpcRolepaintData(Npc* npc) {
  auto data = make<NpcRolepaintPartData>();
  data->sex = npc->get_Sex();
  data->bodycolor = npc->BodyColor;
  data->bodytype = npc->BodyType;
  data->age = npc->get_Age();
  data->agelevel = GetNpcAgeLevel(npc);
  data->race = npc->RaceDefName;
  data->likeHuman = npc->get_LikeHuman() || npc->ThingToHuman;
  bool white = npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_WHITEHAIR);
  // White hair is colour 3 at every age.
  data->haircolor = white ? 3 : hairColorOf(data->agelevel);
  data->hairway = Face::hairWayOf(*npc);
  // The origin counts only while its thing can still be found; otherwise isjg and the prototype
  // stay unset.
  if (Thing* origin = npc->ThingToHuman ? ThingMgr::Instance->FindThingByID(npc->ThingToHuman->thingid) : nullptr) {
    data->isjg = 1;
    data->jgprototype = origin->def->Name;
    data->jgthingtype = origin->ThingType;
  }
  data->appearanceLevel = Face::looksOf(*npc);
  auto otherlist = List<Str>::make();
  for (auto& trait : npc->PropertyMgr->FeatureList) {
    if (!trait->LHPath.empty()) otherlist.Add(trait->LHPath);
  }
  if (!otherlist.empty()) data->otherlist = otherlist;

  // The answer is needed below: ugly people don't get scar 5 for their looks.
  const bool isUgly = PortraitParts::choose(*npc, *data);

  auto scars = List<int>::make();
  if (npc->BahenID > 0) scars.Add(npc->BahenID);
  if (data->appearanceLevel == 1 && !isUgly) scars.Add(5);
  NpcBodyPart* face = npc->get_BodyData() ? npc->get_BodyData()->GetPart("Face") : nullptr;
  // A wounded face adds a scar from 1 to 4 by the person's seed, unless it is there already: with
  // BahenID 3, a seed of 6 gives 3 again and adds nothing.
  if (face && face->Damages.Find([](auto& damage) { return damage->def && damage->def->Name == "Scar"; }))
    if (int scar = scarOf(npc->Seed); !scars.Contains(scar)) scars.Add(scar);
  if (!scars.empty()) data->scarlist = scars;
  if (npc->YinjiID > 0) data->imprintlist = {npc->YinjiID};
  // From 0 for a whole face to 3 for less than 0.4; an integrity of 0.5 gives 2.
  if (face) data->facedemage = face->Integrity >= 1 ? 0 : face->Integrity >= 0.7f ? 1 : face->Integrity >= 0.4f ? 2 : 3;
  return data;
}

Str NpcRolepaintMgr::GetNpcRolepaintDataJson(Npc* npc) { return toJson(GetNpcRolepaintData(npc)); }

Ref<NpcRolepaintPartData> NpcRolepaintMgr::SetRandomRolepaint(UI_NpcRolepaint* widget, NpcRolepaintPartData* given,
                                                              int seed, float scarRate, float imprintRate,
                                                              const Action<>& callback, const Str& race,
                                                              int likeHuman) {
  constexpr auto Stream = World::RandomType::emNpcRolepaint;
  constexpr const char* ThingFolk = "Human_JGZT";
  auto normal = [](float m, float s, int a, int b) {
    return World::RandomNumberInNormalDistributionInt(m, s, a, b, Stream);
  };
  // A rate of 0 doesn't touch the random stream.
  auto chance = [](float rate) { return rate > 0 && World::RandomRate(rate, Stream); };
  // Given data is completed in place and returned, so the caller's object changes.
  Ref<NpcRolepaintPartData> data = given ? given : new NpcRolepaintPartData;
  // The seed in the data goes before the argument, and chance comes last: 42 in the data and 7 as
  // argument give 42; only two zeros are drawn anew.
  if (given && given->seed != 0) seed = given->seed;
  if (seed == 0) seed = Engine::Random::range(-999999999, 999999999);
  data->seed = seed;
  FaceLots::seed(seed);
  if (data->sex == g_emNpcSex::None) data->sex = g_emNpcSex(normal(1, 2, 1, 2));
  if (data->bodycolor < 0) data->bodycolor = normal(0, 3, 0, 3);
  if (data->agelevel == -1) data->agelevel = chance(0.1f) ? 0 : normal(1, 3, 1, 3);
  if (data->bodytype == g_emNpcBodyType::None) data->bodytype = g_emNpcBodyType(normal(1, 3, 1, 3));
  // Unlike the other looks this isn't kept from the given data, but follows the age level.
  data->haircolor = hairColorOf(data->agelevel);
  if (data->hairway < 0) data->hairway = Face::hairWayOf(seed);
  // The argument goes before the race in the data. If both are empty, six in ten are Human, 0.4 *
  // 0.3 = 12 in a hundred are ThingFolk, and the other 28 get a random race; without an NpcMgr all
  // are Human.
  if (!race.empty())
    data->race = race;
  else if (data->race.empty())
    data->race = chance(0.6f) || !NpcMgr::Instance ? Str("Human")
                 : chance(0.3f)                    ? Str(ThingFolk)
                                                   : NpcMgr::Instance->GetRandomRace("RANDOM", Stream);
  if (data->race == ThingFolk) {
    using enum g_emThingType;
    if (data->isjg == -1) data->isjg = chance(0.1f);
    if (data->isjg == 1 && data->jgthingtype == None) data->jgthingtype = chance(0.5f) ? Item : Plant;
    // Only these three types can be an origin; with another one the person is shown without it.
    if (data->jgthingtype != Item && data->jgthingtype != Plant && data->jgthingtype != Building)
      data->isjg = 0, data->jgthingtype = None;
    if (data->isjg == 1 && data->jgprototype.empty()) data->jgprototype = anyDefinition(data->jgthingtype);
  } else if (data->race != "Human" && likeHuman == -1) {
    // Drawn only if the caller leaves it open with -1; SetRoleJson passes 1 to keep what its text
    // says.
    data->likeHuman = !chance(0.25f);
  }
  if (data->age < 0) data->age = float(normal(14, 70, 14, 70));
  // Parts that are given stay. Otherwise they are chosen from the data alone, so sex, race and age
  // must be settled before.
  if (!data->basicpart) PortraitParts::choose(*data);
  if (!data->get_IsHumanFace()) {
    enum { Patched, Ruined };  // two lost eyes are seen as they are
    bool left = data->lostlefteye == 1, right = data->lostrighteye == 1;
    // If only the left eye is lost it gets 0 and the right one stays; if both are lost, both get
    // 1.
    if (left) data->basicpart[NpcRolepaintPart::LeftEye] = right ? Ruined : Patched;
    if (right) data->basicpart[NpcRolepaintPart::RightEye] = left ? Ruined : Patched;
  }
  if (!data->scarlist && chance(scarRate)) data->scarlist = {scarOf(seed)};
  if (!data->imprintlist && chance(imprintRate)) data->imprintlist = {normal(1, 5, 1, 5)};
  SetRolepaintPartData(widget, data, callback);
  return data;
}

// --- A window's portrait ---

NpcRolepaintUI::NpcRolepaintUI(UI_NpcRolepaint* loader) : _loader(loader) {}
// The list holds bare pointers, so a portrait must leave it before it is gone.
NpcRolepaintUI::~NpcRolepaintUI() { std::erase(NpcRolepaintMgr::get_Instance()->bound_, this); }

UI_NpcRolepaint* NpcRolepaintUI::get_Loader() const { return _loader; }

void NpcRolepaintUI::UIHide() {
  std::erase(NpcRolepaintMgr::get_Instance()->bound_, this);
  if (_loader) NpcRolepaintMgr::get_Instance()->ClearUIShow(_loader);
  _npc = nullptr;
}

void NpcRolepaintUI::SetNpc(Npc* npc, const Action<>& callback) {
  // Comes first even for the same person: it clears the old picture and keeps this from standing
  // in the list twice.
  UIHide();
  _npc = npc;
  if (!npc) return;
  NpcRolepaintMgr::get_Instance()->bound_.push_back(this);
  NpcRolepaintMgr::get_Instance()->DoNpcRolepaint(npc, callback, _loader);
}

void NpcRolepaintUI::SetRolepaint(UI_NpcRolepaint* loader, const Action<>& callback) {
  if (loader != _loader && _npc) {
    // UIHide forgets the person, so he is held here. It also has to run before the loader changes,
    // to clear the old widget.
    Ref<Npc> npc = _npc;
    UIHide();
    _loader = loader;
    SetNpc(npc, callback);
  } else if (callback) {
    callback();
  }
}

void NpcRolepaintUI::set_Contrary(bool v) {
  // The scale is only negated, so setting the same value again must do nothing, or it would turn
  // the portrait back.
  if (v == std::exchange(contrary, v) || !_loader) return;
  // Mirrored about its middle, the portrait stays in its place.
  _loader->setPivot(0.5f, 0.5f);
  _loader->set_scaleX(-_loader->get_scaleX());
}

void NpcRolepaintUI::SetLoad(bool loading) {
  if (_loader) _loader->m_isLoad->set_selectedIndex(loading);
}

Ref<NpcRolepaintPartData> NpcRolepaintUI::RandomRolePartData(NpcRolepaintPartData* data, int seed, float scarRate,
                                                             float imprintRate, const Action<>& callback,
                                                             const Str& race, int likeHuman) {
  return NpcRolepaintMgr::get_Instance()->SetRandomRolepaint(_loader, data, seed, scarRate, imprintRate, callback, race,
                                                             likeHuman);
}

void NpcRolepaintUI::SetRoleJson(const Str& json, int seed) {
  // No text, like a text without data, means nobody: the portrait is cleared and no longer bound.
  if (json.empty()) return SetNpc(nullptr);
  try {
    auto data = portraitFrom(json.sv());
    if (!data) return SetNpc(nullptr);
    // With both rates at 0 there are no scars or imprints but those in the text, and a text
    // without a race means Human instead of a random one.
    RandomRolePartData(data, seed, 0, 0, {}, data->race.empty() ? Str("Human") : data->race, 1);
  } catch (const std::exception& e) { KLog::Err(e.what()); }
}

}  // namespace Tolvaran

#include "ui/portraits/npc_rolepaint_mgr.inc"
