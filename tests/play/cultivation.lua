-- A new disciple meditates until it comes to a neck of its method, and breaks through when it is told to.
game.new{seed = "valley", size = 96}
game.run(1)
game.lua([[
  T = CS.Tolvaran
  npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  npc.Practice:Up2Disciple("Gong_1_Shui")
]])
local function untilIt(holds, seconds)
  for _ = 1, seconds / 10 do
    if game.lua("return " .. holds) then return end
    game.run(10)
  end
  error("never: " .. holds)
end
untilIt("npc.Practice.StageValue > 0", 200)
untilIt("npc.Practice.TouchNeck", 2000)
game.lua("npc:AddCommand('BrokenNeck', {npc.Key})")
untilIt("npc.Practice.StageIndex == 1 or npc.Practice.NeckTryCount > 0", 300)
