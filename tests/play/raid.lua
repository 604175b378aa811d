-- Raiders find their way through the fog and come to blows with the people.
game.new{seed = "valley", size = 96}
game.run(5)
local T = CS.Tolvaran
assert(T.GameEventMgr.Instance:TriggerEvent(11301))
local raider
for _ = 1, 30 do
  pcall(game.run, 5)  -- raids pause the game
  T.MainManager.Instance:Play(1, false)
  local all = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Npc)
  for i = 0, all.Count - 1 do
    if all[i].IsEnemyThing and all[i].EnemyType == T.g_emEnemyType.Attacker then raider = all[i] end
  end
  if raider and raider.HealthValue < 1 then return end
end
error(raider and "no blows" or "no raider")
