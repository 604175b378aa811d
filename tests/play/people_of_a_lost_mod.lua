-- A mod that is gone takes nobody with it, and nothing that it did to people stays for ever.
local mods, regions = require "mods", require "regions"
local T = CS.Tolvaran
mods.make("Harbour", {
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="HardyFolk" Parent="NpcBase" Type="Npc"/>
    <ThingDef Name="Item_Anvil" Parent="Item_SysAxe" Type="Item">
      <Item><Equip><ToolModifier>Burden</ToolModifier></Equip></Item>
    </ThingDef>
    <ThingDef Name="StoneTub" Parent="BathTub" Type="Building">
      <Building><WorkModifier>Burden</WorkModifier></Building>
    </ThingDef>
  </List></ThingDefs>]],
  ["Settings/Npc/Race/it.xml"] = [[<RaceDefs><List>
    <RaceDef Name="Human" Parent="Human"><Template>HardyFolk</Template></RaceDef>
  </List></RaceDefs>]],
  ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List><Modifier Name="Burden">
    <Duration>-1</Duration><Sync>1</Sync><Properties><li Name="MoveSpeed" AddP="-0.4"/></Properties>
  </Modifier></List></ModifierDefs>]],
  ["Settings/Outspread/Region/it.xml"] = [[<Defs><List>
    <Def Name="Harbour" Parent="OurPlace"><ClickPlace>Place_OldSchool</ClickPlace></Def>
  </List></Defs>]],
})
mods.use("Harbour")
regions.begin(6)
local map, things = T.World.Instance.map, T.ThingMgr.Instance
local agent = regions.worker()
local bearer = regions.worker(agent)
local bather = regions.worker(agent, bearer)
regions.settle("Harbour", agent)
local function burdened(npc) return npc.PropertyMgr:FindModifier("Burden") ~= nil end
bearer:EquipItem(things:AddItemThing(0, "Item_Anvil"))
local tub = things:AddBuildingThing(map:GetWalkableAround(bather.Key, 9, true, 3), "StoneTub", map, "Item_Wood")
tub:BuildFinish()
for key in pairs(tub.m_mapWorkSpace) do bather:JumpInBuilding(tub, key) end
assert(burdened(bearer) and burdened(bather))

local people = map.Things:GetPlayerActiveNpcs().Count
local agentId, bearerId, batherId = agent.ID, bearer.ID, bather.ID
mods.use()
game.load(game.save "harbour")
local function person(id) return T.ThingMgr.Instance:FindThingByID(id) end
agent, bearer, bather = person(agentId), person(bearerId), person(batherId)
assert(T.World.Instance.map.Things:GetPlayerActiveNpcs().Count == people, "people are gone")
assert(T.SchoolMgr.Instance.Created, "the sect has perished")
bearer.Equip:UnEquipAll()
bather:JumpOutFromBuilding()
game.run(2)
assert(not burdened(bearer), "a tool that was taken off still weighs")
assert(not burdened(bather), "whoever has left a building still feels it")
assert(agent.AtG and agent.OutsType == 0 and agent.Camp == T.g_emFightCamp.Player, "nobody comes home from a lost region")

-- The region waits for another agent.
mods.use("Harbour")
game.load(game.save "without")
local region = regions.manager():GetRegion "Harbour"
assert(region.IsOpen and region.HasAgent and not region.UnionData.Agent)
assert(person(bearerId).def.Name == "HardyFolk")
regions.manager():ChangeRegionPM(person(bearerId), "Harbour")
regions.leaves(person(bearerId))
regions.hurry(person(bearerId))
assert(region.UnionData.Agent == person(bearerId))
game.run(5)

-- A slip in an update of the mod makes animals of its people.
local function moonFolk(parent)
  mods.make("Moon", {["Settings/Npc/Race/it.xml"] = ([[<RaceDefs><List>
    <RaceDef Name="MoonFolk" Parent="%s"/>
  </List></RaceDefs>]]):format(parent)})
  mods.use("Moon")
end
moonFolk("Human")
game.load(game.save "moon")
for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do npc.RaceDefName = "MoonFolk" end
people = T.World.Instance.map.Things:GetPlayerActiveNpcs().Count
moonFolk("Rabbit")
game.load(game.save "rabbits")
assert(T.World.Instance.map.Things:GetPlayerActiveNpcs().Count == people and T.SchoolMgr.Instance.Created)
