-- What the orders of a disciple accept as their target.
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map, ui, grid, things = T.World.Instance.map, T.UILogicMgr.Instance, T.GridMgr.Inst, T.ThingMgr.Instance
local people = map.Things:GetPlayerActiveNpcs()
local npc = people[0]
for i = 0, 1 do
  people[i].Practice:AddZhuJi(1e9)
  people[i].Practice:Up2Disciple("Gong_1_Shui", 0)
end
game.run(1)
local function cell(x, y) return npc.Key + x + y * grid.Size end
people[1]:SetPostion(cell(2, 0))
people[2]:SetPostion(cell(3, 0))
things:AddItemThing(cell(4, 0), "Item_Wood", map, 3)
things:AddItemThing(cell(5, 0), "Item_Berry", map, 3)
local tree = map.Things:GetThingAtGrid(cell(6, -1), T.g_emThingType.Plant)
if tree then things:RemoveThing(tree) end  -- one works there
things:AddBuildingThing(cell(6, 0), "DanStove", map, "Item_Wood"):BuildFinish()
local cells = {cell(1, 0), cell(2, 0), cell(3, 0), cell(4, 0), cell(5, 0), cell(6, 0)}

-- Which of these cells each accepts: free ground, a disciple, a mortal, wood, berries, a furnace
local orders = {
  {"EatItem", "....x."}, {"Teach", ".x...."}, {"RefiningDan", ".....x"}, {"Bury", "......"}, {"PaintCharm", "......"},
  {"Attack", ".xx..x"}, {"FollowTarget", ".xx..."}, {"GoFishing", "......"}, {"EatMatItem", "......"},
  {"BrokenNeck", "xxxxx."}, {"RobBodyLow", "..x..."}, {"Npc", ".xx..."}, {"NormalNpcRace", "..x..."},
  {"DieStay", "......"}, {"AbsorbLing_Live", "..x..."}, {"MakePuppet", "......"}, {"MakeSoulCrystal", "..x..."},
  {"SoulCrystalYouPowerUp", "......"}, {"RebornSelf", "......"}, {"BoodShelf", "......"},
}
local wrong = {}
for _, order in ipairs(orders) do
  ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {npc, T.g_emIndividualCommandType[order[1]]})
  local mode, accepted = ui:GetCurMode(), ""
  for _, key in ipairs(cells) do
    mode:DoClickMap(key)
    accepted = accepted .. (mode.canselect and "x" or ".")
  end
  if accepted ~= order[2] then wrong[#wrong + 1] = order[1] .. " accepts " .. accepted end
end
assert(#wrong == 0, table.concat(wrong, "; "))

-- A soul lives on in an animal, but would be lost to its sect in a spirit of the festival or in a young dragon.
for race, houses in pairs{Deer = true, NY_Shuyao = false, MiniLong = false} do
  local body = things:AddNpc(race, cell(1, 0), map, T.g_emFightCamp[race == "MiniLong" and "Player" or "Friend"])
  ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {npc, T.g_emIndividualCommandType.RobBodyHigh})
  ui:GetCurMode():DoClickMap(body.Key)
  assert(ui:GetCurMode().canselect == houses, "one may take the body of " .. race .. ": " .. tostring(not houses))
  things:RemoveThing(body)
end
assert(T.MapRender.Instance.SetWhiteSky == 0, "whoever aims at night is dazzled")

ui:ToDefaultMode()
local listed = T.Wnd_ItemSelectCommon.Instance
T.MapCamera.Instance:LookKey(npc.Key)
game.frames(3)
listed:SelectBind(grid:Grid2Pos(npc.Key))
assert(listed.isShowing)
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {npc, T.g_emIndividualCommandType.Bury})
assert(not listed.isShowing, "what lies on the selected cell covers what the order asks for")
ui:ToDefaultMode()
listed:SelectBind(grid:Grid2Pos(npc.Key))
local workshops = T.Wnd_GameMain.Instance.ProduceMainPanel
workshops:Show()
assert(not listed.isShowing, "what lies on a cell covers the workshops")
workshops:Hide()
listed:SelectBind(grid:Grid2Pos(npc.Key))
T.MapCamera.Instance:LookKey(grid:P2Key(5, 5))
game.frames(3)
assert(not listed.isShowing, "the list of a cell stays where the view has left that cell")
ui:ChangeMode(T.g_emUILogicMode.Build, nil, false, {"Well"})
assert(T.MapRender.Instance.SetWhiteSky == 1, "one builds in the dark")
ui:ToDefaultMode()
assert(T.MainManager.Instance.syspause == 0, "the game stays paused")

-- The chance of tempering that is told comes true.
local sword = things:AddItemThing(cell(1, 1), "Item_Sword", map)
sword.Rate = 6
map:DropItem(things:AddItemThing(0, "Item_SoulCrystalYou", map), cell(2, 1))
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {npc, T.g_emIndividualCommandType.SoulCrystalYouPowerUp})
ui:GetCurMode():DoClickMap(sword.Key)
game.frames(2)
local told = require("player").find(function(element) return element.name == "HeadMsg" end).text
ui:ToDefaultMode()
local tries, done = 300, 0
for _ = 1, tries do
  if sword:SoulCrystalYouPowerUp(0, 0, 1) then done = done + 1 end
  sword.Rate, sword.YouPower = 6, 0
end
local tenths = tonumber(told:match("(%d+) in 10"))
assert(math.abs(done / tries - tenths / 10 - 0.05) < 0.15, ("%d of %d succeed, but: %s"):format(done, tries, told))
