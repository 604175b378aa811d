// The definitions that things are made from.
#include <map>
#include <ranges>
#include <set>

#include "assets/tf_mgr.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/script/given_names.h"
#include "core/state/puts_back.h"
#include "core/state/raised.h"
#include "core/tables/inherit.h"
#include "core/text/nearest.h"
#include "core/xml/xml_faults.h"
#include "defs/defs_loader.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/item_kind.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/produce_mode_data.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "defs/xml_text.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "mods/made_by_player.h"
#include "mods/mod_faults.h"
#include "mods/translations.h"
#include "online/player_cosmetics_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "things/buildings/building_helper_base.h"
#include "things/enums/item_lable.h"
#include "things/items_of_game.h"
#include "things/made_items/custom_item_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

Str ThingMgr::get_Desc() const { return TFMgr::Get("众生万物"); }

void ThingMgr::InitConfig() {
  Instance = this;
  // The side tables don't depend on the mode, so they are loaded once and again only when settings
  // are reloaded.
  if (FengshuiSpecials.isNull() || GameWatch::Instance()->ReloadSettings) loadSideTables();
  // Teaching wins over the mode: a lesson in Build mode gives 2, Build alone gives 1, all else 0.
  auto mode = GameWatch::Instance()->InTeach ? 2 : GameWatch::Instance()->Mode == g_emGameMode::Build ? 1 : 0;
  // A change of mode calls for a new load, as InitItemLableMap, which runs within it, sorts items
  // differently in Build mode.
  if (!s_mapThingDefs || GameWatch::Instance()->ReloadSettings || mode != LastReLoadMode) {
    LastReLoadMode = mode;
    loadDefinitions();
  }
  loadSpecialItems();
}

// Expects the definitions to be loaded, since fillHandbook looks them up. EditRPGMap has to be set
// before mid, which takes its start from it.
void ThingMgr::Init() {
  Instance = this;
  ProduckNum = 0;
  EditRPGMap = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  mid = EditRPGMap ? RPGMapThingEditStartId : 1;
  fillHandbook();
}

// --- Reading ---

namespace {

// Whether it or one of its parents says what makes it an item, a plant or a building.
bool hasItsPart(ThingDef* def, const Dict<Str, Ref<ThingDef>>& all) {
  using enum g_emThingType;
  g_emThingType type = def->Type;
  if (type != Item && type != Plant && type != Building) return true;
  for (int steps = MostAncestors; def && steps > 0; --steps) {  // parents may stand in a ring
    if (type == Item ? bool(def->Item) : type == Plant ? bool(def->Plant) : bool(def->Building)) return true;
    def = def->Parent.empty() ? nullptr : all.get(def->Parent).get();
  }
  return false;
}

// No thing can be made of a definition without that part. The one that it replaced comes back, or it is forgotten;
// only as a mere parent of others may it stay.
void dropFaulty(const std::vector<Ref<ThingDef>>& read) {
  using Key = std::pair<g_emThingType, std::string_view>;
  std::set<Key> parents;
  std::map<Key, std::vector<ThingDef*>> namesakes;  // in the order of reading
  for (auto& def : read) {
    // One that names itself as its parent doesn't count, or it would keep itself from being
    // forgotten.
    if (def->Parent != def->Name) parents.emplace(def->Type, def->Parent.sv());
    namesakes[{def->Type, def->Name.sv()}].push_back(def);
  }
  std::set<Key> forgotten;  // a mod may bring hundreds of thousands, so the lists of names are gone through once
  for (auto& def : read | std::views::reverse) {
    const Key key{def->Type, def->Name.sv()};
    auto& earlier = namesakes[key];
    // Takes away the definition itself. What remains under the key was read before it, with the
    // nearest predecessor last.
    earlier.pop_back();
    auto all = ThingMgr::s_mapThingDefs.get(int(def->Type));
    // One that a later namesake has replaced is in nobody's use and needs no check, unless the
    // removal of that namesake brings it back.
    if (all.get(def->Name) != def || hasItsPart(def, all)) continue;
    if (earlier.empty() && parents.contains(key)) continue;
    ModFaults::tellOf(def->FromMod,
                      formatText("{0}: the definition lacks its <{1}> and is left out", def->Name, def->Type),
                      "ThingDef", def->Name);
    if (!earlier.empty()) {
      all[def->Name] = earlier.back();
    } else {
      all.Remove(def->Name);
      forgotten.insert(key);
    }
  }
  if (forgotten.empty()) return;
  // Names in these lists are later looked up with GetDef, which would report a forgotten one as
  // missing.
  ThingMgr::s_AllItemNames.RemoveAll([&](const Str& name) {
    return forgotten.contains({g_emThingType::Item, name.sv()});
  });
  for (auto& [type, names] : ThingMgr::illhanditem)
    names.RemoveAll([&](const Str& name) { return forgotten.contains({g_emThingType(type), name.sv()}); });
}

// Gives an empty part of the fitting kind, so that code which reaches into it finds an object.
// Types other than these three are left as they are.
void addLackingPart(ThingDef* def) {
  if (def->Type == g_emThingType::Item && !def->Item) def->Item = new ItemData;
  if (def->Type == g_emThingType::Plant && !def->Plant) def->Plant = new PlantData;
  if (def->Type == g_emThingType::Building && !def->Building) def->Building = new BuildingData;
}

}  // namespace

// Which definitions were looked for in vain since they were read: some are asked for in every step.
static std::set<std::string> toldLacks;

void ThingMgr::loadDefinitions() {
  m_mapThingDefs = s_mapThingDefs = Dict<int, Dict<Str, Ref<ThingDef>>>::make();
  for (auto list : {&s_AllItemNames, &s_AllFixItemNames, &NeedConfigureItems}) *list = List<Str>::make();
  illhanditem = Dict<int, List<Str>>::make();
  itemsOfGame = Set<Str>::make();
  fishOfGame = nullptr;
  GameWatch::Instance()->ItemOverideMods = List<Str>::make();
  buildingsOfGame = Set<Str>::make();
  // What was lacking before may be there now, and what still lacks should be told again.
  toldLacks.clear();
  XmlFaults::leftOut.clear();
  FishMaps = nullptr;
  mapBuildCostScale = nullptr;
  ThingCount = 0;
  KLog::Dbg("Load ThingDefs");
  auto& mods = *ModsMgr::Instance;
  std::vector<Ref<ThingDef>> read;
  mods.LoadXmlDefs<ThingDefs>("Settings/ThingDef", [&](ThingDefs* file, const Str& flag) {
    for (auto& def : file->Defs) {
      if (!MadeByPlayer::cut(def)) continue;
      DoLoadThing(def, flag);
      // DoLoadThing can refuse a definition, and then the name is unknown or still belongs to an
      // earlier one. Those taken stay in read even when a later namesake replaces them, as
      // dropFaulty may need to go back to them.
      if (s_mapThingDefs.get(int(def->Type)).get(def->Name) == def) read.push_back(def);  // it was taken
    }
  });
  // Has to come before anything is completed: afterwards a replaced definition could already have
  // been inherited from.
  dropFaulty(read);
  for (auto& [type, defs] : s_mapThingDefs) {
    std::vector<Ref<ThingDef>> ofType;
    // Parents are looked up within one type, so rings are sought type by type. The copy keeps the
    // order of reading.
    std::ranges::copy_if(read, std::back_inserter(ofType), [&](auto& def) { return int(def->Type) == type; });
    DefsLoader::endRings(defs, ofType, "Settings/ThingDef", /*tell=*/nullptr);
  }
  CustomItemMgr::get_Instance()->takeThings();
  // First, as whatever is completed without its parent takes after them.
  LostItemDef = lostDef(g_emThingType::Item, "SYS_LOASITEM");
  LostBuilingdingDef = lostDef(g_emThingType::Building, "SYS_LOASBUILDING");
  LostPlantDef = lostDef(g_emThingType::Plant, "SYS_LOSTPLANT");
  numberTrees();
  mods.LoadXmlDefsLanguage<XmlTexts>("Settings/ThingDef",
                                     [&](XmlTexts* texts, const Str& flag) { DoLoadThingLang(texts, flag); });
  ParseBuildTag2Name();
  InitItemProduce();
  WoodDef = GetDef(g_emThingType::Item, "Item_Wood");
  KLog::Dbg("Load ThingDefs Count:{0}", ThingCount);
  InitItemLableMap();
  // All have taken after their parents. An event may still name one that was only meant as a parent.
  for (auto type : {g_emThingType::Item, g_emThingType::Plant, g_emThingType::Building}) eachDef(type, addLackingPart);
  // Needs complete definitions, and must run once for each load, because it adds to the products
  // of buildings. The load has made those definitions afresh, so nothing is added twice.
  ResetConfigure();
  loadSmallTables();
}

// Those whose names are looked for. While one is completed, each is an ancestor of the one before it.
static std::vector<const ThingDef*> completing;
// Marks a definition as the one that asks, for as long as the object lives. The destructor takes
// off whatever is last, so these objects must be locals that end in reverse order. The last entry
// is the one that whoAsks names and that GetDef blames for a missing name.
struct Asking : PutsBack {
  explicit Asking(const ThingDef* def) {
    completing.push_back(def);
    stand();
  }
  ~Asking() override { completing.pop_back(); }
};

// A name that the game brings and a mod replaces comes here twice, but is listed once, at its
// first place.
static void addNew(List<Str>& names, const Str& name) {
  if (!names.Contains(name)) names.Add(name);
}

// The look that the player has chosen for it
static void wearLook(ThingDef* def) {
  auto looks = PlayerCosmeticsMgr::Instance();
  if (def->Type == g_emThingType::Building) looks->LoadInUsingCosmetics(g_emCosmeticsType::Building, def);
  if (def->Type != g_emThingType::Item) return;
  bool isMount = def->Item && def->Item->Equip && def->Item->Equip->HorseData;
  looks->LoadInUsingCosmetics(isMount ? g_emCosmeticsType::Horse : g_emCosmeticsType::Item, def);
}

// The building keeps the helper that it had.
static void dropUnfitHelper(ThingDef* def) {
  // Runs before the definition takes after the one it replaces. The class name is sought within
  // the namespace, whatever its case, and has to derive from BuildingHelperBase.
  if (!def->Building || def->Building->HelperClass.empty()) return;
  Str& name = def->Building->HelperClass;
  const Class* kind = findClassIgnoringCase("Tolvaran." + name);
  if (kind && kind->isA(BuildingHelperBase::classInfo())) return;
  ModFaults::tellOf(def->FromMod, formatText("{0}: {1} is no helper of buildings", def->Name, name), "ThingDef",
                    def->Name);
  // This is a reference, so the definition's own field is emptied and counts as not written.
  name = nullptr;
}

// A footprint that can't be read throws. That is told here and turned into false, so one bad
// definition doesn't stop the whole load.
static bool readFootprint(ThingDef* def) {
  try {
    if (def->Collider) def->Collider->Init();
    return true;
  } catch (const std::runtime_error& e) {
    ModFaults::tellOf(def->FromMod, formatText("{0} is left out: {1}", def->Name, e.what()), "ThingDef", def->Name);
    return false;
  }
}

// Registers one definition as it was read. An empty flag means that it belongs to the game, else
// it names the mod. All grounds for refusal are checked before the tables are touched, so a
// refused definition leaves an earlier namesake in force.
void ThingMgr::DoLoadThing(ThingDef* def, const Str& flag) {
  def->NameHash = int(GMathUtl::HashString(def->Name));
  // Set before the checks, since their reports go to this mod.
  def->FromMod = flag;
  if (def->Disable > 0) return;
  int type = int(def->Type);
  auto& defs = s_mapThingDefs[type];
  ThingDef* known = defs.get(def->Name);
  // Matters only while things made by players are read: a name is taken if the game brought it
  // first, as illhanditem shows, or if the known one keeps its place.
  const bool isTaken =
      MadeByPlayer::reads && known && (illhanditem[type].Contains(def->Name) || MadeByPlayer::keepsPlace(*known, *def));
  if (MadeByPlayer::isLeftOut(*def, isTaken, "Settings/ThingDef") || !readFootprint(def)) return;
  dropUnfitHelper(def);
  wearLook(def);
  auto& scales = mapBuildCostScale[type];
  const bool isNew = !known;
  if (known) {
    auto& overriding = GameWatch::Instance()->ItemOverideMods;
    if (!flag.empty() && known->FromMod.empty() && def->Type == g_emThingType::Item) addNew(overriding, flag);
    // Fixed costs are restored after the merge, so they hold for the merged definition too.
    DefsLoader::takeAfter(def, known, "Settings/ThingDef");
    keepUnscaled(def, scales.get(def->Name));
  } else if (flag.empty() && hasnoscale(def)) {
    scales[def->Name] = ThingDefBuildScale::GetBuildScale(def);
  }
  defs[def->Name] = def;
  MadeByPlayer::mark(*def);
  // Counts registrations, not names: one thing from the game that a mod replaces adds 2.
  ++ThingCount;
  if (isNew && flag.empty()) illhanditem[type].Add(def->Name);
  if (flag.empty() && def->Type == g_emThingType::Building) buildingsOfGame.Add(def->Name);
  if (def->Type != g_emThingType::Item) return;
  if (isNew) s_AllItemNames.Add(def->Name);
  if (flag.empty()) itemsOfGame.Add(def->Name);
  if (def->ProduceMode) addNew(NeedConfigureItems, def->Name);
  // Nothing has come from the Parent yet. The lists below see what the definition writes itself or
  // took from the one it replaced.
  if (!def->Item) return;
  if (def->Item->Fish && flag.empty()) fishOfGame[def->Name] = def->Item->Fish->BaseWeight;
  if (def->Item->Fish)
    for (auto& water : def->Item->Fish->WaterName) addNew(FishMaps[water], def->Name);
  if (def->Item->Prices && def->Item->Prices->Fixed > 0) addNew(s_AllFixItemNames, def->Name);
}

// A mod that replaces a building can't make costs grow that the game keeps fixed.
void ThingMgr::keepUnscaled(ThingDef* def, ThingDefBuildScale* scale) {
  ThingBeMadeData* made = scale && def->Building ? def->Building->BeMade.get() : nullptr;
  if (!made) return;
  if (scale->NoScale > 0) made->NoScale = scale->NoScale;
  for (auto& cost : made->CostItems)
    if (int fixed = scale->CostNoScaleV.get(cost->name); fixed > 0) cost->noscale = fixed;
}

// The text's sParam tells the type and its Name the definition. It is looked up directly and not
// with GetDef, so a translation for something absent raises no report and completes nothing.
void ThingMgr::DoLoadThingLang(XmlTexts* texts, const Str& flag) {
  translate(texts, flag, [&](const XmlText& text) -> ThingDef* {
    auto type = parseValue<g_emThingType>(text.sParam);
    return type ? s_mapThingDefs.get(int(*type)).get(text.Name).get() : nullptr;
  });
}

// Numbers run from 1 without gaps, in the order of reading, so the count is also the highest
// number: three trees get 1, 2 and 3. The kind may come from the parent, which is why eachDef is
// used.
void ThingMgr::numberTrees() {
  HighPlantDefCount = 0;
  eachDef(g_emThingType::Plant, [&](ThingDef* def) {
    if (def->Name != "TreeBase" && def->Plant && def->Plant->Kind == g_emPlantKind::HighPlant)
      def->Plant->PlantIdx = ++HighPlantDefCount;
  });
}

// All definitions of a kind, completed, in the order in which they were read.
void ThingMgr::eachDef(g_emThingType type, const std::function<void(ThingDef*)>& use) {
  for (auto& [name, def] : s_mapThingDefs.get(int(type)))
    if (ThingDef* complete = GetDef(type, name)) use(complete);
}

// Works on completed definitions, so a building is also found under tags that it has from its
// parent.
void ThingMgr::ParseBuildTag2Name() {
  s_Tag2BuildNames = nullptr;
  eachDef(g_emThingType::Building, [](ThingDef* def) {
    for (auto& tag : def->Tags) s_Tag2BuildNames[tag->Name].Add(def->Name);
  });
}

// Asked for in the definition's name, so that a missing one is told once.
static const ThingDef* parentOf(const ThingDef& def) {
  const Asking asking(&def);
  return def.Parent.empty() ? nullptr : ThingMgr::Instance->GetDef(def.Type, def.Parent);
}

// The cells of a footprint on which somebody may work, as things/collier_data.cpp reads them. One that a definition
// writes itself is looked at with its file.
static bool lacksPlaceToWork(const ThingDef& def) {
  // An inherited footprint is the parent's very object, so equal pointers mean that the definition
  // wrote none. Then one of the digits 4 to 7 must occur in its text: "110" lacks a place, "140"
  // has one.
  if (!def.Collider) return true;
  const ThingDef* parent = parentOf(def);
  return parent && parent->Collider == def.Collider &&
         def.Collider->datatxt.sv().find_first_of("4567") == std::string_view::npos;
}

// Speaks up for items of mods only. The item comes from GetDef and is complete, so a <BeMade> of
// its parent is enough.
static void checkMade(ThingDef* item) {
  if (item && !item->FromMod.empty() && item->Item && !item->Item->BeMade)
    ModFaults::tellOf(item->FromMod, "no workshop can make " + item->Name.str() + ": it has no <BeMade>", "ThingDef",
                      item->Name);
}

static void checkCrop(ThingDef* plant) {
  const PlantData* data = plant->Plant;
  // Names that end in "Base" are parents and needn't bear anything themselves.
  if (plant->FromMod.empty() || !data || plant->Name.sv().ends_with("Base")) return;
  if (data->HarvestDays > 0 && !plant->bears())
    ModFaults::tellOf(plant->FromMod, plant->Name.str() + " bears nothing: it has no <HarvestItems> in <Harvest>",
                      "ThingDef", plant->Name);
  // Equal bounds pass. With a parent of 10 to 30 and a child that writes only a TempMax of 5, 10
  // is above 5 and TempMin equals the parent's, so it is told below.
  if (data->TempMin <= data->TempMax) return;
  // One of them is its parent's: where a definition writes both, they are compared with its file.
  const ThingDef* parent = parentOf(*plant);
  if (parent && parent->Plant && (parent->Plant->TempMin == data->TempMin || parent->Plant->TempMax == data->TempMax))
    ModFaults::tellOf(plant->FromMod,
                      formatText("{0} never grows: its TempMin {1} is above its TempMax {2}", plant->Name,
                                 data->TempMin, data->TempMax),
                      "ThingDef", plant->Name);
}

// Checks the crops, then builds two tables from the products of buildings: which buildings make
// something, and for each label which of them make items of it. ProduceBuilings holds definition
// names, but ProduceFrom holds what get_ThingName gives.
void ThingMgr::InitItemProduce() {
  eachDef(g_emThingType::Plant, checkCrop);
  ProduceFrom = nullptr;
  ProduceBuilings = nullptr;
  eachDef(g_emThingType::Building, [&](ThingDef* def) {
    if (!def->Building || def->Name.sv().ends_with("Base")) return;
    if (!def->FromMod.empty() && def->Building->ProduceKind != g_emProduceKind::None && lacksPlaceToWork(*def))
      ModFaults::tellOf(def->FromMod, "nobody can work at " + def->Name.str() + ": its Collider has no 4", "ThingDef",
                        def->Name);
    if (def->Building->Produces.empty()) return;
    // A product that can't be found is thus blamed on this building and its mod.
    const Asking asking(def);
    ProduceBuilings.Add(def->Name);
    for (auto& product : def->Building->Produces) {
      ThingDef* item = GetDef(g_emThingType::Item, product->ThingDef);
      checkMade(item);
      if (item && item->Item) addNew(ProduceFrom[item->Item->Lable], def->get_ThingName());
    }
  });
}

void ThingMgr::InitItemLableMap() {
  mapLable2ItemName = mapLable2StuffItemName = nullptr;
  mapLable2StuffItemName = Dict<g_emItemLable, List<Str>>::make();
  bool building = GameWatch::Instance()->Mode == g_emGameMode::Build;
  eachDef(g_emThingType::Item, [&](ThingDef* def) {
    ItemData* item = def->Item;
    if (!item)
      return ModFaults::tellOf(def->FromMod, def->Name.str() + " has no <Item>, and neither has its Parent", "ThingDef",
                               def->Name);
    // With NotRandom at 1 the item is left out in every mode, with 2 it is let in only in Build
    // mode, and with 0 it is let in.
    if (item->NotRandom == 1 || (item->NotRandom == 2 && !building) || def->Name.sv().ends_with("Base")) return;
    // Equipment is listed only if it can be made. The list of materials below doesn't ask for
    // that.
    if (item->Kind != g_emItemKind::Equipment || item->BeMade) addNew(mapLable2ItemName[item->Lable], def->Name);
    if (item->BeMaterial) addNew(mapLable2StuffItemName[item->Lable], def->Name);
  });
}

// Items that players made name the buildings that produce them.
void ThingMgr::ResetConfigure() {
  for (auto& name : NeedConfigureItems) {
    ThingDef* item = GetDef(g_emThingType::Item, name);
    if (item == LostItemDef || !item->ProduceMode) continue;
    const Asking asking(item);
    if (!item->ProduceMode->ProduceBuildings.empty()) checkMade(item);
    for (auto& product : item->ProduceMode->ProduceBuildings)
      if (ThingDef* def = GetDef(g_emThingType::Building, product->Building); def && def->Building)
        def->Building->Produces.Add(new BuildingProduceMenuData(name, product->Count));
  }
}

void ThingMgr::fillHandbook() {
  auto handbook = AllIllustratedHandMgr::Instance.get();
  // The lists are kept in this case, so a later call can still fill the handbook.
  if (!handbook) return;
  for (auto& [type, names] : illhanditem)
    for (auto& name : names) {
      ThingDef* def = GetDef(g_emThingType(type), name);
      if (def->Type == g_emThingType::Item && def->Item) handbook->AddItemData(def);
      if (def->Type == g_emThingType::Building && def->Building) handbook->AddBuildingData(def);
      if (def->Type == g_emThingType::Plant && def->Plant) handbook->AddPlantData(def);
      // Not an alternative to the line above: a plant with a TileID is entered both as a plant and
      // as a rock.
      if (def->Type == g_emThingType::Plant && def->TileID > 0) handbook->AddRockData(def);
    }
  // Emptied so that another Init without a new load doesn't enter everything twice.
  illhanditem = Dict<int, List<Str>>::make();
}

// If keepingName gives something other than the known definition, that one hasn't gone through
// DoLoadThing, so its hash is worked out here from the saved name.
Ref<ThingDef> ThingMgr::savedDef(g_emThingType type, const Str& name) {
  ThingDef* known = GetDef(type, name);
  Ref<ThingDef> def = StandIn::keepingName(name, known);
  if (def != known) def->NameHash = int(GMathUtl::HashString(name));
  return def;
}

// Saves name definitions; missing ones come back as their stand-ins.
static const JsonConverter<ThingDef> converter(
    [](JsonWriter& out, const ThingDef* def) {
      // The type is saved as its number, so the values of g_emThingType can't be changed without
      // making old saves point to other types.
      out.beginObject();
      out.name("N");
      out.text(def->Name);
      out.name("T");
      out.integer(int(def->Type));
      out.endObject();
    },
    [](JsonReader& in) {
      // Members may come in any order and unknown ones are skipped. Without them the name stays
      // empty and the type None, and savedDef has to cope with that.
      Str name;
      auto type = g_emThingType::None;
      in.beginObject();
      while (in.nextMember()) {
        if (in.name() == "N")
          name = in.text();
        else if (in.name() == "T")
          type = g_emThingType(in.integer());
        else
          in.skip();
      }
      return ThingMgr::Instance->savedDef(type, name);
    });

// --- Look-ups ---

// The definition that names a missing one, with its mod.
static Str whoAsks() {
  // Gives an ending for a message, such as " (Table, SomeMod)", or " (Table)" for a definition of
  // the game, or nothing if no definition is asking.
  if (completing.empty()) return {};
  const ThingDef& asking = *completing.back();
  Str who = " (" + asking.Name;
  return asking.FromMod.empty() ? who + ")" : who + ", " + asking.FromMod + ")";
}

// A parent that no definition at all is called like: whoever looks through the files of mods tells that with its line.
static bool isToldWithFile(const Str& name, const auto& defs) {
  // Holds only for the parent of a mod's definition. If a building names a parent that exists only
  // as an item, the name is known under another type, so GetDef has to tell it.
  if (completing.empty() || completing.back()->FromMod.empty() || completing.back()->Parent != name) return false;
  for (auto& [type, ofType] : defs)
    if (ofType.ContainsKey(name)) return false;
  return true;
}

constexpr const char* AnyPerson = "NpcBase";  // stands in for people's definitions that are gone

ThingDef* ThingMgr::GetDef(g_emThingType type, const Str& name, bool lost) {
  const auto standIn = [&]() -> ThingDef* {
    if (!lost) return nullptr;
    switch (type) {
      case g_emThingType::Building: return LostBuilingdingDef;
      case g_emThingType::Plant: return LostPlantDef;
      case g_emThingType::Item: return LostItemDef;
      // Asks again under the general name. The comparison ends this when that one is missing too.
      case g_emThingType::Npc: return name == AnyPerson ? nullptr : GetDef(type, AnyPerson);
      default: return nullptr;
    }
  };
  // No name means that nothing was asked for, so there is neither a report nor a note.
  if (name.empty()) return standIn();
  auto defs = s_mapThingDefs.get(int(type));
  ThingDef* def = defs.get(name);
  if (!def) {
    // "def-1" means that the whole type has no definitions, "def-2" that only this name is
    // missing.
    const Str lack = (defs ? "cant find def-2:" : "cant find def-1:") + name + whoAsks();
    constexpr size_t Most = 1000;
    // Who takes no stand-in only asks whether it is there.
    const bool isTold = (lost && GivenNames::deny(name, defs)) || isToldWithFile(name, s_mapThingDefs);
    // The insertion comes last, so a message counts as told only if it really is. As the text
    // includes who asks, the same missing name is told once for each asker, up to 1000 messages in
    // all.
    if (!isTold && toldLacks.size() < Most && toldLacks.insert(lack.str()).second) {
      std::vector<std::string_view> known;
      for (auto& [other, _] : defs) known.push_back(other.sv());
      // If the definition was there but couldn't be read, its fault explains more than names that
      // look similar.
      const auto leftOut = XmlFaults::leftOut.find({ThingDef::classInfo(), name.str()});
      const std::string fault =
          lack.str() + (leftOut == XmlFaults::leftOut.end() ? didYouMean(name.sv(), known)
                                                            : "; it is left out because of " + leftOut->second);
      completing.empty() ? KLog::Err("{0}", fault)
                         : ModFaults::tellOf(completing.back()->FromMod, fault, "ThingDef", completing.back()->Name);
    }
    // Noted each time, even if the report was held back.
    LostNames::note("ThingDef", name);
    return standIn();
  }
  if (!def->_Init) complete(def);
  return def;
}

// What stands in for a lost definition: that of the settings, or a bare one, so that any name can be made.
ThingDef* ThingMgr::lostDef(g_emThingType type, const Str& name) {
  if (ThingDef* def = GetDef(type, name, false)) return def;
  Ref<ThingDef> def = new ThingDef;
  def->Name = name;
  def->Type = type;
  // The part has to exist before completing, so that it gets its defaults too. Registering at the
  // end keeps the new definition alive beyond this call.
  addLackingPart(def);
  complete(def);
  return s_mapThingDefs[int(type)][name] = def;
}

// Nothing in a list has a parent: what a button doesn't say is the same for all.
static void completeButtons(ThingDef* def) {
  for (auto& button : def->StoryBnts) {
    inherit(button, defaultObject(MenuData::classInfo()));
    // Comes after inheriting, so that default texts pass through TFMgr as well.
    for (Str* text : {&button->Name, &button->Desc}) *text = TFMgr::Get(*text);
  }
}

// Fills what the definition leaves open from its parent, which GetDef completes first, so values
// of distant ancestors come down step by step. If the parent can't be used, the defaults of the
// class take its place.
void ThingMgr::complete(ThingDef* def) {
  def->_Init = true;                                       // first, so that a ring of ancestors ends
  const Raised ofDefinition(LostNames::listening, false);  // what it names stands in no save
  const Asking asking(def);
  const bool isTooDeep = completing.size() > size_t(MostAncestors);
  const Object* parent = def->Parent.empty() || isTooDeep ? nullptr : GetDef(def->Type, def->Parent);
  // A parent still on the stack is waiting for this very definition. If A and B name each other,
  // completing A starts B, which finds A on the stack and takes the defaults. Back in A, B is
  // finished and off the stack, so A inherits from it normally.
  const bool isRing = std::ranges::find(completing, parent) != completing.end();
  if (isTooDeep || isRing)
    ModFaults::tellOf(def->FromMod, def->Name.str() + (isRing ? " is its own ancestor" : " has too many ancestors"),
                      "ThingDef", def->Name);
  if (def->Parent.empty() || isTooDeep || isRing) parent = defaultObject(ThingDef::classInfo());
  if (parent) inherit(def, parent);
  if (def->Collider) def->Collider->Init();  // the footprint may be its parent's
  completeButtons(def);
  if (def->Item && def->Item->Lable == g_emItemLable::None) def->Item->Lable = g_emItemLable::Other;
  // Has to follow inheriting: this is how a definition gets rid of an element that its parent has.
  if (def->NoElementKind >= 1) def->ElementKind = g_emElementKind::None;
}

List<Str> ThingMgr::GetItemFrom(g_emItemLable lable) { return ProduceFrom.get(lable); }

// Gives a new list that the caller may change, but the definitions in it are shared. It relies on
// InitItemLableMap having run. An empty StuffFilter lets all materials of the fitting labels
// through.
List<Ref<ThingDef>> ThingMgr::GetBuildingAllStuff(const Str& defname) {
  auto all = List<Ref<ThingDef>>::make();
  ThingDef* def = GetDef(g_emThingType::Building, defname);
  ThingBeMadeData* made = def && def->Building ? def->Building->BeMade.get() : nullptr;
  if (!made) return all;
  for (auto lable : made->lables())
    for (auto& name : mapLable2StuffItemName.get(lable))
      if (!made->StuffFilter || made->StuffFilter.Contains(name)) all.Add(GetDef(g_emThingType::Item, name));
  return all;
}

// One fixed cost is enough: with noscale at 0, 0 and 1 the answer is yes. Without any costs it is
// no, even if NoScale is set for the building.
bool ThingMgr::hasnoscale(ThingDef* t) {
  ThingBeMadeData* made = t && t->Building ? t->Building->BeMade.get() : nullptr;
  if (!made || made->CostItems.empty()) return false;
  return made->NoScale > 0 ||
         std::any_of(made->CostItems.begin(), made->CostItems.end(), [](auto& cost) { return cost->noscale >= 1; });
}

}  // namespace Tolvaran
