-- Whom an attack at a place is meant for.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local caster, friend, enemy = people[0], people[1], people[2]
for _, npc in ipairs{friend, enemy} do npc:SetPostion(caster.Key) end
enemy:SetCamp(T.g_emFightCamp.Enemy)
local at = caster.Pos
local chest, beside = T.Vector3(at.x, at.y + 0.5, 0), T.Vector3(at.x + 0.7, at.y + 0.5, 0)
assert(T.GameUlt.GetAttackTargetByPos(chest, caster) == enemy, "enemies come first")
assert(T.GameUlt.GetAttackTargetByPos(chest, enemy) ~= enemy, "the caster comes last")
assert(T.GameUlt.GetAttackTargetByPos(beside, caster) == nil)
assert(T.GameUlt.GetAttackTargetByPos2(beside, caster) == enemy, "the wider form doesn't reach")
