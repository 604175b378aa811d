-- How long the windows of a thinking animal take to open, with its head full.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
local map, evolution = T.World.Instance.map, T.HumanoidEvolutionMgr.Instance
local rabbit = T.ThingMgr.Instance:AddNpc("Rabbit", map.BornCenter, map, T.g_emFightCamp.Player)
rabbit:QiZhi()
evolution:AddThink(rabbit, "Joy", 0, false)
for _ = 1, 8 do
  rabbit.A2H.thinkFrags:Add(evolution:CreateThink("Rabbit"))
  local insight = evolution:Frag2FinalNode("Joy", "Fire", "Snow")
  rabbit.A2H:AddThinkFinal(insight)
  rabbit.A2H:AddThinkAgg(insight.aggregates[0])
end

local function measure(name, open)
  local start = os.clock()
  open()
  print(("figure %s %f"):format(name, (os.clock() - start) * 1000))
  game.frames(2)
end
T.Wnd_NpcInfo.Instance:ShowOrUpdate{rabbit, 0}
game.frames(2)
measure("animal_page", function()
  T.Wnd_NpcInfo.Instance:ShowOrUpdate{rabbit, 3}
  T.Wnd_NpcInfo.Instance:OnUpdate()
end)
measure("thoughts_window", function() T.Wnd_A2HCreateAgg.ShowNpc(rabbit) end)
