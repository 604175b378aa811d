-- The next evening: nothing of it counts, but for the item and the past among the made things.
local T = CS.Tolvaran
assert(T.TFMgr.Get("删除") == "Supprimer", "a mod that is off words the game")
game.new{seed = "valley", size = 96, quiet = true}
assert(game.lua("return GameMain:GetMod('Bells') ~= nil"), "the mod that is on doesn't run")
assert(not game.lua("return claimed"), "scripts run that nobody has switched on")

local function widthOf(component) return T.UI.Components.create("ui://" .. component).width end
assert(widthOf "InGame/WndBnt" > 100 and widthOf "Bells/Rope" == 30, "others lay the windows out")

game.lua("GameMain:GetMod('Bells'):Choose(3)")
assert(T.GlobleDataMgr.Instance:GetInt("Mod.Bells.Volume", 0) == 3, "a mod can't keep its own setting")

local items = T.CustomItemMgr.s_customItemDatas
assert(items.Count == 1 and items.CreateItems, "what the player has made is left out, or comes from another folder")
-- Nothing of these folders comes to anybody by itself, whatever its files say.
assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "CreateItems").Item.NotRandom == 1, "everybody gets a friend's cake")
assert(T.HumanoidEvolutionMgr.Fragments:GetDef("Cake").NotRandom == 1, "everybody thinks of a friend's cake")
-- Of an effect only that counts which its editor writes.
local ache = T.ModifierMgr.Instance:GetDef("Headache")
assert(ache.DisplayName == "Headache" and not (ache.GlobleModifiers and ache.GlobleModifiers.Count > 0), "it is the whole map's")
assert(T.NpcMgr.Instance:GetCreatNpcBackStorys()[888].Hide == 2, "everybody has had a stranger's childhood")
local people = T.NpcMgr.Reincarnates
assert(people:ContainsKey(101) and people:ContainsKey(999), "one of two namesakes, the game's and a player's, is gone")
assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Wood").ThingName ~= "Claimed")
assert(game.errors() == "", game.errors())
