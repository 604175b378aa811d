-- In the next run the mod brings its things, its script and its language, and saves remember it.
local T = CS.Tolvaran
local mods = T.ModsMgr.Instance
game.new{}
assert(T.TFMgr.Get("存档") == "Keep the flame")
local question = T.Wnd_Message.Show("?", 2)
local function isCancel(e) return e.text == "[own]Cancel[/own]" end
assert(require "player".find(isCancel, question), "a mod words the player's answers")
question:Close()
assert(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_LampOil").FromMod == "Lantern, red|1.5")
assert(game.lua("return GameMain:GetMod('Lantern').lit"), "its script doesn't run")

local head = T.SaveMapHelper.ReadSlot(T.GameWatch.Instance.LoadFileID).MainSave.Head
local mod = mods.Mods["Lantern, red"]
for _, case in ipairs{{true, 1.5, true}, {true, 2, true}, {true, 1.4, false}, {false, 1.5, false}} do
  mod.Enable, mod.Version = case[1], case[2]
  local report, fits = mods:CheckMods(head.Ms)
  assert(fits == case[3] and report:find("Red lantern"), report)
end

-- A wish that the mod replaces weighs only once.
local weight = 0
for _, wish in pairs(T.PracticeMgr.sGodWishs) do weight = weight + (wish.Level < 5 and wish.Rate or 0) end
assert(T.PracticeMgr.sGodWishs[1].Rate == 77 and math.abs(weight - T.PracticeMgr.GodWishNormalTolRate) < 0.01)
