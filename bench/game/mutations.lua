-- What mutations cost: tolvaran --pictures --headless bench/game/mutations.lua
local village, mutations = require "village", require "mutations"
local T = CS.Tolvaran

local function seconds(work)
  local began = os.clock()
  work()
  return os.clock() - began
end
local function opening(name, window)
  local shown
  local took = seconds(function()
    shown = T.Stage.Get():ShowWindow(window)
    game.frames(1)
  end) - seconds(function() game.frames(1) end)
  print(("figure %s %.1f"):format(name, 1000 * took))
  shown:Hide()
end

mutations.start{"TaiShi"}
village(100)
game.run(30)
local start = game.save("start")
local function living(withCards)
  game.load(start)
  mutations.mgr().SkipShowUI = true
  local conditions = T.MutationMgr.m_MutationConditionDefLoader.Keys
  for i = 1, withCards and 40 or 0 do
    mutations.mgr():AddDebugCard("Deep", "Unstable", conditions[i], "Mutation_Effect_Debug")
  end
  return seconds(function() game.run(120) end)
end
local without = living(false)
print(("figure cost %.1f"):format(100 * (living(true) / without - 1)))
opening("choice", "Wnd_MutationMain")
opening("overview", "MutationCardDetailWindow")
