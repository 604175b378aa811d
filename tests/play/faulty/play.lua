-- The player's folder holds a faulty definition, row and script, each before a sound one. The log names the faulty.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Sound", false), "the file after the faulty one is lost")
assert(T.GameEventMgr.Instance:GetEventData(902), "the row after the faulty one is lost")
assert(T.GameEventMgr.Instance:RandomEvent("Odd") == 904, "an event of an unknown class ends the draw of its kind")
assert(game.lua("return SoundScriptRan"), "the script after the faulty one is lost")
local wood = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Wood")
assert(wood.Item and wood.Item.BeMaterial, "a hollow definition has replaced a sound one")
assert(not T.ThingMgr.s_AllItemNames:Contains("Item_Hollow"), "a hollow definition is kept")
assert(T.HumanoidEvolutionMgr.Instance:CreateSingleFragThink("Faulty"):GetNormalDesc():find("dimly"), "half of it is used")
game.run(5)
print("the game went on")
