-- Things wear what the player has chosen for them in the wardrobe, from the next game on.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local menu = steps.menu()
steps.look("menu")

-- A mod's looks come and go with its tick.
require("mods").make("Roofs", {
  ["Settings/Cosmetics/roofs.xml"] = [[<Cosmeticses><List><Cosmetics Origin="Pavilion"><Type>Building</Type><CosmeticsDatas>
    <li Name="Pavilion_Straw"><Display>Straw</Display></li></CosmeticsDatas></Cosmetics></List></Cosmeticses>]],
})
T.ModsMgr.Instance:Init(true)
for _, offered in ipairs{true, false} do
  player.press(menu.m_n46)
  local list = steps.window("Wnd_WorkShopUIManager").contentPane
  player.press(player.captioned("Roofs", list.m_n85).parent.m_n1)
  player.press(list.m_back)
  menu = steps.menu()
  local inUse = steps.shown("Wnd_ActiveModList")
  if inUse then inUse:Hide() end
  player.press(menu.m_n47)
  local wardrobe = steps.window("Wnd_Cosmetics").contentPane
  game.frames(10)
  player.press(wardrobe.m_n100:getChild("Building"))
  player.press(wardrobe.m_n84:getChild("Pavilion"))
  steps.look(offered and "mod" or "no-mod")
  assert((wardrobe.m_n90:getChild("Pavilion_Straw") ~= nil) == offered, "the mod's look")
  player.press(wardrobe.m_n76)
  game.key("Escape")
  game.frames(60)
end

player.press(menu.m_n47)
local page = steps.window("Wnd_Cosmetics").contentPane
game.frames(10)
steps.look("wardrobe")

local function choose(kind, thing, look)
  player.press(page.m_n100:getChild(kind))
  player.press(page.m_n84:getChild(thing))
  player.press(page.m_n90:getChild(look))
  game.frames(3)
  steps.look(look)
  player.press(page.m_OK)
  game.frames(3)
  assert(not page.m_OK.visible and page.m_n90:getChild(look).m_InUse.selectedIndex == 1, look .. " isn't worn")
  player.press(page.m_n76)
end
choose("Building", "MountainGate", "Gate_Red")
choose("LsAnimal", "LsFox", "Fox_Moon")
choose("Horse", "Item_PaperHorse", "PaperHorse_Crane")
choose("Item", "Item_Sword", "Sword_Frost")
game.key("Escape")
game.frames(60)
assert(not steps.shown("Wnd_Cosmetics"), "the wardrobe stays open")

game.attend(false)
game.new{seed = "valley", size = 96, quiet = true}
local function thing(kind, name) return T.ThingMgr.Instance:GetDef(kind, name) end
local Building, Item = T.g_emThingType.Building, T.g_emThingType.Item
assert(thing(Building, "MountainGate").TexPath:find("gate_red"))
assert(thing(Building, "Building_Tower2").TexPath:find("pagoda_red"), "the tower doesn't go with the gate")
assert(thing(Item, "Item_Sword").TexPath:find("winged%-sword"))
assert(thing(Item, "Item_PaperHorse").Item.Equip.HorseData:GetMod() == "crane")
assert(T.NpcMgr.Instance:GetRaceDef("LsFox").Mod == "moonfox")
assert(thing(Building, "Pavilion").TexPath:find("pavilion_red"), "what nobody chose has changed")
