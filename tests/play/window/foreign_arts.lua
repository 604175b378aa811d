-- What the library says of an art of another element is what its study costs and brings, and who puts the art into a
-- treasure loses as much again.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local T = CS.Tolvaran
local map, things, library = T.World.Instance.map, T.ThingMgr.Instance, T.CangJingGeMgr.Instance
local npc = map.Things:GetPlayerActiveNpcs()[0]
local practice = npc.Practice
practice:Up2Disciple("Gong_1_Shui", 6)
practice:AddDivideGodSoul(60)
practice:AddDaoHang(10)
for i, name in ipairs{"RefiningCushion", "BookShelf"} do
  things:AddBuildingThing(npc.Key + 4 * i, name).BuildingState = T.g_emBuildingState.Working
end
library._maxmemorySize = 1000

local function carryOut(order)
  steps.await(order, 900, function()
    for _, need in ipairs{"Food", "Water", "Rest", "Practice"} do npc.Needs:AddNeedValue(T.g_emNeedType[need], 100) end
    return not npc:CheckCommandSingle(order)
  end)
end

local window = T.Wnd_CangJingGeWindow.Instance
for _, case in ipairs{
  {"Esoterica_Huo_Ling", 3},  -- water overcomes fire
  {"Esoterica_Mu_Life", 2},   -- and feeds wood: three quarters of 3
} do
  local name, gain = table.unpack(case)
  assert(library:AddEsoterica(name))
  practice.TreeExp = 100000
  window:ShowOrUpdate({false, 1, npc})
  local info = window.contentPane
  for i = 0, info.m_elist.numItems - 1 do
    if window.showesoshowlist[i] == name then player.press(info.m_elist:getChildAt(i).m_n1) end
  end
  steps.look(name)
  local told = info.m_n38.title
  local price = tonumber(told:match("(%d+)/100000"))
  assert(told:find("→%[color=#%x+%]" .. gain .. "%s*%("), name .. " promises something else: " .. told)
  player.press(info.m_select)
  player.press(info.m_copyall)

  local before, earned = practice.DaoHang, practice.TreeExp_TotalAdd
  carryOut("CangJingGe")
  local paid = 100000 + practice.TreeExp_TotalAdd - earned - practice.TreeExp
  assert(practice:CheckIsLearnedEsoteric(name) and practice.DaoHang == before + gain,
         ("%s brings %d"):format(name, practice.DaoHang - before))
  assert(math.abs(paid - price) < 1, ("%s costs %g, not %d"):format(name, paid, price))

  local ofWays = 24  -- the kind of fusion
  npc:AddCommand("RefiningFabao", {T.g_emItemLable.FightFabao, things:AddItemThing(npc.Key + 1, "Item_Sword"), 1, ofWays, name})
  carryOut("RefiningFabao")
  assert(not practice:CheckIsLearnedEsoteric(name) and practice.DaoHang == before,
         ("%s takes %d with it"):format(name, before + gain - practice.DaoHang))
end
