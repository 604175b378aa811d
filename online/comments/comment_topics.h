/*
 * Fixed texts that name kinds of topics, grouped in structs that only serve as scopes: nothing is
 * computed and no object of them is needed. In the groups for Npc, Area, Special, MainMenu and
 * MainUI each text is the group's word followed by the member's name; in the other groups it
 * equals the member's name. PInvoke::GenCommentName joins a list of name parts in the order given,
 * so the kind has to come first and the thing last.
 */
#pragma once
// The kinds of topics. Settings/Comment names its topics so; those about one thing end with the thing's name.

namespace Tolvaran {

// Five of these words also begin the texts of a group below, as "Npc" begins "NpcAnimal"; Thing
// has no such group.
struct CommentNormalInletTypes {
  // Each name needs its own star, otherwise it would be a single char that can't take a text.
  // Being constexpr members, the pointers can't be changed, and many sources may include them
  // without clashing.
  static constexpr const char *Thing = "Thing", *Npc = "Npc", *Area = "Area", *Special = "Special",
                              *MainMenu = "MainMenu", *MainUI = "MainUI";
};

// The first letters don't prove that a topic is of this group: "NpcProperty" of
// CommentSecondaryUITypes begins with Npc too.
struct CommentNpcTypes {
  static constexpr const char *DiscipleOfJinDan = "NpcDiscipleOfJinDan", *DiscipleOfGod = "NpcDiscipleOfGod",
                              *DiscipleOfBody = "NpcDiscipleOfBody", *WaiMen = "NpcWaiMen", *DaNeng = "NpcDaNeng",
                              *Puppet = "NpcPuppet", *Animal = "NpcAnimal", *Zombie = "NpcZombie",
                              *Teacher = "NpcTeacher";
};

struct CommentAreaTypes {
  // The texts carry the word Area and the member names don't, so a lookup needs Room's text
  // "AreaRoom", not "Room".
  static constexpr const char *Room = "AreaRoom", *Warehouse = "AreaWarehouse", *Farmland = "AreaFarmland",
                              *HerbsField = "AreaHerbsField", *Branch = "AreaBranch", *Transaction = "AreaTransaction";
};

struct CommentSpecialTypes {
  // The spelling is part of the name: a text changed here no longer finds its topic unless
  // Settings/Comment changes with it.
  static constexpr const char *Zhen = "SpecialZhen", *ElixirGas = "SpecialElixirGas", *Sacrific = "SpecialSacrific",
                              *Mutation = "SpecialMutation";
};

struct CommentMainMenuTypes {
  static constexpr const char *Env = "MainMenuEnv", *Immortal = "MainMenuImmortal";
};

// These share the letters "Main" with the texts of CommentMainMenuTypes, so a test by prefix has
// to reach as far as "MainUI".
struct CommentMainUITypes {
  static constexpr const char *WorldTime = "MainUIWorldTime", *Weather = "MainUIWeather",
                              *SectFengShui = "MainUISectFengShui", *RoomFengShui = "MainUIRoomFengShui",
                              *LingShi = "MainUILingShi", *Influence = "MainUIInfluence",
                              *WuXingGraph = "MainUIWuXingGraph";
};

// Not the same texts as in CommentSecondaryUITypes, where the similar ones begin with Location:
// "AgentManagement" here, "LocationAgentManagement" there.
struct CommentLocationTypes {
  static constexpr const char *AgentConstruction = "AgentConstruction", *AgentManagement = "AgentManagement",
                              *BeliefManagement = "BeliefManagement";
};

struct CommentGongSubclassTypes {
  // Case counts: BottleNeck has a capital N here, NpcBottleneck below has none.
  static constexpr const char *Gong = "Gong", *Magic = "Magic", *BottleNeck = "BottleNeck", *Penetrate = "Penetrate",
                              *GodCity = "GodCity";
};

struct CommentSpecialInletTypes {
  // The second text is contained in the first, so a search for a part of the text would take a
  // double click for a click.
  static constexpr const char *DoubleClickRightMouseButton = "DoubleClickRightMouseButton",
                              *ClickRightMouseButton = "ClickRightMouseButton";
};

// Some texts begin others: "Emotion" begins "EmotionAndThinkingOfAnimal", and "NpcEquipment"
// begins "NpcEquipmentOfBodyPractice". As a topic may go on with a thing's name, a bare prefix
// test can pick the wrong kind; try the longer text first.
struct CommentSecondaryUITypes {
  // These are plain pointers, so == between two of them compares addresses; compare through a
  // string type to compare the letters.
  static constexpr const char *SystemMessage = "SystemMessage", *Architecture = "Architecture",
                              *NpcProperty = "NpcProperty", *NpcSociality = "NpcSociality", *NpcHealth = "NpcHealth",
                              *NpcPractice = "NpcPractice", *NpcShenTong = "NpcShenTong",
                              *NpcBottleneck = "NpcBottleneck", *NpcZhuJi = "NpcZhuJi", *NpcGnosis = "NpcGnosis",
                              *NpcEquipment = "NpcEquipment",
                              *NpcEquipmentOfBodyPractice = "NpcEquipmentOfBodyPractice",
                              *NpcCombatStyle = "NpcCombatStyle", *NpcDetailProperty = "NpcDetailProperty",
                              *NpcDrugResistance = "NpcDrugResistance", *Secret = "Secret", *Character = "Character",
                              *Clue = "Clue", *ZhenGraph = "ZhenGraph", *ZhenEdit = "ZhenEdit",
                              *ZhenSlotSuit = "ZhenSlotSuit", *ZhenEyesOverview = "ZhenEyesOverview",
                              *WorkSchedule = "WorkSchedule", *SectOverview = "SectOverview",
                              *SectStructure = "SectStructure", *SectFollower = "SectFollower",
                              *SectRelationship = "SectRelationship", *PowerManagement = "PowerManagement",
                              *Location = "Location", *SectSummary = "SectSummary",
                              *LocationAgentConstruction = "LocationAgentConstruction",
                              *LocationAgentManagement = "LocationAgentManagement",
                              *LocationBeliefManagement = "LocationBeliefManagement", *SectGift = "SectGift",
                              *SectTransaction = "SectTransaction", *SectMessageManagement = "SectMessageManagement",
                              *SectLaws = "SectLaws", *PedlarTransaction = "PedlarTransaction",
                              *KeyholeReport = "KeyholeReport", *RefineBody = "RefineBody",
                              *DomesticateSpiritBeast = "DomesticateSpiritBeast",
                              *TrainSpiritBeast = "TrainSpiritBeast", *FeedSpiritBeast = "FeedSpiritBeast",
                              *BehaviorRecordSpiritBeast = "BehaviorRecordSpiritBeast",
                              *EmotionAndThinkingOfAnimal = "EmotionAndThinkingOfAnimal", *Emotion = "Emotion",
                              *MapStory = "MapStory";
};

}  // namespace Tolvaran
