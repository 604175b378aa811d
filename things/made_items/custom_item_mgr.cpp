/*
 * Keeps the player's items and effects in step in three places: the dictionaries here, the
 * managers from which the game takes its definitions, and XML files in a folder for each kind. An
 * edited item passes through store, which copies it, adds its formula and parent, writes it, and
 * then swaps it for the earlier version. Removal also deletes the file before it touches memory.
 * takeThings refills the items from ThingMgr once definitions have been read, and the MadeForm
 * objects near the end cut definitions down to what counts of a player's file. CreatEnd comes
 * after changes and describes the folder by the stored items.
 */
#include "things/made_items/custom_item_mgr.h"
#include "defs/defs_loader.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/made_folders.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/weapon_kind.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "mods/made_by_player.h"
#include "mods/mod_files.h"
#include "mods/mods_mgr.h"
#include "mods/own_folder.h"
#include "npc/evolution/evolution_defs.h"
#include "practice/esoterica_def.h"
#include "practice/esoterica_mgr.h"
#include "practice/formula_defs.h"
#include "practice/practice_mgr.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/made_items/copies.h"
#include "things/made_items/xml_helper.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

// Throws for a name that can't be a file name, so it has to be called inside a try, as writeInto
// and DeleXml do.
std::string fileNamed(const Str& name) {
  if (Str reason = OwnFolder::whyNoFileName(name); !reason.empty()) throw std::runtime_error(reason.str());
  return name.str() + ".xml";
}

// `write` is handed the file, whose folder exists, and answers like XmlHelper.
template <class Write>
Str writeInto(const std::string& settings, CustomItemMgr::File kind, const Str& name, Write write) {
  try {
    // The parts are joined without separators, so each entry of KindsOfItems has to bring its own
    // slashes. File is the index, and its order must therefore match that table.
    std::string folder = settings + MadeFolders::KindsOfItems[kind], file = folder + fileNamed(name);
    makeFolders(folder);
    const MadeByPlayer::WrittenAnew kept(file);
    return write(file);
  } catch (const std::exception& e) {
    // An unusable name or a folder that can't be made ends up here as a text for the player.
    // XmlHelper catches its own errors and returns them through the line above.
    KLog::Err("{0}", e.what());
    return formatText("{0}\n{1}", TFMgr::Get("创建文件失败"), e.what());
  }
}

// A given path is used as it stands, with the folders of the kinds directly below it.
Str settingsIn(const Str& savepath) {
  return savepath.empty() ? CustomItemMgr::get_itempath() + "/Settings" : savepath;
}

// Needs a TDef. The weapon kind counts only for weapons with Equip data; the rest ask with None.
// XmlHelper makes the same choice for the file, so change both together, or the parent in memory
// will differ from the written one.
Str parentOf(const CustomItemData& item) {
  if (!item.TDef->Item) return nullptr;
  auto weapon = item.Type == CustItemType::Weapon && item.TDef->Item->Equip ? item.TDef->Item->Equip->WeaponKind
                                                                            : g_emWeaponKind::None;
  return GameDefine::GetCustItemParent(item.Type, item.TDef->Item->Lable, weapon);
}

// An editor calls each file like the one that it holds, and that one counts. Others come from friends.
template <class Defs, class Def>
Ref<Def> inFiles(CustomItemMgr::File kind, const Str& name, List<Ref<Def>> Defs::*list) {
  const std::string folder = CustomItemMgr::get_itempath().str() + "/Settings" + MadeFolders::KindsOfItems[kind];
  auto files = filesBelow(folder, {".xml"});
  MadeByPlayer::dropOthers(files);
  // Brings the file that is called like the definition to the front and leaves the others in their
  // order. For "Sword", Sword.xml is read first, and a friend's file with a "Sword" in it counts
  // only if that one has none.
  std::ranges::stable_partition(files, [&](const std::filesystem::path file) { return file.stem() == name.str(); });
  Ref<Def> found;
  const auto look = [&](Defs* file, auto&) {
    // Goes through the whole file, so the last of several definitions with this name wins. The
    // loop over the files below stops at the first one that had a match.
    for (auto& def : file->*list)
      if (def->Name == name) found = def;
  };
  Allowance::use(folder, [&] {
    for (size_t i = 0; i < files.size() && !found; ++i) ModFiles::LoadXmlFile<Defs>(files[i], look);
  });
  return found;
}

}  // namespace

CustomItemMgr* CustomItemMgr::get_Instance() {
  if (!instance) instance = new CustomItemMgr;
  return instance;
}

Str CustomItemMgr::get_itempath() { return MadeFolders::OfItems.path(); }

// --- Items ---

void CustomItemMgr::takeThings() {
  // Makes the next InitUiDef read the captions again.
  isload = false;  // a mod has captions, too
  auto before = std::exchange(s_customItemDatas, decltype(s_customItemDatas)::make());
  for (auto& [name, def] : ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item))) {
    // Takes what is marked with OtherWorld 1 and not switched off by a DownMod of 1 or more. Item
    // data must be there, as parentOf and the editors' types build on it.
    if (def->OtherWorld != 1 || def->DownMod >= 1 || !def->Item) continue;
    auto item = make<CustomItemData>();
    item->Name = name;
    item->TDef = def;
    item->Type = CustomItemData::typeOf(*def);
    s_customItemDatas[name] = item->GetCopy();
  }
  // Things can be read again without the secret manuals.
  for (auto& [name, item] : before)
    if (item->EDef && !CheakExist(name)) s_customItemDatas[name] = item;
}

// Null for an unknown name. Changes to the copy reach the game only through store or AddItemData.
Ref<CustomItemData> CustomItemMgr::GetCustData(const Str& name) const {
  const CustomItemData* item = stored(name);
  return item ? item->GetCopy() : nullptr;
}

Ref<CustomItemData> CustomItemMgr::asWritten(const CustomItemData& item) {
  CustomItemData written;
  written.Name = item.Name;
  written.Type = item.Type;
  // EDef alone decides which folder is searched, and the Type is taken over from the item that was
  // passed in, not worked out from the file.
  if (item.EDef)
    written.EDef = inFiles(Manual, item.Name, &EsotericaDefs::datas);
  else
    written.TDef = inFiles(Thing, item.Name, &ThingDefs::Defs);
  if (!written.EDef && !written.TDef) return nullptr;
  auto copy = written.GetCopy();
  // The thing's file holds just the name of its formula; this adds the formula itself, which the
  // editor needs.
  fillFormula(*copy);
  return copy;
}

// Puts the item into memory only; store writes the file beforehand. The store gets a copy of its
// own, while TDef or EDef go to the game's managers, so don't go on editing them through data.
void CustomItemMgr::AddItemData(CustomItemData* data) {
  s_customItemDatas[data->Name] = data->GetCopy();
  if (data->Type == CustItemType::Esoterica) {
    EsotericaMgr::Instance->AddEsoterica(data->EDef);
  } else if (data->TDef) {
    ThingMgr::m_mapThingDefs[int(data->TDef->Type)][data->TDef->Name] = data->TDef;
    auto& names = ThingMgr::s_AllItemNames;
    // AllItemNames is a list, and an item that is added again must not appear in it twice.
    if (!names.Contains(data->TDef->Name)) names.Add(data->TDef->Name);
  }
  if (data->FDef) PracticeMgr::sDanFormulaDefs[data->FDef->Name] = GetDanFormulaCopy(data->FDef);
}

// Null if it has none, or names that of another item.
static Str ownFormulaOf(const CustomItemData& item) {
  if (!item.TDef || !item.TDef->ProduceMode) return {};
  const DanFormulaDef* formula = PracticeMgr::sDanFormulaDefs.get(item.TDef->ProduceMode->DanFormula);
  // If item A names a formula whose ItemName is B, the result is null, and removing A leaves B's
  // formula alone.
  return formula && formula->ItemName == item.Name ? formula->Name : Str();
}

// The caller must hold a Ref to the item: the first line takes it out of the store, which may have
// been its last owner, and the rest still reads it.
void CustomItemMgr::unregister(const CustomItemData& item) {
  s_customItemDatas.Remove(item.Name);
  if (item.TDef) {
    ThingMgr::s_AllItemNames.Remove(item.Name);
    ThingMgr::m_mapThingDefs.get(int(g_emThingType::Item)).Remove(item.Name);
    PracticeMgr::sDanFormulaDefs.Remove(ownFormulaOf(item));
  }
  if (item.EDef) EsotericaMgr::Instance->DeleEsoterica(item.Name);
}

Str CustomItemMgr::RemoveItemData(const Str& name) {
  Ref<CustomItemData> item = stored(name);
  if (!item) return nullptr;
  // The file goes first. If it can't be deleted, the item stays registered, and the player can try
  // again.
  if (Str error = DeleXml(item->EDef ? Manual : Thing, name); !error.isNull()) return error;
  // Has to be asked before unregister, which takes the formula out of the dictionary that
  // ownFormulaOf searches. Afterwards the answer would be null, and the formula's file would stay
  // behind.
  const Str formula = ownFormulaOf(*item);
  unregister(*item);
  return formula.empty() ? Str() : DeleXml(Formula, formula);
}

// A name that isn't stored is looked for among the things, not the manuals.
int64_t CustomItemMgr::writtenAt(const Str& name) const {
  CustomItemData* item = stored(name);
  Str file =
      get_itempath() + "/Settings" + MadeFolders::KindsOfItems[item && item->EDef ? Manual : Thing] + name + ".xml";
  return MadeByPlayer::madeAt(file.str());
}

void CustomItemMgr::fillFormula(CustomItemData& item) {
  // A formula that the editor has already set is left as it is. Manuals and items that name no
  // formula have nothing to fill in.
  if (item.FDef || !item.TDef || !item.TDef->ProduceMode || item.TDef->ProduceMode->DanFormula.empty()) return;
  // Works on a copy, since the lines below change it and the loaded formula must stay as it was.
  item.FDef = GetDanFormulaCopy(PracticeMgr::Instance->GetDanFormulaDef(item.TDef->ProduceMode->DanFormula));
  if (!item.FDef) return;
  item.FDef->Name = item.TDef->ProduceMode->DanFormula;
  item.FDef->Normal = item.TDef->ProduceMode->InitialUnlock > 0;  // older files don't say it
  // If item A names a formula made for B, the copy becomes A's own: nameFormula gives it the
  // prefix plus "A" as its name and enters that in A's ProduceMode. B's formula isn't touched.
  if (item.FDef->ItemName != item.Name) nameFormula(item);        // a file from elsewhere names another item's
}

// Needs both TDef and FDef. The formula's name and the one in ProduceMode are set together,
// because the item finds its formula by that name alone.
void CustomItemMgr::nameFormula(CustomItemData& item) {
  auto& ways = item.TDef->ProduceMode;
  if (!ways) ways = new ProduceModeData;
  item.FDef->ItemName = item.Name;
  item.FDef->Name = ways->DanFormula = formulaOf(item.Name);
}

Str CustomItemMgr::store(const CustomItemData& edited) {
  auto item = edited.GetCopy();
  fillFormula(*item);
  if (item->TDef) item->TDef->Parent = parentOf(*item);
  // Nothing in memory has changed up to here, so after a failed write the game goes on with the
  // earlier version.
  if (Str error = Save2Xml(item); !error.isNull()) return error;
  // Clears out what the new version might not replace, such as a formula that the item no longer
  // has. The Ref keeps the earlier item alive while unregister drops it.
  if (Ref<CustomItemData> earlier = stored(item->Name)) unregister(*earlier);
  AddItemData(item);
  return nullptr;
}

// --- Effects ---

static Ref<ModifierDef> wholeCopy(OrNull<ModifierDef> def) {
  auto copy = CustomItemMgr::GetModifierCopy(def);
  // Must come before def is read below: the copy is null exactly when def is.
  if (!copy) return nullptr;
  copy->Display = def->Display;
  copy->FromModifier = def->FromModifier;
  return copy;
}

Ref<ModifierDef> CustomItemMgr::GetCustModifier(const Str& name) const { return wholeCopy(storedEffect(name)); }
Ref<ModifierDef> CustomItemMgr::effectAsWritten(const Str& name) {
  return name.empty() ? nullptr : wholeCopy(inFiles(Effect, name, &ModifierDefs::Defs));
}

// Enters the effect by name, by type and name, and in ModifierMgr; RemoveCustModifier clears the
// same three. It finds the type's dictionary by the effect's CustItemType, which mustn't change
// while the effect is stored.
void CustomItemMgr::AddCustModifier(OrNull<ModifierDef> def) {
  if (!def) return;
  s_customItemModifiers[def->Name] = def;
  s_customItemModifier2Type[def->CustItemType][def->Name] = def;
  ModifierMgr::Instance->AddModifier(def);
}

Str CustomItemMgr::RemoveCustModifier(const Str& name) {
  // A Ref, because the type is still read after the first dictionary has let go of the effect.
  Ref<ModifierDef> def = storedEffect(name);
  if (!def) return nullptr;
  if (Str error = DeleXml(Effect, name); !error.isNull()) return error;
  s_customItemModifiers.Remove(name);
  s_customItemModifier2Type[def->CustItemType].Remove(name);
  ModifierMgr::Instance->RemoveModifier(name);
  return nullptr;
}

// --- Files ---

Str CustomItemMgr::Save2Xml(CustomItemData* data, const Str& savepath) {
  std::string settings = settingsIn(savepath).str();
  if (data->Type == CustItemType::Esoterica)
    return writeInto(settings, Manual, data->Name,
                     [&](const std::string& file) { return XmlHelper::CreateXmlFile(file, data->EDef.get()); });
  // The formula goes first: the item names it.
  if (data->FDef) {
    Str error = writeInto(settings, Formula, data->FDef->Name,
                          [&](const std::string& file) { return XmlHelper::CreateXmlFile(file, data->FDef.get()); });
    // If the formula can't be written, the item isn't either, so no file names a formula that was
    // never saved.
    if (!error.isNull()) return error;
  }
  return writeInto(settings, Thing, data->Name,
                   [&](const std::string& file) { return XmlHelper::CreateXmlFile(file, data->TDef, data->Type); });
}

Str CustomItemMgr::Save2Xml(OrNull<ModifierDef> def, const Str& savepath) {
  if (!def) return nullptr;
  return writeInto(settingsIn(savepath).str(), Effect, def->Name,
                   [&](const std::string& file) { return XmlHelper::CreateXmlFile(file, def); });
}

Str CustomItemMgr::DeleXml(int type, const Str& name, const Str& savepath) {
  // Keeps the index within KindsOfItems. Another type counts as nothing to delete, not as an
  // error.
  if (type < Thing || type > Formula) return nullptr;
  try {
    const std::string error = MadeByPlayer::remove((savepath.empty() ? get_itempath() : savepath).str() + "/Settings" +
                                                   MadeFolders::KindsOfItems[type] + fileNamed(name));
    // Callers test for null, not for empty, so success has to become a null Str.
    return error.empty() ? Str() : Str(error);
  } catch (const std::exception& e) { return e.what(); }
}

Str CustomItemMgr::tagOf(CustItemType type) {
  switch (type) {
    case CustItemType::Dan: return "ElixirToOtherWorld";
    case CustItemType::Esoterica: return "EsotericaToOtherWorld";
    case CustItemType::Cost: return nullptr;
    default: return "EquipmentToOtherWorld";
  }
}

// Each tag is entered once. Two elixirs and a sword give the two fixed tags, then
// ElixirToOtherWorld and EquipmentToOtherWorld. Items of type Cost add none.
Str CustomItemMgr::CreatEnd() {
  List<Str> tags{ModData::OtherWorld, "ItemToOtherWorld"};
  for (auto& [name, item] : s_customItemDatas)
    if (Str tag = tagOf(item->Type); !tag.isNull() && !tags.Contains(tag)) tags.Add(tag);
  Str folder = get_itempath();
  try {
    OwnFolder::describe(MadeFolders::OfItems.id, folder, tags, TFMgr::Get("自制物品"), "");
    OwnFolder::enter(folder, false);
    return nullptr;
  } catch (const std::exception& e) { return e.what(); }
}

// --- Copies ---

Ref<ModifierDef> CustomItemMgr::GetModifierCopy(OrNull<ModifierDef> def) {
  using D = ModifierDef;
  using Skill = ModifierSkillData;
  using Property = ModifierPropertyData;
  // A field that isn't listed here is lost whenever an effect is copied. A new one that the editor
  // can set must be added here and in XmlHelper.
  auto copy = copyOf(def, &D::Name, &D::DisplayName, &D::Desc, &D::MaxStack, &D::Duration, &D::BaseFive,
                     &D::CustItemType, &D::OtherWorld, &D::DownMod, &D::Sync);
  if (!copy) return nullptr;
  copy->Skills = copiesOf(def->Skills, &Skill::Name, &Skill::Level, &Skill::LevelOver, &Skill::Type);
  copy->Properties = copiesOf(def->Properties, &Property::Name, &Property::Type, &Property::AddV, &Property::AddP,
                              &Property::BAddV, &Property::BAddP);
  return copy;
}

Ref<DanFormulaDef> CustomItemMgr::GetDanFormulaCopy(OrNull<DanFormulaDef> def) {
  using D = DanFormulaDef;
  return copyOf(def, &D::Name, &D::Normal, &D::ItemName, &D::Level, &D::SuccessRate, &D::Count);
}

// --- What counts of the player's files ---

static Ref<CustomItemData> madeOf(CustItemType type, ThingDef* thing, EsotericaDef* art) {
  CustomItemData item;
  item.Type = type;
  item.TDef = thing;
  item.EDef = art;
  return item.GetCopy();
}

static const MadeForm<ThingDef> ofThings([](ThingDef& def) -> Ref<ThingDef> {
  // Null turns the definition down: only things of type Item can be made by the player.
  if (def.Type != g_emThingType::Item) return nullptr;
  if (!def.Item) def.Item = new ItemData;
  auto made = madeOf(CustomItemData::typeOf(def), &def, nullptr);
  // Whatever parent the file names, the one that fits the item's type and lable takes its place.
  made->TDef->Parent = parentOf(*made);
  made->TDef->Item->NotRandom = 1;
  // Carried over on purpose, since takeThings goes by it when it leaves out items that are
  // switched off.
  made->TDef->DownMod = def.DownMod;
  return made->TDef;
});

static const MadeForm<EsotericaDef> ofManuals([](EsotericaDef& def) {
  auto made = madeOf(CustItemType::Esoterica, nullptr, &def)->EDef;
  made->Parent = {};
  made->DownMod = def.DownMod;
  return made;
});

static const MadeForm<ModifierDef> ofEffects([](ModifierDef& def) { return wholeCopy(&def); });

static const MadeForm<DanFormulaDef> ofFormulas([](DanFormulaDef& def) {
  return CustomItemMgr::GetDanFormulaCopy(&def);
});

// Their editor writes them whole, and none comes to an animal by chance.
static const MadeForm<HEFragmentDef> ofThoughts([](HEFragmentDef& def) {
  def.NotRandom = 1;
  return Ref(&def);
});

// --- Texts of the editors ---

void CustomItemMgr::InitUiDef() {
  // The flag is set before loading, so further calls return at once until takeThings clears it.
  if (std::exchange(isload, true)) return;
  s_diccustomuidef = decltype(s_diccustomuidef)::make();
  ModsMgr::Instance->LoadTableLanguageOveride("Settings/Ui/CustomItemUI", [](std::shared_ptr<const KTabObject> table,
                                                                             const Str& flag, const std::string& file) {
    for (int row = DefsLoader::FirstRow; row <= table->Row(); ++row) {
      // One try for each row: a bad row is logged with its number, and the rest of the table still
      // loads.
      try {
        auto def = make<CustomItemUiDef>();
        def->Name = table->GetValue<Str>(row, "Name", {});
        def->DisplayName = table->GetValue<Str>(row, "DisplayName", {});
        def->Tips = table->GetValue<Str>(row, "Tips", {});
        def->FromMod = flag;
        // A later row with the same name replaces the earlier one, so a table that is read later
        // can change a caption.
        if (!def->Name.empty()) s_diccustomuidef[def->Name] = def;
      } catch (const std::exception& e) { KLog::Err("{0}\nROW:{1}\n{2}", file, row, e.what()); }
    }
  });
}

}  // namespace Tolvaran

#include "things/made_items/custom_item_mgr.inc"
