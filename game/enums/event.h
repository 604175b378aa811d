#pragma once

namespace Tolvaran {

// Scripts and mods know events by these numbers: new ones come at the end.
// Behind each stands whom it is about (its thing), and after a semicolon its values in their order.
enum class g_emEvent {
  None,
  TestEvent,
  NpcPutDown,               // the NPC, which stands on the map now
  FristMeet,                // an NPC; another whom it meets, for whom it is raised as well
  ModifierMood,             // the NPC
  ModifierFavour,           // the NPC, who thinks otherwise of somebody
  SelectNpc,                // the NPC
  DayChange,                // nobody
  NpcSleepBeDisturbed,      // the sleeper
  NpcHealthChanged,         // the NPC, whose wounds are others
  NpcDeath,                 // the dead
  ThingUpdate,              // the thing, whose panel shows something old
  AreaUpdate,               // nobody; the area, whose cells are others
  BagUpdate,                // the bag's owner
  ThingUpdateGridKey,       // the thing, which has moved
  ModifierEvent,            // its owner; the modifier's name, whether it is over
  NpcPropertyChange,        // the NPC; the property's name, or nothing
  NpcPracticeChange,        // the NPC; nothing, true, or "VisionRadius"
  UpdateMainMenuThingInfo,  // never raised
  UpdateFrame,              // nobody
  EquipUpdate,              // the NPC; the item; 1 put on, 2 in effect, 3 taken off, 4 without effect
  SpreadChange,             // nobody; g_emSpreadKind, cell, power
  UpdateNpcView,            // the NPC; nothing, or a part's name and 1 if it grew, -1 if it was cut off
  UpdateNpcWeapon,          // the NPC
  FightBodyBeHit,           // the NPC hit; whether it hurt, where (or null), attacker; from spells also damage, element
  UpdateSchool,             // nobody
  GameSpeedChange,          // nobody; the speed, -1 at a pause
  SecretUpdate,             // nobody
  PlaceUpdate,              // nobody
  NpcBeKick,                // who was expelled
  NpcDefection,             // the traitor
  IndividualEnter,          // nobody; g_emIndividualCommandType
  IndividualLeave,          // nobody; g_emIndividualCommandType
  IndividualApply,          // nobody; g_emIndividualCommandType
  IndividualUpdate,         // nobody; g_emIndividualCommandType, the cell under the pointer, whether it fits
  BagBegUpdate,             // the bag's owner
  WeatherUpdate,            // nobody
  WarehouseItemChange,      // nobody; the item's name, or "Res_Influence"
  BuildingAddTask,          // the building
  AddMsg,                   // the NPC; the message's id
  ShowNpcInfoUI,            // the NPC; the page's number
  NpcSlotChanged,           // the NPC; how many slots more
  EsotericaChanged,         // the NPC
  UpdateThingHUD,           // the thing; whether its texts are shown
  HotKey,                   // nobody
  TaskUpdate,               // nobody
  NpcGod,                   // the NPC that became a god
  WillFightBodyBeHit,       // who is aimed at, or hit without harm; as for FightBodyBeHit
  UpdateUIBntLine,          // nobody
  MagicCast,                // the caster; the magic's name
  SkillCast,                // the caster; the skill's name
  SkillsNumUpdate,          // the NPC; the skill's name, 1 or -1
  LearnEsoterica,           // the NPC; the art's name
  NpcEnterArea,             // the NPC; cell, the area's id
  NpcLeaveArea,             // the NPC; cell, the area's id
  FightDriverEvent,         // the thing; g_emFightDriverEvent, two numbers, two texts, the NPC it comes from, a key
  NpcHealthStateChanged,    // the NPC; 1 when it recovers, -1 when it falls or dies
  NpcLingering,             // the NPC, which is dying
  ThingFightBodyBeHit,      // the thing hit, no NPC; true, null, attacker
  SelectItem,               // the item
  SelectBuilding,           // the building
  SelectArea,               // nobody; the area
  SelectPlant,              // the plant
  GodCityAddCell,           // the god
  GodPracticeGuardChanged,  // the god
  GodPracticeBelieveChanged,         // the god
  GodWishChanged,                    // the god; 0 came, 1 went; the wish's id
  SecretStayNpcBeKill,               // nobody; the seed of a person of the world, SecretData
  JianghuNpcFavourChange,            // nobody; the person's seed, the change
  SchoolOpenBorder,                  // nobody; the sect's id, whether it is open
  OutsRegionChange,                  // nobody; the names of all regions concerned
  JiangTalkNewLine,                  // nobody; the line
  OutsRegionOwnerChange,             // nobody; the region's name
  AddEnemies,                        // nobody; the NPCs, their strength, g_emNpcRichLable, sect
  FabaoHitFabao,                     // nobody; the attacking treasure, the other
  FabaoHitThing,                     // the thing hit; the treasure, whether it landed
  JobEvent,                          // the NPC; the job; 0 begun, 1 done, 2 broken off
  ShowThingTip,                      // the thing; whether its tip is shown
  WindowEvent,                       // nobody; the window; 1 shown, 2 hidden
  NpcEatItem,                        // the eater; the item
  PickUpItem,                        // nobody; the thing picked up
  BodyPracticeUpdate,                // the NPC
  SelectJG,                          // the thing with a spirit
  BodyPracticeCancel,                // the NPC; the name of the part of the body
  BodyPartBeCut,                     // the NPC; the name of the part of the body
  BodyPracticeSuperPartEquptUpdate,  // the NPC
  BodyPracticeSuperPartUpdate,       // the NPC
  JumpFlyFinish,                     // the NPC, who has landed
  BodyFightDef,                      // the NPC; the defence's name
  SecretAnimalBeenRemove,            // nobody; SecretData, CatchAnimalInfo
  FreeStep,                          // nobody; seconds; also at a pause
  QuenchingItemChanged,              // the NPC
  AreaChange,                        // nobody; the area, which is new, or gone
  RPGBagsItemChange,                 // nobody; the item, or nothing
  Step,                              // nobody; seconds
  Render,                            // never raised
  RPGDoDeath,                        // the NPC, which is out of the fight
  FinaleActive,                      // nobody
  NpcFightOnline,                    // nobody; "InfoReady", "FightLogReady" or "DataReady", an id
  NpcChangeCamp,                     // the NPC
  RefiningFinish,                    // the maker; the treasure and 1, or null and 0
  MakeItemFinish,                    // the maker; g_emProduceKind, items, 1 made or 0 failed
  BrokenNeckFinish,                  // the NPC; BrokenNeckType, 1 if it broke through
  BuildingFinished,                  // the building
  BuildingBroken,                    // the building; g_emDamageSource
  PlantRiped,                        // the plant; g_emPlantState
  PlantHarvest,                      // the worker; the plant
  MineFinish,                        // the worker; the rock
  CutTree,                           // the worker; the tree
  PaintCharm,                        // the painter; the charm
  SlaughterFinished,                 // the worker; the animal
  NpcChangeHorse,                    // the rider
  SysGameSpeedStateChange,           // nobody
  UpdatePanelEquipt,                 // the NPC
  BuildingLODChanged,                // never raised
  PlantLODChanged,                   // never raised
  ItemLODChanged,                    // never raised
  ChangeProduce,                     // the workshop
  Reserved118,                       // never raised
  UpdateChallenge,                   // nobody
  PlanUpdate,                        // never raised
  DoAutoJob,                         // nobody
  OnSaveEnd,                         // nobody
  FogChange,                         // nobody; what was known of the map before, and now, as shares
  ElixirGasChange,                   // nobody; 0 for the amounts; or 1 and the effect that is over
  OnMutationEffectDisappear,         // nobody; the card
  OnGameStart,                       // nobody; the beginning's name
  OnMutationEffectTriggered,         // never raised
  OnMutationCardChange,              // nobody
  StoryTold                          // who meets it, or nobody; the story's name, where
};

}  // namespace Tolvaran
