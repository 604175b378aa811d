-- A disciple is sent from the map of the world, finds a new place and brings something home; another is called back.
local player, steps, cultivators = require "player", require "steps", require "cultivators"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(5)
local places, people = T.PlacesMgr.Instance, T.World.Instance.map.Things:GetPlayerActiveNpcs()
local first, second = people[0], people[1]
for _, npc in ipairs{first, second} do npc.Practice:Up2Disciple("Gong_1_Shui", 0) end
T.SchoolMgr.Instance:CreateSchool()
T.MapStoryMgr.Instance:AddSecret(1, false, "Place_BigBamboo")
T.MapStoryMgr.Instance.lisSecrets[0].End = 99999 -- its story gives herbs
game.frames(2)

local function openMap()
  player.press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
  return steps.window("Wnd_World").contentPane
end
local function wait(what, done) cultivators.runUntil(what, 3000, done, 10) end

local ui = openMap()
local function button(place) return ui.m_map.m_Places:getChild(place) end
steps.look("map")
assert(button("Place_BigBamboo").m_icon.width > 10, "a place has no picture")
assert(not button("Place_Desert"), "an unknown place is shown")
assert(button("OurPlace").text == T.SchoolMgr.Instance.Name, "our place doesn't bear the sect's name")
local x = player.placeOf(button("OurPlace"))
player.drag(200, 400, 260, 400)
assert(math.abs(player.placeOf(button("OurPlace")) - x - 60) < 2, "the map doesn't follow the mouse")

player.press(ui.m_bnt_miwen)
player.press(ui.m_miwenlist:getChildAt(0))
steps.look("secret")
player.press(ui.m_lilianpos.m_goexp)
steps.pick("Wnd_SelectNpc", first.Name)
steps.look("how-often")
steps.window("Wnd_Message"):Close()
assert(not first:CheckCommandSingle("GoMapExplore"), "a question without an answer sends somebody out")
player.press(ui.m_lilianpos.m_goexp)
steps.pick("Wnd_SelectNpc", first.Name)
steps.confirm()
local leaves = player.beginning("这就动身前往{0}")
assert(player.find(function(e) return (e.text or ""):find(leaves, 1, true) end), "a journey begins without a word")
player.press(button("Place_Halvik_JinDing"))
second.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobIdle", nil, {30, "", "asleep"}))  -- no order ends it
local tired = people[2]
tired.Practice:Up2Disciple("Gong_1_Shui", 0)
tired.Needs:AddNeedValue(T.g_emNeedType.Rest, -100)
tired:AddCommand("GoMapExplore", {"Place_BigBamboo", false, 1})
tired.JobEngine:ClearJob()
player.press(ui.m_lilianpos.m_gostay)
steps.pick("Wnd_SelectNpc", second.Name)
player.press(ui.m_npcs)
steps.look("leaving")
assert(ui.m_leaving.text:find(second.Name .. "[^\n]*asleep"), "what delays a journey isn't told: " .. ui.m_leaving.text)
assert(ui.m_leaving.text:find(tired.Name, 1, true), "a traveller isn't named")
assert(not ui.m_leaving.text:find(tired.Name .. "[^\n]*" .. leaves), "who must rest first is about to leave")
tired:CheckCommandSingle("GoMapExplore"):FinishCommand()
for _ = 1, 2 do game.key("Escape") end  -- the place, the map
assert(not steps.shown("Wnd_World"))

wait("both to have left", function() return places:IsInExplore(first.ID) and places:IsInExplore(second.ID) end)
game.run(250)
ui = openMap()
local function nameOf(npc)
  return player.find(function(label) return label.text == npc.Name end, ui.m_map.m_Npcs).m_title
end
local function checkNames(travellers)
  local names = {}
  for i = 0, ui.m_map.m_Places.childCount - 1 do
    local place = ui.m_map.m_Places:getChildAt(i)
    if place.m_HideName and place.m_HideName.selectedIndex == 0 then names[#names + 1] = place.m_title end
    if place.m_NewPlace and place.m_NewPlace.selectedIndex == 1 then names[#names + 1] = place:getChild("newMark") end
  end
  for _, npc in ipairs(travellers) do
    local name = nameOf(npc)
    for _, other in ipairs(names) do
      assert(not player.covers(name, other), (other.text or "a mark") .. " lies over " .. name.text)
    end
    names[#names + 1] = name
  end
end
checkNames{first, second}
player.press(ui.m_npcs)
local entry = player.find(function(label) return label.text == second.Name end, ui.m_renyuanlist).parent
for _, trip in pairs(places.MapExplors) do
  if trip.NpcID == second.ID then
    assert(trip.Stage == 0, "the camp is reached too soon for this test")
    local untilThere = T.GameDefine.Time2String(trip.NeedTime - trip.StageP, true)
    assert(entry.m_time.text == untilThere, "who is to camp comes back after " .. entry.m_time.text)
  end
end
player.press(entry)
steps.look("travellers")
player.press(ui.m_callbacknpc)
assert(ui.m_doing.text == T.TFMgr.Get("返回中"))
game.key("M")
assert(not steps.shown("Wnd_World"), "its key doesn't close the map")

local function herbs()
  local count = 0
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.AtG and item.def.Name == "Item_Herb" then count = count + item.Count end
  end
  return count
end
local before = herbs()
wait("both to be home", function() return places.MapExplors.Count == 0 end)
assert(not first.IsHide and not second.IsHide)
assert(places:GetPlaceData("Place_Halvik_JinDing").ArrivedCount == 0, "not called back")
assert(not places:IsLocked("Place_OldSchool") or not places:IsLocked("Place_FertileField") or not places:IsLocked("Place_Seat12"))
wait("the finds to be put down", function() return herbs() > before end)
assert(T.AllIllustratedHandMgr.Instance:GetLighten(T.IllHandType.Tessvar, T.IllHandLabel.Place, "Place_BigBamboo") == 1)

places:UnlockAll()
ui = openMap()
player.point(200, 400)
game.wheel(-5)
steps.look("all")
player.press(button("Place_DaLiangCity"))
steps.look("neighbours")
player.press(ui.m_lilianpos.m_n480.m_n63:getChildAt(ui.m_lilianpos.m_n480.m_n63.selectedIndex - 1))
assert(ui.m_lilianpos.m_frame.text ~= places:GetPlaceDef("Place_DaLiangCity").DisplayName, "the neighbour isn't shown")
game.key("Escape")
game.key("Escape")

local party = {first, second, tired}
for _, npc in ipairs(party) do
  npc.Practice:Up2Disciple("Gong_1_Shui", 0)
  npc.Needs:AddNeedValue(T.g_emNeedType.Rest, 100)
  npc:AddCommand("GoMapExplore", {"Place_DaLiangCity", false, 1})
  npc.JobEngine:ClearJob()
end
wait("the party to have left", function()
  for _, npc in ipairs(party) do if not places:IsInExplore(npc.ID) then return false end end
  return true
end)
game.run(100)
ui = openMap()
steps.look("party")
checkNames(party)
local function heightOf(npc) return select(2, player.placeOf(nameOf(npc))) end
table.sort(party, function(one, other) return heightOf(one) < heightOf(other) end)
for i, npc in ipairs(party) do
  assert(i == 1 or heightOf(npc) - heightOf(party[i - 1]) < 30, "the names of a party are scattered")
  player.press(nameOf(npc))
  assert(ui.m_npcname.text == npc.Name, "a name in the stack leads to " .. ui.m_npcname.text)
  ui.m_npc.visible = false
end

-- Whoever camps stands beside the place, and hides nobody.
for _, trip in pairs(places.MapExplors) do trip.Stage = 1 end
game.key("M")
ui = openMap()
steps.look("camp")
checkNames(party)
local taken = {button("Place_DaLiangCity")}
for _, npc in ipairs(party) do
  local marker = nameOf(npc).parent
  for _, other in ipairs(taken) do assert(not player.covers(marker, other), npc.Name .. " can't be seen") end
  taken[#taken + 1] = marker
end
