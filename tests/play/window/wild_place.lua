-- Two disciples enter a wild place, kill its wolf, wear its hat and bag its ore. The place remembers it.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
local Place = "Place_BigBamboo"
trips.station(Place, ids)

game.attend()
local function screen() return T.Wnd_GameMain.Instance.UIInfo end
player.press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
local world = steps.window("Wnd_World").contentPane
player.press(world.m_map.m_Places:getChild(Place))
player.press(world.m_lilianpos.m_beginatk)
local party = steps.window("Wnd_SelectNpc4Map").contentPane
assert(party.m_n25.childCount == 2 and not party.m_n27.enabled)
for i = 0, 1 do
  player.press(party.m_n25:getChildAt(i))
  player.press(party.m_n65)
end
steps.look("party")
player.press(party.m_n27)
steps.look("question")
steps.confirm()
trips.arrive()
steps.look("arrived")

local first, second = trips.again(ids[1]), trips.again(ids[2])
local wolf, hat, ore = trips.ofRace("JYWolf")[1], trips.items("Item_BambooHat")[1], trips.items("Item_SilverRock")[1]
local function fogOverClearing() return T.World.Instance.map:IsInDark(trips.cell(35, 39)) end
assert(wolf and hat and ore and fogOverClearing())
for _, npc in ipairs{first, second} do
  trips.strengthen(npc)
  npc:AddCommand("MoveTo", {trips.cell(32, 30)})
end
trips.await("the clearing is seen", function() return first.Key == trips.cell(32, 30) or wolf.FightBody.IsFighting end)
first:FightWith(wolf)
second:FightWith(wolf)
game.run(1)
trips.lookAt(wolf, "fight")
player.press(screen().m_back)
assert(screen().m_cantback.visible)
steps.look("refused")
steps.confirm()
trips.kill(wolf)
trips.readStory("wolf")
trips.await("the fight is over", function() return not T.FightMapMgr.Instance:CheckCanBack2School() end)

hat:PickUp()
first:EquipItem(hat)
trips.order(second, "拾取", ore)
trips.await("both are taken", function() return hat.EquipByWho == first.ID and not ore.AtG end)
trips.lookAt(first, "taken")
T.FightMapMgr.MainMap.GameSpeed = T.Wnd_GameSpeedBtn.TopSpeed
local sneaking = first:GetProperty("NpcFight_SneakValue")
player.press(screen().m_back)
steps.confirm()
player.waitUntil("the party to be home", function()
  return T.FightMapMgr.MainMap == nil and T.Wnd_GameMain.HasInstance and T.MainManager.Instance.playerpause
end, 3000)
steps.look("home")
T.MainManager.Instance:Play(1, false)
game.run(1)
assert(require("colony").isTold(114), "nobody says why the clock has gone back")

local function silver()
  local count = 0
  for _, item in ipairs(trips.items("Item_SilverRock")) do count = count + (item.AtG and item.Count or 0) end
  return count
end
game.save("between")
game.load("between")
trips.await("the ore is put down", function() return silver() == 12 end, 1500)
trips.await("both are home, and that they are on their way is no news", function()
  return #T.PlacesMgr.Instance.MapExplors == 0 and not require("colony").isTold(114)
end)
local hats = trips.items("Item_BambooHat")
assert(#hats == 1 and hats[1].EquipByWho == ids[1])
assert(sneaking > 0 and trips.again(ids[1]):GetProperty("NpcFight_SneakValue") == sneaking, "the hat doesn't count once")

trips.go(Place, {ids[2]})
assert(#trips.ofRace("JYWolf") == 0 and #trips.items("Item_BambooHat") == 0 and #trips.items("Item_SilverRock") == 0)
assert(not fogOverClearing(), "the fog has closed")
trips.leave()

-- Of two who stand near a villager, the one who knows how to talk asks. Whoever leaves without a word can ask again.
local guest, speaker = trips.go("Place_FertileField1", ids)
local villager = trips.npcs(function(npc) return npc.TalkStory == "Talk_Villager" end)[1]
guest:SetPostion(villager.Key + 1)
speaker:SetPostion(villager.Key + 3)
speaker.PropertyMgr.BaseData:SetBaseValue(T.g_emNpcBasePropertyType.Charisma, 9)
game.run(1)
game.key("Space")  -- in the evening he walks to his bed, out of earshot
trips.order(villager, "打听")
assert(steps.window("Wnd_StorySelect").UIInfo.m_who.text == speaker.Name)
game.frames(120)
game.key("Escape")
player.waitUntil("the story is left", function() return not steps.shown("Wnd_StorySelect") end, 120)
trips.order(villager, "打听")
assert(#trips.readStory("villager") > 0)
