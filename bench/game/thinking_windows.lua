-- How long the windows of a thinking animal take to open, with its head full.
local figures = require "figures"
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

T.Wnd_NpcInfo.Instance:ShowOrUpdate{rabbit, 0}
game.frames(2)
figures.first("animal_page", function()
  T.Wnd_NpcInfo.Instance:ShowOrUpdate{rabbit, 3}
  T.Wnd_NpcInfo.Instance:OnUpdate()
end)
figures.first("thoughts_window", function() T.Wnd_A2HCreateAgg.ShowNpc(rabbit) end)
