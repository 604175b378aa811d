-- A script never ends while the game puts back what a call has changed, where C++ allows no error. Only the script is
-- ended: everything is put back, and the game goes on.
local mods = require "mods"
local T = CS.Tolvaran
mods.make("Guests", {
  ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List><Modifier Name="Worn_Guests" Parent="Lasting">
    <DisplayName>Garland</DisplayName><LuaClassName>Garland</LuaClassName></Modifier></List></ModifierDefs>]],
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Garland" Parent="ItemBase" Type="Item">
    <ThingName>Garland</ThingName><MaxStack>1</MaxStack><Tags><Tag Name="_WearAble" Level="1"/></Tags>
    <Item Kind="Equipment" Lable="Hat"><Equip><Modifier>Worn_Guests</Modifier></Equip></Item></ThingDef></List></ThingDefs>]],
  ["Scripts/it.lua"] = [==[
    local Guests, T = GameMain:NewMod("Guests"), CS.Tolvaran
    local function hang() while HANGS do end end
    GameMain:GetMod("_ModifierScript"):Class("Garland").Enter = hang
    GameMain:GetMod("_LogicMode").purposes.Guests = {enter = function() end, fits = function() return true end, apply = function() end}
    function Guests:OnStep()
      if not HEARS then
        HEARS = true
        T.EventMgr.Instance:RegisterEvent(T.g_emEvent.GameSpeedChange, hang)
      end
      local act = TODO
      TODO = nil
      if act then act() end
    end
    function COPY()
      HANGS = true
      T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]:GetRealClone()
    end
    function CHOOSE()
      world:EnterUILuaMode("Guests")
      HANGS = true
      T.UILogicMgr.Instance:ToDefaultMode()
    end
  ]==]})
mods.use("Guests")
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local map, ui = T.World.Instance.map, T.UILogicMgr.Instance
local npc = map.Things:GetPlayerActiveNpcs()[0]
npc:EquipItem(T.ThingMgr.Instance:AddItemThing(0, "Item_Garland", map, 1))
local function wears() return npc.PropertyMgr:HasModifier("Worn_Guests") end
assert(wears())
game.noErrors()

for _, act in ipairs{"COPY", "CHOOSE"} do
  local result = game.apart{seconds = 60, goesOn = true, run = function()
    game.secondsOfMod(0.5)
    game.lua("TODO = " .. act)
    game.run(0.5)
    assert(game.errors():find("Guests/Scripts/it.lua:%d+: the scripts keep the game waiting"), "nobody tells whose fault it is")
    assert(wears(), "what was taken off for the copy stays so")
    ui:leaveMode()
    game.run(1)
  end}
  assert(result.ending == "", act .. ": " .. result.ending)
end
