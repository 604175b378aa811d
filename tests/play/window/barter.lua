-- Goods change hands through the windows: with a travelling trader, as a present, and with a sect.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(5)
T.SchoolMgr.Instance:CreateSchool()
local map, trade = T.World.Instance.map, T.TradeMgr.Instance
local npc = trade.WalkTrader:AddTraderNpcOnly("first")

local function open() T.Wnd_SchoolTrade.Instance:ShowWalkTrader("first", npc) end
open()
assert(not steps.shown("Wnd_SchoolTrade"), "trade without a trade area")
steps.confirm()

local screen, home = T.Wnd_GameMain.Instance, map.Things:GetPlayerActiveNpcs()[0].Key
T.MapCamera.Instance:LookKey(home)
player.press(screen:GetMainMenuBtn("Building"))
local function choose(caption) player.press(player.captioned(caption, screen.UIInfo.m_MainList)) end
choose("区划")
choose("交易区")
player.dragCells(home + 2, home + 5 + 3 * map.Size)
steps.look("area")
player.confirmOnMap()
screen:CloseBuild()
local area = assert(T.AreaMgr.Instance:GetAreas("Trade")[0])
for _, key in pairs(area.m_lisGrids) do -- what the first disciples have brought lies here
  local lying = map.Things:GetThingAtGrid(key, T.g_emThingType.Item)
  if lying then T.ThingMgr.Instance:RemoveThing(lying) end
end
game.run(0.2)
local function put(name, count, cell) map:DropItem(T.ThingMgr.Instance:AddItemThing(0, name, map, count, false), area.m_lisGrids[cell]) end
put("Item_LingStone", 900, 0)
put("Item_Cloth", 20, 1)
put("Item_Drug", 10, 2)
local function inArea(name)
  local count = 0
  for _, key in pairs(area.m_lisGrids) do
    local thing = map.Things:GetThingAtGrid(key, T.g_emThingType.Item)
    if thing and thing.def.Name == name then count = count + thing.Count end
  end
  return count
end
local function row(list, name)
  local found = assert(list:getChild(name), name .. " isn't listed")
  list.scrollPane:scrollToView(found)
  return found
end
local function cheapGood(list)
  local best, least
  for i = 0, list.childCount - 1 do
    local name, stock = list:getChildAt(i).name, tonumber(list:getChildAt(i).m_desc.text)
    if name and name:find("^Item_") and name ~= "Item_LingStone" and inArea(name) == 0 and stock > 1 then
      local price = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, name).Rate
      if not best or price < least then best, least = name, price end
    end
  end
  return best
end

npc:AddCommand("MoveToTrade")
for _ = 1, 200 do -- somebody walks over to the trader
  if steps.shown("Wnd_SchoolTrade") then break end
  pcall(game.run, 1) -- fails once the window holds the game still
end
local ui = steps.window("Wnd_SchoolTrade").contentPane
local good = cheapGood(ui.m_leftitem)
player.press(row(ui.m_leftitem, good))
local stock = row(ui.m_leftitem, good).m_desc.text
player.write(ui.m_Counttxt, "9x999")
assert(ui.m_Counttxt.text == stock, "more than there is: " .. ui.m_Counttxt.text)
player.press(ui.m_n60)
assert(ui.m_leftselect.childCount == 0)
player.press(ui.m_n56)
player.press(row(ui.m_leftitem, good))
player.press(ui.m_yes)
assert(inArea(good) == 0 and ui.showing, "given away for nothing")
player.press(row(ui.m_rightitem, "Item_Cloth"))
player.press(ui.m_n56)
player.write(row(ui.m_rightselect, "Item_Cloth").m_n1.m_title, "5")
player.press(ui.m_n62)
assert(ui.m_buyvalue.text == ui.m_salevalue.text, ui.m_buyvalue.text .. " against " .. ui.m_salevalue.text)
local function stones(list) return list:getChild("Item_LingStone") and tonumber(list:getChild("Item_LingStone").m_n1.text) or 0 end
local purse = 900 + stones(ui.m_leftselect) - stones(ui.m_rightselect)
player.press(row(ui.m_rightitem, "Item_Drug"))
steps.look("trader")
player.press(ui.m_yes)
assert(not steps.shown("Wnd_SchoolTrade"))
assert(inArea(good) == 2 and inArea("Item_Cloth") == 15 and inArea("Item_LingStone") == purse and purse ~= 900)

-- A sect trades only after a present.
trade.SchoolTrade:Get(2):FindLeader().like = {"Item_Drug"}
T.Wnd_World.Instance:ShowOrUpdate()
local world = steps.window("Wnd_World").contentPane
local function chance() return T.World.Seed .. "/" .. T.EsotericaMgr.Instance.m_mapEsoterica.Count end
local leader = trade:GetSchoolTrade(2):FindLeader()
local before = chance()
leader.name = "as other mods had it"
player.press(world.m_map.m_Places:getChild("Place_Seat2"))
assert(chance() == before, "a look at the leader changes what comes next")
local place = world.m_lilianpos
assert(player.captioned(T.JianghuMgr.Instance:GetJHNpcName(leader.lseed), place), "one can't ask for him by that name")
assert(not place.m_gotrade.showing)
player.press(place.m_gobaishan)
local gift = steps.window("Wnd_SchoolGiveGift").contentPane
assert(gift.m_yes.greyed, "an empty gift looks ready")
leader.like:Insert(0, "Item_Drug")
player.press(row(gift.m_rightitem, "Item_Drug"))
player.press(gift.m_n48)
steps.look("gift")
assert(not gift.m_yes.greyed, "a gift that was laid in seems to be missing")
player.press(gift.m_yes)
assert(inArea("Item_Drug") == 0)
assert(trade:GetSchoolTrade(2).FriendPoint == 2, "the leader wished for this")
steps.look("thanks")
assert(gift.m_rightselect.childCount == 1 and not gift.m_yes.showing, "what was given is gone from sight")
player.press(gift.m_no)
steps.look("sect")
for _, count in ipairs{"Few", "Some", "Many"} do trade:GetTradeCount(count).BuyCount.ExchangeLimit = 1 end
player.press(place.m_gotrade)
ui = steps.window("Wnd_SchoolTrade").contentPane

player.press(row(ui.m_leftitem, trade:GetSchoolTrade(2).gongs[0]))
player.press(ui.m_n56)
player.press(ui.m_yes)
assert(ui.m_npctalk.text == trade:GetTalkDef("Courteous").NoEnoughFriendPoint.Talks[0], "a method without favours")
player.press(ui.m_n54)
player.press(row(ui.m_leftitem, "_RentMan"))
player.press(ui.m_n56)
good = cheapGood(ui.m_leftitem)
player.press(row(ui.m_leftitem, good))
assert(player.find(function(entry)
  return (entry.text or ""):find(T.TFMgr.Get("一笔交易最多{0}件。", {1}), 1, true)
end, ui), "nobody says that one deal takes one only")
player.press(ui.m_n56)
player.press(ui.m_try)
steps.look("too-little")
local function missing() return tonumber(ui.m_answer.text:match(player.beginning("还差{0}灵石") .. "(%d+)")) end
local price = missing()
player.press(row(ui.m_rightitem, "Item_LingStone"))
player.press(ui.m_n56)
local function offer(stones)
  player.write(ui.m_Counttxt, tostring(math.floor(stones)))
  player.press(ui.m_try)
  return ui.m_answer.text or ""
end
assert(offer(price) == "", "what is said to be missing isn't enough")
assert(offer(price - 1) ~= "" and missing() == 1, "more is said to be missing than is")
local answer = offer(price / 2)
assert(missing() < price, "what is offered doesn't count")
player.press(ui.m_n59)
assert(ui.m_answer.text and ui.m_answer.text ~= answer, "an answer to what is offered no longer")
player.press(ui.m_try)
steps.look("sect-trade")
local praise = ui.m_answer.text
assert(praise == T.TFMgr.Get("所出是所值的两倍以上"), "far too much, and all that is said: " .. tostring(praise))
player.press(ui.m_n59)
assert(ui.m_answer.text == praise, "a press that changes nothing outdates the answer")
local paid = stones(ui.m_rightselect)
player.press(ui.m_yes)
assert(inArea(good) == 1 and inArea("Item_LingStone") == 0 and ui.m_close.showing)
assert(trade:GetSchoolTrade(2).FriendPoint == 1 and ui.m_leftselect.childCount == 2, "the deal is gone from sight")
for _, side in ipairs{ui.m_rightselect, ui.m_rightitem} do
  for _ = 1, 2 do player.press(row(side, "Item_LingStone")) end
end
assert(stones(ui.m_rightselect) == paid and not ui.m_n59.showing, "what was agreed can still be changed")
steps.look("done")

put("Item_LingStone", 600, 9)
player.press(ui.m_close)
assert(ui.m_leftselect.childCount == 0 and not ui.m_leftitem:getChild("_RentMan"), "a second helper")
local sword = player.find(function(entry) return entry.text == T.TFMgr.Get("{0:N0}天", {10}) end, ui.m_leftitem).parent
ui.m_leftitem.scrollPane:scrollToView(sword)
player.press(sword)
player.press(ui.m_n56)
player.press(row(ui.m_rightitem, "Item_LingStone"))
player.press(ui.m_n59)
steps.look("loan")
player.press(ui.m_yes)
assert(inArea("FightFaBao") == 1 and trade:GetSchoolTrade(2).RentFB == 1, "no treasure on loan")
for _ = 1, 3 do game.key("Escape") end
assert(not steps.shown("Wnd_World"))

game.run(12)
game.load(game.save("gifts"))
assert(T.Wnd_SchoolTrade.IsSchoolUseable(2) and not T.Wnd_SchoolTrade.IsSchoolUseable(1), "the present is forgotten")

-- The borrowed disciple goes home when the days are over.
local helper
for _, other in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Npc)) do helper = other.IsRent and other or helper end
assert(helper.IsDisciple and helper.IsPlayerThing)
helper:RemoveModifier("Modifier_WaitLeave")
helper.JobEngine:InterruptJob("the days are over")
game.run(200)
assert(T.TradeMgr.Instance:GetSchoolTrade(2).RentMan == 0, "the helper stays")

-- A borrowed treasure that is lost costs a favour.
for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do helper = item.IsRent and item or helper end
T.ThingMgr.Instance:RemoveThing(helper)
game.run(2)
local sect = T.TradeMgr.Instance:GetSchoolTrade(2)
assert(sect.RentFB == 0 and sect.FriendPoint == 0)
