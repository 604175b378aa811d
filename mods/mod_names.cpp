#include "mods/mod_names.h"

#include <filesystem>
#include <map>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <unordered_set>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/tab_table.h"
#include "core/files/there.h"
#include "core/object/class.h"
#include "core/script/allowance.h"
#include "core/text/first_hints.h"
#include "core/text/nearest.h"
#include "core/text/string_util.h"
#include "core/text/text_encoding.h"
#include "core/text/unicode.h"
#include "core/xml/xml_document.h"
#include "defs/enums/npc_skill_type.h"
#include "engine/assets/assets.h"
#include "mods/event_texts.h"
#include "mods/made_by_player.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/script_texts.h"
#include "mods/translations.h"

namespace Tolvaran {

namespace {

struct NamingField {
  std::string_view path;    // the last elements on the way to it; behind "@" an attribute
  std::string_view folder;  // where in Settings/ the name is defined; one of several, parted by commas
};

// tools/check/content.py holds the game's own definitions to this list, and tools/reference/write.py explains it.
constexpr NamingField NamingFields[] = {
    {"ThingDef", "ThingDef,Esoterica"},
    {"CostItems/Item@name", "ThingDef"},
    {"ItemCost/Item@name", "ThingDef"},
    {"ItemCost/li@name", "ThingDef"},
    {"BeginItem/li@Name", "ThingDef"},
    {"PlantAble/li", "ThingDef"},
    {"PlantName", "ThingDef"},
    {"ItemName", "ThingDef"},
    {"NormalAttack", "ThingDef"},
    {"NeedBuilding", "ThingDef"},
    {"HorseItem", "ThingDef"},
    {"TunaItem", "ThingDef"},
    {"PregnantItem", "ThingDef"},
    {"DevourDatas/li@Name", "ThingDef"},
    {"LikeItems/li", "ThingDef,Esoterica"},
    {"HateItems/li", "ThingDef,Esoterica"},
    {"Moods/li", "Npc/Moods"},
    {"TargetMood", "Npc/Moods"},
    {"Elixir/Modifier", "Modifiers"},
    {"Food/Modifier", "Modifiers"},
    {"Equip/Modifier", "Modifiers"},
    {"Equip/ToolModifier", "Modifiers"},
    {"WorkModifier", "Modifiers"},
    {"Neck/AddModifier", "Modifiers"},
    {"FailModifier", "Modifiers"},
    {"Esoterica/Modifier", "Modifiers"},
    {"RaceDef/Modifier", "Modifiers"},
    {"AnimalModifier/li", "Modifiers"},
    {"EndModifier", "Modifiers"},
    {"Weather/Modifier", "Modifiers"},
    {"Modifier/Properties/li@Name", "Property"},
    {"ModifierDef/Properties/li@Name", "Property"},
    {"Spell/Effects/li@Name", "Property"},
    {"EquptData/li/name", "Property"},
    {"BaseP/li@Value", "Property"},
    {"Damages/li@Name", "Npc/Damages"},
    {"AtkDamage/li@Name", "Npc/Damages"},
    {"Packs/li@Name", "Npc/Damages"},
    {"Damage/Next", "Npc/Damages"},
    {"Experience/Mutex/li", "Npc/Experience"},
    {"Feature/Mutex/li", "Npc/Features"},
    {"Feature/Close/li", "Npc/Features"},
    {"Feature/Opposition/li", "Npc/Features"},
    {"AnimalName", "Npc/Race"},
    {"JYRace", "Npc/Race"},
    {"YGRace", "Npc/Race"},
    {"JY@Race", "Npc/Race"},
    {"RebornRace", "Npc/Race"},
    {"RaceDef/Body", "Npc/Body"},
    {"ProduceBuildings/li/Building", "ThingDef"},
    {"li@Frag", "HumanoidEvolution/ThinkFragment"},
    {"li@MapStory", "MapStories"},
    {"StoryBnts/li@Story", "MapStories"},
    {"BindWeather", "Weather"},
    {"NeedWeather", "Weather"},
    {"FightMap/Weather", "Weather"},
    {"FightMap/Biome", "Biomes"},
    {"Magics/li", "Practice/Magic"},
    {"Gong/Magic/li", "Practice/Magic"},
    {"BornMagic/li", "Practice/Magic"},
    {"BornSkill/li", "Fight/FightSkillTemplate"},
    {"AttackSkill", "Fight/FightSkillTemplate"},
    {"Places/li", "World/Places"},
    {"Children/li", "World/Places"},
    {"FloorDefName", "TerrainDef"},
    {"Esoterocas/li", "Esoterica"},
    {"PreNeed/li", "Esoterica"},
    {"SysEso", "Esoterica"},
    {"Dans/li", "Practice/DanFormula"},
    {"Fabaos/li", "Practice/FabaoFormula"},
    {"Spells/li", "Practice/Spell"},
    {"Magic/CMD", "CommandDef"},
    {"Node@Gong", "Practice/Gong"},
    {"Node/Esoterica", "Esoterica"},
    {"PreUnit/li", "Practice/Tree"},
    {"MutexUnit/li", "Practice/Tree"},
    {"Gongs/li", "Practice/Gong"},
};

// What such a field names hangs on the class or kind of what it belongs to.
struct NamingByKind {
  std::string_view kind, path, folder;
};
constexpr NamingByKind NamingByKinds[] = {
    {"PrayForWeather", "Magic/sParam1", "Weather"},
    {"CondenseLing", "Magic/sParam1", "ThingDef"},
    {"SowHerb", "Magic/sParam1", "ThingDef"},
    {"Bewilder", "Magic/sParam1", "Modifiers"},
    {"GodBlessing", "Magic/sParam1", "Modifiers"},
    {"Magic_GodPXinZhai", "Magic/sParam1", "Modifiers"},
    {"Gift", "li/sParam1", "ThingDef"},
    {"ModifierChange", "Effects/li/sParam1", "Modifiers"},
    {"BeginWeather", "Effects/li/sParam1", "Weather"},
    {"HealthRecoverDuration", "Effects/li/sParam2", "ThingDef"},
    {"RandomCreatureInjured", "Effects/li/sParam2", "Npc/Damages"},
    {"Modifier", "Effects/li@sParam1", "Modifiers"},
    {"AddMagic", "Effects/li@sParam1", "Practice/Magic"},
    {"HitCountAddDamage", "Ability@sParam2", "Npc/Damages"},
    {"HitCountCostSkill", "Ability@sParam1", "Fight/FightSkillTemplate"},
    {"RaceEquipDamageUp", "Ability@sParam1", "Npc/Race"},
    {"Sync_AddEquptData", "Ability@sParam1", "Property"},
    {"Sync_AddEquptDataModifier", "Ability@sParam1", "Modifiers"},
};

// What nothing can have less of. Such a number is told, and stays as it stands.
struct LeastValue {
  std::string_view path;
  double least;
};
constexpr LeastValue LeastValues[] = {
    {"ThingDef/MaxStack", 1},     {"ThingDef/MaxHitPoints", 1},  {"BeMade/WorkToMake", 0},
    {"BeMade/CostStuffCount", 0}, {"CostItems/Item@count", 1},   {"Produce/Count", 1},
    {"Food/Nutrition", 0},        {"Rot/DaysToRotStart", 0},     {"Plant/GrowDays", 0},
    {"Plant/HarvestDays", 0},     {"HarvestItems/li/Count", 1},  {"Building/MaxWorker", 0},
    {"Prices/BuyPrice@Value", 0}, {"Prices/SalePrice@Value", 0},
};

// Where plants and buildings have names, too, and are no use
constexpr std::string_view ItemFields[] = {"HarvestItems/li/ThingDef", "HighHarvestItems/li/ThingDef",
                                           "DropItems/li/ThingDef",    "HighDropItems/li/ThingDef",
                                           "CostItems/Item@name",      "Produce/ThingDef"};

// From this value on a number was probably meant in another unit. Somebody may want it so: it is no fault.
struct DoubtfulValue {
  std::string_view path;
  double from;
  const char* remark;
};
constexpr DoubtfulValue DoubtfulValues[] = {
    {"Modifier/Properties/li@AddP", 10, "{0}=\"{1}\" adds {2:N0}%; 10% is 0.1"},
    {"Spell/Effects/li@AddP", 10, "{0}=\"{1}\" adds {2:N0}%; 10% is 0.1"},
    {"EquptData/li/addp", 10, "{0} {1} adds {2:N0}%; 10% is 0.1"},
    {"Mood/Duration", 100, "{0} {1} is in days; only effects count seconds"},
};

// Operations of scripts whose first value is such a name
constexpr NamingField NamingCalls[] = {
    {":DropAwardItem", "ThingDef"},
    {":DropItems", "ThingDef"},
    {":GetItemCount", "ThingDef"},
    {":GetBuildingCount", "ThingDef"},
    {":AddModifier", "Modifiers"},
    {":RemoveModifier", "Modifiers"},
    {":AddMood", "Npc/Moods"},
    {":AddDamage", "Npc/Damages"},
    {":AddNpc", "Npc/Race"},
    {":UnLockGong", "Practice/Gong"},
    {":IsGongUnLocked", "Practice/Gong"},
    {":UnLockPlace", "World/Places"},
    {":TriggerStorySelection", "MapStories"},
    {":TriggerStory", "MapStories"},
    {"Home:Tell", "MapStories"},
    {"Home'):Tell", "MapStories"},
    {"Home\"):Tell", "MapStories"},
    {":DropEsoteric", "Esoterica"},
    {":LearnEsoteric", "Esoterica"},
    {"Home:Has", "ThingDef"},
    {"Home'):Has", "ThingDef"},
    {"Home\"):Has", "ThingDef"},
    {":CheckFeature", "Npc/Features"},
    {":CheckMood", "Npc/Moods"},
    {":BeginWeather", "Weather"},
};

// Words that mods may have of their own. One that is only a letter apart from a word of the game is a slip.
struct WordField {
  std::string_view path, folder;
  const char* known;          // where the game's own stand there
  bool mayBeShortOwn = true;  // "Wood", a mod's own word, is no slip for "Food"; "Foood" is
};
constexpr WordField WordFields[] = {
    {"Tags/Tag@Name", "ThingDef", "//Tags/Tag/@Name"},
    {"Prices/Prices@PriceTag", "Trade/TradePrice", "//Tag/text()|//Tag2/text()"},
};

// Those whose first value is a skill
constexpr std::string_view SkillCalls[] = {":GetSkillLevel", ":GetSillLove"};

// Elements that name a class which a script describes
constexpr std::string_view ScriptClasses[] = {"ThingDef/ClassName", "FightMap/Class", "Modifier/LuaClassName"};

// Scripts of which the game wants the value
constexpr std::string_view ScriptValues[] = {
    "Item/UseLua",       "Selections/li/DisplayCondition", "Selections/li/Condition", "Favour/Trigger",
    "Magic/LuaCostLing", "Magic/LuaCostMaxLing",           "Magic/LuaCostAge",        "Magic/LuaCostFaith"};

// Where Charisma and its like are no use, and what changes them instead
struct IdleAbility {
  std::string_view path, instead;
};
constexpr IdleAbility IdleAbilities[] = {
    {"EquptData/li/name", "the <BaseFive> of an effect that <Equip> names as its <Modifier>"},
    {"Modifier/Properties/li@Name", "the <BaseFive> of the effect"},
    {"ModifierDef/Properties/li@Name", "the <BaseFive> of the effect"},
    {"Spell/Effects/li@Name", "the <BaseFive> of the talisman"},
};

struct NamingColumn {
  std::string_view place, column, folder;
  bool needed = true;
};
constexpr NamingColumn NamingColumns[] = {
    {"/Settings/PlantGroups/", "Name", "ThingDef"},
    {"/Settings/PlantGroups/", "Area", "AreaTypeDef"},
    {"/Settings/PlantGroups/", "Group", ""},  // countries name it
    {"/Settings/ThingDef/RSThingType/", "ItemName", "ThingDef"},
    {"/Settings/Secrets/", "Story", "MapStories", /*needed=*/false},
};

bool isPictureOrSound(std::string_view path) {
  return std::ranges::any_of(std::array{".png", ".jpg", ".jpeg", ".ogg"},
                             [&](auto extension) { return path.ends_with(extension); });
}

constexpr const char* OtherLetters = "this isn't saved as UTF-8";

bool isBroken(pugi::xml_node node) {
  return !isUtf8(node.value()) ||
         std::ranges::any_of(node.attributes(), [](auto attribute) { return !isUtf8(attribute.value()); });
}

class NamesOfMods {
 public:
  void check(const std::string& file) {
    if (file.find("/Settings/") == file.npos) return;  // a language's other files have no names
    pugi::xml_document document;
    const std::string text = ModFiles::read(file, false).value_or("");
    if (!parseXml(document, text)) return;
    file_ = file;
    lineEnds_.clear();
    for (size_t at = text.find('\n'); at != text.npos; at = text.find('\n', at + 1)) lineEnds_.push_back(ptrdiff_t(at));
    told_ = 0;
    if (!isUtf8(text))
      if (const pugi::xml_node broken = document.find_node(&isBroken)) tell(broken, OtherLetters);
    // A parent is of the same kind, and so is what a text translates; each kind has one folder below the first.
    const std::string_view below = std::string_view(file).substr(file.rfind("/Settings/") + 10);
    const std::string kind(below.substr(0, below.find('/')));
    if (std::string_view(document.document_element().name()) == "Texts") {
      constexpr std::array KeyedOtherwise{"Comment", "Cosmetics", "Ui"};
      if (std::ranges::find(KeyedOtherwise, kind) != KeyedOtherwise.end()) return;
      for (pugi::xml_node text : document.document_element().first_child()) {
        demand(text, text.attribute("Name").value(), kind);
        if (kind == "ThingDef" && !text.attribute("sParam"))
          tell(text, "the text of a thing also names its Type: sParam=\"Item\", \"Building\" or \"Plant\"");
        // Whoever reads the texts of the present language knows all that they can say.
        if (file.find("/" + ModFiles::languagePath("")) != file.npos) continue;
        for (pugi::xml_node element : text) {
          const std::string_view path = element.name();
          compareWord(element, path.substr(0, path.find('.')), {kind, kind, "//*", false});
        }
      }
      return;
    }
    const std::string_view root = document.document_element().name();
    if (const std::string right = rightFolder(std::filesystem::path(below).parent_path(), root); !right.empty())
      return ModFiles::reportBadFile(file,
                                     formatText("{0}: the game looks for <{1}> in Settings/{2}", file, root, right));
    for (pugi::xml_node definition : document.document_element().first_child()) {
      checkNameAndType(definition, below);
      demand(definition, definition.attribute("Parent").value(), kind);
      if (std::string_view(definition.attribute("CMDType").value()) == "Build")  // of the build menu
        demand(definition, definition.attribute("Name").value(), "ThingDef");
      checkElement(definition);
    }
  }

  void checkScript(const std::string& file) {
    if (!file.ends_with(".lua")) return tellOfEnd(file);
    int number = 0;
    std::string text = withoutComments(GFileUtil::ReadTXT(file, true).value_or(""));
    checkLetters(file, text);
    text = ModFiles::asUtf8(text);
    for (std::string_view line : splitText(text, "\n")) {
      ++number;
      for (auto& lack : lacksOfScript(line))
        ModFiles::reportBadFile(file, formatText("{0}:{1}: {2}", file, number, lack));
    }
  }

  void checkNote(const std::string& file) {
    if (lowerCase(file).ends_with(".lua.txt")) tellOfEnd(file);
  }

  // "Key", a tab, "Value"; below it the texts. Other files there are notes of whoever translates.
  void checkDictionary(const std::string& file) {
    if (file.find("/Settings/") != file.npos) return checkTable(file);
    if (file.find("Dictionary", file.rfind("/Language/")) != file.npos)
      tellOfBlanks(file, ModFiles::read(file, false).value_or(""), 1);
  }

  // The second line explains the titles.
  void checkTable(const std::string& file) {
    const std::string text = ModFiles::read(file, false).value_or("");
    if (trimmed(text).starts_with('<'))
      return ModFiles::reportBadFile(file, file + ": the game reads definitions from files that end in .xml");
    checkLetters(file, text);
    if (text.substr(0, text.find('\n')).find('\t') == text.npos)
      return;  // whoever reads it tells that it has no columns
    const auto tell = [&](int row, const std::string& fault) {
      if (!fault.empty()) ModFiles::reportBadFile(file, formatText("{0}:{1}: {2}", file, row, fault));
    };
    tellOfBlanks(file, text, 3);
    if (file.find("/Settings/World/Events/") != file.npos) checkEvents(text, file, tell);
    for (auto& [place, column, folder, needed] : NamingColumns) {
      if (file.find(place) == file.npos) continue;
      const auto table = KTabReader::OpenString(text, file);
      if (table && needed && !table->GetColumnNumber(column))
        tell(1, formatText("the first line names no column {0}", column));
      for (int row = 3; table && row <= table->Row(); ++row)
        if (const std::string* name = table->cell(row, table->GetColumnNumber(column)))
          tell(row, lackOf(*name, folder));
    }
  }

 private:
  // A remark: some put a script aside by such a name.
  static void tellOfEnd(const std::string& file) {
    ModFaults::remark(file, file + ": the game runs scripts from files that end in .lua");
  }

  static void tellOfBlanks(const std::string& file, const std::string& text, int from) {
    int number = 0;
    const auto isRemark = [](std::string_view line) { return line.starts_with('#') || line.starts_with("//"); };
    for (std::string_view line : splitText(text, "\n"))
      if (++number >= from && line.find('\t') == line.npos && trimmed(line).find(' ') != line.npos && !isRemark(line))
        ModFiles::reportBadFile(file, formatText("{0}:{1}: columns are parted by tabs, not by blanks", file, number));
  }

  using Names = std::unordered_set<std::string>;
  using TypesByName = std::unordered_map<std::string, Names>;  // of definitions; most have none

  template <class Tell>
  void checkEvents(const std::string& text, const std::string& file, Tell& tell) {
    const auto table = KTabReader::OpenString(text, file);
    const auto lack = [&](std::string_view name, std::string_view folder) { return lackOf(name, folder); };
    const auto isThere = [&](std::string_view name, std::string_view folder) {
      return definedIn(std::string(folder)).contains(std::string(name));
    };
    for (int row = 3; table && row <= table->Row(); ++row)
      for (auto& fault : faultsOfEventTexts(*table, row, lack, isThere)) tell(row, fault);
  }

  // Where the game has its definitions of a kind, if nobody looks for any in this folder.
  std::string rightFolder(std::filesystem::path folder, std::string_view root) {
    if (folder.string().starts_with("RPG/")) return {};  // each map has a folder of its own
    if (ofGame_.empty())
      ModFiles::GetFiles(
          "Settings",
          [&](const std::string& file, const Str& mod) {
            if (!mod.isNull() || file.find("/Settings/Language/") != file.npos) return;
            const std::string below = file.substr(file.rfind("/Settings/") + 10);
            ofGame_.try_emplace(std::filesystem::path(below).parent_path().string(), file);
          },
          ".xml");
    for (; !folder.empty(); folder = folder.parent_path())
      if (ofGame_.contains(folder.string())) return {};
    if (folderOfRoot_.empty())
      for (auto& [other, file] : ofGame_) {
        pugi::xml_document document;
        if (document.load_file(file.c_str())) folderOfRoot_.try_emplace(document.document_element().name(), other);
      }
    const auto right = folderOfRoot_.find(std::string(root));
    return right == folderOfRoot_.end() ? std::string() : right->second;
  }

  // Of two definitions with one name the later one counts; among the player's own, that of its editor's file does.
  // `below` is the path of their file in the mod's settings.
  void checkNameAndType(pugi::xml_node definition, std::filesystem::path below) {
    const std::string_view name = definition.attribute("Name").value(), type = definition.attribute("Type").value();
    const std::string_view root = definition.parent().parent().name();
    if (name.empty() || definition.attribute("Disable") || *below.begin() == "RPG") return;
    const bool isThing = root == "ThingDefs";
    if (isThing && type.empty()) return tell(definition, formatText("{0} has no Type, and can't be found", name));
    const std::string kind =
        root == "Defs" ? below.parent_path().string() : std::string(root);  // which many kinds have
    const std::string mod = file_.substr(0, file_.rfind("/Settings/"));
    const auto [first, isNew] = places_.try_emplace(formatText("{0}|{1}|{2}|{3}", mod, kind, isThing ? type : "", name),
                                                    placeOf(definition).substr(file_.rfind("/Settings/") + 1));
    if (!isNew && !MadeByPlayer::holds(file_))
      tell(definition, formatText("{0} stands in {1}, too; the later one counts", name, first->second));
  }

  static bool stands(pugi::xml_node node, std::string_view path) {
    if (!path.ends_with(node.name())) return false;
    for (auto names = splitText(path, "/"); !names.empty(); names.pop_back(), node = node.parent())
      if (names.back() != node.name()) return false;
    return true;
  }

  // What stands at a path that may end in an attribute; null if the element isn't the one that is meant.
  static const char* valueAt(pugi::xml_node node, std::string_view path) {
    const size_t at = path.find('@');
    if (!stands(node, path.substr(0, at))) return nullptr;
    return at == path.npos ? node.text().get() : node.attribute(std::string(path.substr(at + 1)).c_str()).value();
  }

  // Of what has the value at a path: an attribute stands beside others, an element beside elements.
  static std::string_view kindOf(pugi::xml_node node, std::string_view path) {
    if (path.find('@') != path.npos)
      return node.attribute("Kind") ? node.attribute("Kind").value() : node.attribute("Type").value();
    for (const char* naming : {"ClassName", "NodeClass", "Kind"})
      if (const pugi::xml_node kind = node.parent().child(naming)) return trimmed(kind.text().get());
    return {};
  }

  // <TempMin> above <TempMax>. Of a mere <Min> and <Max> the latter may be -1, for none.
  void demandOrder(pugi::xml_node node) {
    std::string name = node.name();
    if (!name.ends_with("Min") || name.size() == 3) return;
    const pugi::xml_node most = node.parent().child(name.replace(name.size() - 3, 3, "Max").c_str());
    if (most && node.text().as_double() > most.text().as_double())
      tell(node, formatText("{0} {1} is above {2} {3}", node.name(), node.text().get(), name, most.text().get()));
  }

  void checkElement(pugi::xml_node node, int depth = 0) {
    constexpr int Deepest = 100;  // whoever reads the definition refuses it
    if (depth > Deepest) return;
    for (auto& [path, folder] : NamingFields)
      if (const char* name = valueAt(node, path)) demand(node, name, folder);
    for (auto& [kind, path, folder] : NamingByKinds)
      if (const char* name = valueAt(node, path); name && kindOf(node, path) == kind) demand(node, name, folder);
    for (auto& [path, least] : LeastValues)
      if (const char* text = valueAt(node, path); text && toValue<double>(text, least) < least)
        tell(node, formatText("\"{0}\" is no value for {1}; it must be at least {2}", text,
                              path.substr(path.find_last_of("/@") + 1), least));
    for (auto& path : ItemFields)
      if (const char* name = valueAt(node, path)) demandItem(node, trimmed(name));
    for (auto& [path, from, remark] : DoubtfulValues)
      if (const char* text = valueAt(node, path); text && toValue<double>(text) >= from)
        ModFaults::remark(
            file_, placeOf(node) + ": " +
                       formatText(remark, path.substr(path.find_last_of("/@") + 1), text, toValue<double>(text) * 100));
    for (auto& field : WordFields)
      if (const char* word = valueAt(node, field.path)) compareWord(node, word, field);
    for (auto& [path, instead] : IdleAbilities)
      if (const char* name = valueAt(node, path)) checkAbility(node, name, instead);
    demandOrder(node);
    for (pugi::xml_attribute attribute : node.attributes()) checkText(node, attribute.value());
    checkText(node, node.text().get());
    const auto isHere = [&](std::string_view path) { return stands(node, path); };
    if (std::ranges::any_of(ScriptClasses, isHere)) demandClass(node, node.text().get());
    if (std::ranges::any_of(ScriptValues, isHere) && isStatement(node.text().get()))
      tell(node, formatText("{0} takes a value, such as a call, and no statement such as \"return\"", node.name()));
    if (const std::string name = node.text().get(); !name.empty() && isHere("Modifier/ClassName"))
      if (!findClassIgnoringCase("Tolvaran." + name)) tell(node, "there is no class " + name);
    if (stands(node, "RaceDef/Mod") || stands(node, "RaceDef/FemaleMod")) demandFigure(node, node.text().get());
    if (stands(node, "Spell/Template")) demandTemplate(node, node.text().get());
    if (stands(node, "TexPath")) demandExtension(node, node.text().get());
    if (stands(node, "Building/WorkAnimation")) demandMovements(node, node.text().get());
    if (stands(node, "Equip/ModPath") && *node.text().get()) {
      const std::string_view label = node.parent().parent().attribute("Lable").value();
      if (label != "Clothes" && label != "Trousers")
        demandModel(node, node.text().get());
      else if (!node.parent().child("ModelID"))  // beside it the other is merely idle
        tell(node, "only hats and weapons have a ModPath; <ModelID> says how clothes look");
    }
    if (stands(node, "ThingDef/Collider/Data")) checkFootprint(node.parent().parent(), node.text().get());
    if (stands(node, "Gong/FiveBaseNeed")) demandFive(node, "FiveBaseNeed");
    if (stands(node, "RaceDef/BaseFive/li")) demandFive(node, "BaseFive");
    if (stands(node, "Modifier/BaseFive")) doubtPoints(node, node.text().get());
    if (stands(node, "Gong/Skill/li")) compareSkill(node, node.text().get());
    if (const std::string_view menu = node.attribute("Kind").value(); stands(node, "MainList/List/Data"))
      if (menu != "Builds" && menu != "Commands") tell(node, "no menu shows this: its Kind must be Builds or Commands");
    for (pugi::xml_node child : node)
      if (child.type() == pugi::node_element) checkElement(child, depth + 1);
  }

  // Without its name, an index of a script's own can't be read; a text in the script can.
  static bool isIndex(std::string_view text, size_t begin, size_t end) {
    return isScriptText(text) && !isScriptText(std::string(text.substr(0, begin)).append(text.substr(end)));
  }

  // In stories: a misspelt one is read as it stands. Elsewhere [Build] may be a button.
  void checkPlaceholders(pugi::xml_node node, std::string_view text) {
    constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz",
                               Small = Letters.substr(26);
    const bool isStory = file_.find("/MapStories/") != file_.npos;
    constexpr std::array Known{"NAME", "HENAME", "TNAME",   "PLACE",  "SCHOOL", "TSCHOOL", "BUILD",
                               "TXT",  "EXTXT",  "ITS",     "TITS",   "HIS",    "TIT",     "TITLE",
                               "ITEM", "TIME",   "WEATHER", "PLAYER", "TARGET", "NPC"};
    for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
      const size_t end = text.find_first_not_of(Letters, at + 1);
      if (end == text.npos || text[end] != ']' || end < at + 4) continue;
      const std::string_view name = text.substr(at + 1, end - at - 1);
      if (std::ranges::find(Known, name) != Known.end()) continue;
      const bool isSlip = isStory && Small.find(name[0]) == Small.npos &&
                          std::ranges::any_of(Known, [&](std::string_view known) { return sameWord(known, name); });
      if (name.find_first_of(Small) != name.npos && !isSlip) continue;
      if (const std::string meant = didYouMean(name, Known); !meant.empty() && !isIndex(text, at + 1, end))
        tell(node, formatText("nothing is put in the place of [{0}]{1}", name, meant));
    }
  }

  void checkText(pugi::xml_node node, std::string_view text) {
    demandFiles(node, text);
    checkPlaceholders(node, text);
    if (auto fault = faultOfScriptText(text); !fault.empty()) tell(node, fault);
    if (auto fault = faultOfModules(text); !fault.empty()) tell(node, fault);
    for (auto& lack : lacksOfScript(withoutComments(std::string(text)))) tell(node, lack);
  }

  // One that isn't nearly called like another may be that of a mod that is switched off.
  std::string slipOfModule(std::string_view text) {
    constexpr std::string_view Call = "GetMod";
    if (modules_.empty()) modules_ = valuesInScripts(":NewMod");
    for (size_t at = text.find(Call); at != text.npos; at = text.find(Call, at + 1)) {
      const std::string name(firstText(text.substr(at + Call.size())));
      if (name.empty() || modules_.contains(name)) continue;
      if (auto meant = didYouMean(name, modules_); !meant.empty()) return "there is no module " + name + meant;
    }
    return {};
  }

  std::string faultOfModules(std::string_view text) {
    if (text.find("GMod.") == text.npos && text.find("GetMod(") == text.npos) return {};
    if (auto slip = slipOfModule(text); !slip.empty()) return slip;
    if (operations_.empty()) operations_ = operationsInScripts();
    return faultOfModuleCalls(text, operations_);
  }

  // What is written out. A script may also put a name together, or write down another one: "AddMood('%s')".
  static std::string_view nameIn(std::string_view values) {
    const std::string_view name = firstText(values);
    return name.find_first_of("%'\"") == name.npos ? name : std::string_view();
  }

  // Nothing if a mod has an operation of its own that is called so: it may take any words.
  size_t firstCall(std::string_view text, std::string_view call) {
    const size_t at = text.find(call);
    if (at != text.npos && !ofMods_) ofMods_ = operationsInScripts(/*onlyOfMods=*/true);
    return at == text.npos || ofMods_->contains(call.substr(call.starts_with(':'))) ? text.npos : at;
  }

  std::vector<std::string> lacksOfScript(std::string_view text) {
    std::vector<std::string> lacks;
    for (auto& [call, folder] : NamingCalls)
      for (size_t at = firstCall(text, call); at != text.npos; at = text.find(call, at + 1))
        if (const std::string_view values = text.substr(at + call.size());
            values.size() > 1 && values[0] == '(' && std::isdigit(static_cast<unsigned char>(values[1])))
          lacks.push_back(formatText("{0} wants a name as its first value", call.substr(call.rfind(':') + 1)));
        else if (auto lack = lackOf(nameIn(values), folder); !lack.empty())
          lacks.push_back(lack);
    const EnumInfo& skills = *enumOf<g_emNpcSkillType>();
    for (auto call : SkillCalls)
      for (size_t at = firstCall(text, call); at != text.npos; at = text.find(call, at + 1)) {
        const std::string_view name = nameIn(text.substr(at + call.size()));
        if (name.empty() || skills.find(name)) continue;
        const std::span values(skills.values, size_t(skills.count));
        lacks.push_back(formatText("there is no skill {0}{1}", name, didYouMean(name, std::views::keys(values))));
      }
    addLacksOfFiles(text, lacks);
    return lacks;
  }

  // A talisman's brush follows a list of strokes, or a picture.
  void demandTemplate(pugi::xml_node node, const std::string& path) {
    static constexpr std::string_view Digits = "0123456789.";
    const auto isPoint = [](std::string_view text) {
      const size_t comma = text.find_first_not_of(Digits);
      return comma != 0 && comma < text.size() - 1 && text[comma] == ',' &&
             text.find_first_not_of(Digits, comma + 1) == text.npos;
    };
    const size_t end = path.find_first_not_of(Digits);
    if (end > 0 && end < path.size() && path[end] == ',') {
      for (std::string_view point : splitText(path, " ;\r\n\t"))
        if (!point.empty() && !isPoint(point))
          return tell(node, formatText("\"{0}\" is no point of a stroke, such as 50,90", point));
      return;
    }
    if (!path.empty() && path.find('.') == path.npos) demandFiles(node, path + ".png");
  }

  // Pages, stories and the game itself read what people have by nature.
  void checkAbility(pugi::xml_node node, std::string_view name, std::string_view instead) {
    constexpr std::array Abilities{"Perception", "Physique", "Charisma", "Intelligence", "Luck"};
    if (std::ranges::find(Abilities, name) != Abilities.end())
      tell(node, formatText("{0} changes nobody here; {1} does", name, instead));
  }

  // One that no definition has is told as such.
  void demandItem(pugi::xml_node node, std::string_view name) {
    const auto& things = definedIn("ThingDef");
    const auto found = things.find(std::string(name));
    if (found != things.end() && !found->second.contains("Item") && !found->second.contains(""))
      tell(node, formatText("{0} is no item, but a {1}", name, lowerCase(*found->second.begin())));
  }

  void demandFive(pugi::xml_node node, std::string_view name) {
    const std::string_view written = node.text().get();
    if (const size_t count = splitText(written, ",").size(); !written.empty() && count != 5)
      tell(node, formatText("{0} has {1} numbers, and wants 5", name, count));
  }

  // Somebody who wants 30% writes 30 points, and has 300%.
  void doubtPoints(pugi::xml_node node, std::string_view numbers) {
    constexpr double Many = 10, Percent = 10;  // of what a person has by nature, for a point
    constexpr int Abilities = 5;               // what stands behind them isn't added by tenths
    for (auto number : splitText(numbers, ",") | std::views::take(Abilities))
      if (const double points = toValue<double>(number); points >= Many)
        return ModFaults::remark(
            file_, formatText("{0}: {1} in BaseFive adds {2:N0}%; 10% is 1", placeOf(node), points, points * Percent));
  }

  // What a master does after his death, and in a fight. A mod may have words of its own for its halls.
  void compareSkill(pugi::xml_node node, std::string_view name) {
    constexpr std::array Known{"NormalFabao", "NormalShield", "bihu",     "chumo",    "ciqi",
                               "cuiti",       "guanding",     "hufaciyu", "jiangdao", "kaiguang"};
    if (std::ranges::find(Known, name) != Known.end()) return;
    if (const std::string meant = didYouMean(name, Known); !meant.empty())
      tell(node, formatText("no method has the skill {0}{1}", name, meant));
  }

  void compareWord(pugi::xml_node node, std::string_view word, const WordField& field) {
    auto [words, isNew] = words_.try_emplace(std::string(field.path));
    if (isNew)
      ModFiles::GetFiles(
          "Settings/" + std::string(field.folder),
          [&](const std::string& file, const Str& mod) {
            pugi::xml_document document;
            if (!mod.isNull() || !document.load_file(file.c_str())) return;
            for (auto found : document.select_nodes(field.known))
              words->second.insert(found.attribute()                           ? found.attribute().value()
                                   : found.node().type() == pugi::node_element ? found.node().name()
                                                                               : found.node().value());
          },
          ".xml");
    if (words->second.contains(std::string(word))) return;
    constexpr size_t Short = 4, Long = 6;
    const auto maySlip = [&](std::string_view known) {
      return !field.mayBeShortOwn || word.size() >= Long || (word.size() > Short && word.size() > known.size());
    };
    for (std::string_view known : words->second)
      if (maySlip(known) && lettersApart(word, known) == 1)
        return tell(node, formatText("the game knows no \"{0}\"; did you mean {1}?", word, known));
  }

  void demandMovements(pugi::xml_node node, std::string_view written) {
    if (movements_.empty())
      if (auto table = KTabReader::Open(GFileUtil::FindFile("Settings/Display/NpcAnimations.txt"), true))
        for (int row = 1; row <= table->Row(); ++row)
          if (const std::string* name = table->cell(row, 1)) movements_.insert(*name);
    for (std::string_view name : splitText(written, ","))
      if (!name.empty() && !movements_.empty() && !movements_.contains(std::string(name)))
        tell(node, formatText("nobody can move like {0}{1}", name, didYouMean(name, movements_)));
  }

  const std::vector<std::string>& pictures() {
    if (pictures_.empty()) pictures_ = Engine::Assets::pictures();
    return pictures_;
  }

  // Of a hat, or of a tool in somebody's hand; a mod's own are files, which demandFiles looks for.
  void demandModel(pugi::xml_node node, std::string_view path) {
    const std::string name = lowerCase(path.substr(path.rfind('/') + 1));
    if (name.empty() || name.find('.') != name.npos) return;
    constexpr std::string_view Tools = "npc/tool_", People = "npc/", Worn = "_f";
    std::set<std::string> known;
    for (std::string_view picture : pictures())
      if (picture.starts_with(Tools))
        known.emplace(picture.substr(Tools.size()));
      else if (picture.starts_with(People) && picture.ends_with(Worn))
        known.emplace(picture.substr(People.size(), picture.size() - People.size() - Worn.size()));
    if (!known.empty() && !known.contains(name))
      tell(node, formatText("there is no model {0}{1}", path, didYouMean(name, known)));
  }

  // Also of a definition that is left out for another fault: else its author hears of this one later.
  void checkFootprint(pugi::xml_node definition, std::string_view cells) {
    const std::string_view name = definition.attribute("Name").value(),
                           work = definition.child("Building").child_value("ProduceKind");
    if (std::ranges::count(cells, '1') > 1 && cells.find_first_of("2367") == cells.npos)
      tell(definition, formatText("{0} has no middle: its Collider has no 3", name));
    if (!work.empty() && work != "None" && cells.find_first_of("4567") == cells.npos)
      tell(definition, formatText("nobody can work at {0}: its Collider has no 4", name));
  }

  // The game's own pictures are named without one.
  void demandExtension(pugi::xml_node node, std::string_view path) {
    if (path.empty() || path.find_first_of(".:;") != path.npos) return;
    const std::string name = lowerCase(path);
    if (pictures().empty() || name.starts_with("icon/") || name.starts_with("res/sprs/")) return;  // looked for already
    if (!Engine::Assets::exists(path))
      tell(node, formatText("there is no picture {0}; those of a mod end in .png or .jpg", path));
  }

  void demandClass(pugi::xml_node node, const std::string& name) {
    if (classes_.empty()) classes_ = valuesInScripts(":Class");
    if (!name.empty() && !classes_.contains(name) && !classes_.contains(""))
      tell(node, formatText("no script describes the class {0}{1}", name, didYouMean(name, classes_)));
  }

  // Animals of the game are called by their names; a mod's own are files, which demandFiles looks for.
  void demandFigure(pugi::xml_node node, std::string_view path) {
    const std::string name = lowerCase(path);
    if (name.empty() || name == "human" || name.find('.') != name.npos) return;
    constexpr std::string_view Animals = "animal/";
    std::set<std::string> known;
    for (std::string_view picture : pictures())
      if (picture.starts_with(Animals))
        known.emplace(picture.substr(Animals.size(), picture.find('_') - Animals.size()));
    if (!known.empty() && !known.contains(name))
      tell(node, formatText("there is no figure {0}, and the picture of a mod ends in .png{1}", path,
                            didYouMean(name, known)));
  }

  // An icon's name ends with its colour, as in icon/honey-jar/e0b060, and only some colours exist.
  std::string pictureMeant(const std::string& name) {
    constexpr std::string_view Icons = "icon/";
    const size_t end = name.starts_with(Icons) ? name.find('/', Icons.size()) : 0;
    const std::string meant = end == name.npos ? "" : didYouMean(name, pictures());
    if (!meant.empty() || end == 0) return meant;
    const std::string icon = name.substr(0, end) + "/";
    auto known = std::ranges::find_if(pictures(), [&](auto& picture) { return picture.starts_with(icon); });
    return known == pictures().end() ? didYouMean(name, pictures()) : "; did you mean " + *known + "?";
  }

  // A path with an extension is one of a picture or a sound that a mod brings, another one of a picture of the game.
  void demandFiles(pugi::xml_node node, std::string_view written) {
    if (stands(node, "TeachingDef/Texpath")) return;  // those of lessons lie elsewhere
    for (std::string_view part : splitText(written, ";"))
      if (auto lack = lackOfFile(trimmed(part)); !lack.empty()) tell(node, lack);
  }

  std::string lackOfFile(std::string_view path) {
    const std::string name = lowerCase(std::string(path));
    if (name.starts_with("res/sprs/") || name.starts_with("icon/"))
      return pictures().empty() || Engine::Assets::exists(path)
                 ? std::string()
                 : formatText("there is no picture {0}{1}", path, pictureMeant(name));
    if (isPictureOrSound(path) && ModsMgr::Instance->GetFileExist("Resources/" + std::string(path)).isNull())
      return formatText("there is no file Resources/{0}", path);
    return {};
  }

  // A script may ask for what another mod has, which is off for now.
  static bool isAnyMods(std::string_view path) {
    for (auto& [key, mod] : ModsMgr::Instance->AllMods)
      if (isThere(mod->Path.str() + "/Resources/" + std::string(path))) return true;
    return false;
  }

  // Those that a script writes out whole, as the picture of a button. Names without a folder are those of a layout.
  void addLacksOfFiles(std::string_view text, std::vector<std::string>& lacks) {
    for (size_t start = text.find_first_of("'\""); start != text.npos; start = text.find_first_of("'\"", start)) {
      const size_t end = text.find(text[start], start + 1);
      if (end == text.npos) return;
      const std::string_view path = text.substr(start + 1, end - start - 1);
      const bool isJoined =
          trimmed(text.substr(0, start)).ends_with("..") || trimmed(text.substr(end + 1)).starts_with("..");
      if (!isJoined && path.find('/') != path.npos && path.find_first_of(": ") == path.npos)
        if (auto lack = lackOfFile(path); !lack.empty() && !isAnyMods(path)) lacks.push_back(lack);
      start = end + 1;
    }
  }

  void demand(pugi::xml_node node, std::string_view written, std::string_view folders) {
    if (auto lack = lackOf(written, folders); !lack.empty()) tell(node, lack);
  }

  std::string lackOf(std::string_view written, std::string_view folders) {
    const std::string name(trimmed(written));
    if (name.empty() || folders.empty()) return {};
    for (auto& folder : splitText(folders, ","))
      if (definedIn(std::string(folder)).contains(name)) return {};
    std::string hint;
    for (auto& folder : splitText(folders, ","))
      if (hint.empty()) hint = meantByWords(name, std::string(folder));
    for (auto& folder : splitText(folders, ","))
      if (hint.empty()) hint = hints_(name, std::views::keys(definedIn(std::string(folder))));
    return formatText("there is no {0} in Settings/{1}{2}", name, replaceAll(std::string(folders), ",", ", "), hint);
  }

  void tell(pugi::xml_node node, const std::string& fault) {
    constexpr int Most = 100;  // nobody mends more at once
    if (++told_ > Most) return;
    ModFiles::reportBadFile(file_, formatText("{0}: {1}", placeOf(node), fault));
  }

  std::string placeOf(pugi::xml_node node) const {
    return formatText("{0}:{1}", file_,
                      std::ranges::lower_bound(lineEnds_, node.offset_debug()) - lineEnds_.begin() + 1);
  }

  static std::string withoutGaps(std::string_view text) {
    std::string letters = lowerCase(text);
    std::erase_if(letters, [](char c) { return c == ' ' || c == '_' || c == '-'; });
    return letters;
  }

  static void eachDefinitionIn(const std::string& folder, const std::function<void(pugi::xml_node)>& see) {
    const auto read = [&](const std::string& file, const Str&) {
      pugi::xml_document document;
      const std::string text = ModFiles::read(file, false).value_or("");
      document.load_buffer(text.data(), text.size());
      for (pugi::xml_node list : document.document_element())
        for (pugi::xml_node definition : list) see(definition);
    };
    ModFiles::GetFiles(folder, read, ".xml");
  }

  // Authors write "WalkingSpeed" for what the screen calls so, and its name is MoveSpeed.
  std::string meantByWords(const std::string& written, const std::string& folder) {
    auto [found, isNew] = shown_.try_emplace(folder);
    const auto note = [&](pugi::xml_node definition) {
      const char* words = definition.child_value("DisplayName");
      if (!*words) words = definition.child_value("ThingName");
      if (*words) found->second.try_emplace(withoutGaps(words), definition.attribute("Name").value());
    };
    const std::string place = "Settings/" + folder;
    if (isNew) eachDefinitionIn(place, note);
    if (isNew && ModFiles::translates()) eachDefinitionIn(ModFiles::GetLanguageFile(place).str(), note);
    const auto meant = found->second.find(withoutGaps(written));
    return meant == found->second.end() ? "" : formatText("; did you mean {0}?", meant->second);
  }

  // What stands in tables has no names.
  static void noteNumbersIn(const std::string& folder, TypesByName& found) {
    const auto read = [&](const std::string& file, const Str&) {
      const auto table = KTabReader::OpenString(ModFiles::read(file, false).value_or(""), file);
      for (int row = 3; table && row <= table->Row(); ++row)
        if (const std::string* number = table->cell(row, table->GetColumnNumber("ID")))
          found[std::string(trimmed(*number))].insert("");
    };
    ModFiles::GetFiles(folder, read, ".txt");
  }

  const TypesByName& definedIn(const std::string& folder) {
    auto [found, isNew] = defined_.try_emplace(folder);
    const auto note = [&](pugi::xml_node definition) {
      const pugi::xml_attribute name = definition.attribute("Name"), key = definition.attribute("Key");
      found->second[name  ? name.value()
                    : key ? key.value()
                          : definition.child_value("Name")]
          .insert(definition.attribute("Type").value());
    };
    if (isNew) eachDefinitionIn("Settings/" + folder, note);
    if (isNew && found->second.empty()) noteNumbersIn("Settings/" + folder, found->second);
    return found->second;
  }

  std::string file_;
  std::vector<ptrdiff_t> lineEnds_;  // in this file
  int told_ = 0;
  FirstHints hints_;
  std::vector<std::string> pictures_;   // of the game; none in a program without them
  Names classes_, modules_;             // that scripts describe
  Names movements_;                     // of people
  std::map<std::string, Names> words_;  // of the game, by the path in WordFields
  ScriptOperations operations_;
  std::optional<ScriptOperations> ofMods_;
  std::map<std::string, std::string> ofGame_;             // one file of each folder below its settings
  std::map<std::string, std::string> folderOfRoot_;       // by the element that the game's own files there begin with
  std::unordered_map<std::string, TypesByName> defined_;  // by the folder
  std::map<std::string, std::map<std::string, std::string>> shown_;  // by the folder: what players read, and whose name
  std::unordered_map<std::string, std::string> places_;  // file and line, by mod, kind and name of a definition
};

}  // namespace

void checkLetters(const std::string& file, std::string_view text) {
  if (isUtf8(text)) return;
  int number = 0;
  for (std::string_view line : splitText(text, "\n")) {
    ++number;
    if (!isUtf8(line)) return ModFiles::reportBadFile(file, formatText("{0}:{1}: {2}", file, number, OtherLetters));
  }
}

// "scripts" or "Setting" are read by nobody.
static void checkFoldersOf(const ModData& mod) {
  for (auto& entry : entriesIn(mod.Path.str())) {
    const std::string path = entry.path().string(), name = entry.path().filename().string();
    for (std::string_view known : {"Scripts", "Settings", "Language", "Resources"})
      if (name != known && lowerCase(name).starts_with(lowerCase(known.substr(0, 6))))
        ModFiles::reportBadFile(path, formatText("{0}: the game looks for a folder {1}", path, known));
  }
}

// A translation that no player can choose. Another mod may bring its language later: it is no fault.
static void checkLanguagesOf(const ModData& mod) {
  const auto isBrought = [](const Str& name) {
    for (auto& [key, other] : ModsMgr::Instance->AllMods)
      if (languageOf(*other, name)) return true;
    return false;
  };
  for (auto& entry : entriesIn(mod.Path.str() + "/Language")) {
    const std::string path = entry.path().string(), name = entry.path().filename().string();
    if (!isFolder(path) || name == "cn" || isFolder(GFileUtil::FindFile("Settings/Language/" + name))) continue;
    if (!isBrought(name))
      ModFaults::remark(path, formatText("{0}: no language is called {1}; for English it must be {2}, for Chinese cn",
                                         path, name, TFMgr::DefaultLanguage));
  }
}

// Of two mods with a file at the same path the later one's counts. Who means that has the other among the mods that his
// needs.
static void checkSamePaths() {
  std::map<std::string, ModData*> owners;
  for (auto& [name, mod] : ModsMgr::Instance->Mods) {
    if (!mod->get_IsActive() || mod->ofOtherWorld()) continue;
    const std::string folder = mod->Path.str() + "/";
    std::vector<std::string> files = filesBelow(folder + "Resources");
    std::erase_if(files, [](auto& file) { return !isPictureOrSound(file); });
    for (auto package : splitText(mod->UIPackage, ","))
      if (auto file = folder + std::string(package) + "_fui.bytes"; isThere(file)) files.push_back(file);
    for (auto& file : files) {
      const ModData* other = std::exchange(owners[file.substr(folder.size())], mod.get());
      if (!other || other == mod || mod->needs(other->Name)) continue;
      ModFaults::tellOf(mod->Name,
                        formatText("{0}: the mod {1} has this file, too, and this one replaces it", file, other->Name));
    }
  }
}

void checkNamesOfMods() {
  if (ModsMgr::Instance->Mods.empty()) return;  // the way through all settings would find nothing
  for (auto& [name, mod] : ModsMgr::Instance->Mods) {
    checkFoldersOf(*mod);
    checkLanguagesOf(*mod);
  }
  checkSamePaths();
  NamesOfMods names;
  const auto checkAll = [&](std::string_view folder, std::string_view extension, auto check) {
    const auto use = [&](const std::string& file, const Str& mod) {
      if (!ModsMgr::Instance->Mods.ContainsKey(mod)) return;
      try {
        Allowance::use(mod.str(), [&] { (names.*check)(file); });
      } catch (const std::exception& e) { ModFiles::reportBadFile(file, e.what()); }
    };
    ModFiles::GetFiles(folder, use, extension);
  };
  for (auto folder : {"Settings", "Language"}) checkAll(folder, ".xml", &NamesOfMods::check);
  checkAll("Settings", ".txt", &NamesOfMods::checkTable);
  checkAll("Language", ".txt", &NamesOfMods::checkDictionary);
  checkAll("Scripts", ".lua", &NamesOfMods::checkScript);
  checkAll("Scripts", ".txt", &NamesOfMods::checkNote);
}

}  // namespace Tolvaran
