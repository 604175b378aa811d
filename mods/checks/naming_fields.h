#pragma once
// Where definitions, tables and scripts of mods name others, and which values nobody can mean.
#include <string_view>

namespace Tolvaran {

struct NamingField {
  std::string_view path;    // the last elements on the way to it; behind "@" an attribute
  std::string_view folder;  // where in Settings/ the name is defined; one of several, parted by commas
};

// tools/check/content.py holds the game's own definitions to this list, and tools/reference/write.py explains it.
inline constexpr NamingField NamingFields[] = {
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
inline constexpr NamingByKind NamingByKinds[] = {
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
inline constexpr LeastValue LeastValues[] = {
    {"ThingDef/MaxStack", 1},     {"ThingDef/MaxHitPoints", 1},  {"BeMade/WorkToMake", 0},
    {"BeMade/CostStuffCount", 0}, {"CostItems/Item@count", 1},   {"Produce/Count", 1},
    {"Food/Nutrition", 0},        {"Rot/DaysToRotStart", 0},     {"Plant/GrowDays", 0},
    {"Plant/HarvestDays", 0},     {"HarvestItems/li/Count", 1},  {"Building/MaxWorker", 0},
    {"Prices/BuyPrice@Value", 0}, {"Prices/SalePrice@Value", 0},
};

// Where plants and buildings have names, too, and are no use
inline constexpr std::string_view ItemFields[] = {"HarvestItems/li/ThingDef", "HighHarvestItems/li/ThingDef",
                                                  "DropItems/li/ThingDef",    "HighDropItems/li/ThingDef",
                                                  "CostItems/Item@name",      "Produce/ThingDef"};

// From this value on a number was probably meant in another unit. Somebody may want it so: it is no fault.
struct DoubtfulValue {
  std::string_view path;
  double from;
  const char* remark;
};
inline constexpr DoubtfulValue DoubtfulValues[] = {
    {"Modifier/Properties/li@AddP", 10, "{0}=\"{1}\" adds {2:N0}%; 10% is 0.1"},
    {"Spell/Effects/li@AddP", 10, "{0}=\"{1}\" adds {2:N0}%; 10% is 0.1"},
    {"EquptData/li/addp", 10, "{0} {1} adds {2:N0}%; 10% is 0.1"},
    {"Mood/Duration", 100, "{0} {1} is in days; only effects count seconds"},
};

// Operations of scripts, and the folder that defines what their first value names
inline constexpr NamingField NamingCalls[] = {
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

// Those whose first value is a skill
inline constexpr std::string_view SkillCalls[] = {":GetSkillLevel", ":GetSillLove"};

// Words that mods may have of their own. One that is only a letter apart from a word of the game is a slip.
struct WordField {
  std::string_view path, folder;
  const char* known;          // where the game's own stand there
  bool mayBeShortOwn = true;  // "Wood", a mod's own word, is no slip for "Food"; "Foood" is
};
inline constexpr WordField WordFields[] = {
    {"Tags/Tag@Name", "ThingDef", "//Tags/Tag/@Name"},
    {"Prices/Prices@PriceTag", "Trade/TradePrice", "//Tag/text()|//Tag2/text()"},
};

// Elements that name a class which a script describes
inline constexpr std::string_view ScriptClasses[] = {"ThingDef/ClassName", "FightMap/Class", "Modifier/LuaClassName"};

// Scripts of which the game wants the value
inline constexpr std::string_view ScriptValues[] = {
    "Item/UseLua",       "Selections/li/DisplayCondition", "Selections/li/Condition", "Favour/Trigger",
    "Magic/LuaCostLing", "Magic/LuaCostMaxLing",           "Magic/LuaCostAge",        "Magic/LuaCostFaith"};

// Where Charisma and its like are no use, and what changes them instead
struct IdleAbility {
  std::string_view path, instead;
};
inline constexpr IdleAbility IdleAbilities[] = {
    {"EquptData/li/name", "the <BaseFive> of an effect that <Equip> names as its <Modifier>"},
    {"Modifier/Properties/li@Name", "the <BaseFive> of the effect"},
    {"ModifierDef/Properties/li@Name", "the <BaseFive> of the effect"},
    {"Spell/Effects/li@Name", "the <BaseFive> of the talisman"},
};

struct NamingColumn {
  std::string_view place, column, folder;
  bool needed = true;
};
inline constexpr NamingColumn NamingColumns[] = {
    {"/Settings/PlantGroups/", "Name", "ThingDef"},
    {"/Settings/PlantGroups/", "Area", "AreaTypeDef"},
    {"/Settings/PlantGroups/", "Group", ""},  // countries name it
    {"/Settings/ThingDef/RSThingType/", "ItemName", "ThingDef"},
    {"/Settings/Secrets/", "Story", "MapStories", /*needed=*/false},
};

}  // namespace Tolvaran
