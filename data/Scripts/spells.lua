-- What skills do besides their damage. Their definitions name these classes.
local T = CS.Tolvaran
local Skills = GameMain:GetMod("_SkillScript")

-- Cold water puts out the fires over which it flies.
Skills:Quiet("quench").FlyCheck = function(_, _, cells, caster)
  local fires, Fire = caster and caster.map.Spread, T.g_emSpreadKind.Fire
  for _, cell in pairs(fires and cells or {}) do
    if fires:GetSpreadPower(cell, Fire) > 0 then fires:SetSpread(cell, Fire, 0) end
  end
end

for name, state in pairs{
  roots = "Art_Rooted", slows = "Art_Slowed", staggers = "Art_Staggered", numbs = "Art_Numb", exposes = "Art_Exposed",
  hushes = "Art_Hushed",
} do
  Skills:Quiet(name).FightBodyApply = function(_, _, body)
    if body.Npc and body.Npc.IsValid and not body.Npc.IsDeath then body.Npc:AddModifier(state) end
  end
end

-- A sweeping blow also hits those beside its target.
Skills:Quiet("sweeps").FightBodyApply = function(_, def, body, caster)
  local Reach, fights = 1.6, T.FightMgr.Instance
  if not body.BindThing or not caster then return end
  for _, other in pairs(fights:GetFightBodyByRadius(caster.Camp, def.TargetCamp, body.BindThing.ViewPos, Reach)) do
    if other ~= body and other.IsFighting and other.BindThing then fights:MeleeDamage(other, caster, def, true) end
  end
end

-- A part of what it costs comes back.
Skills:Quiet("drains").FightBodyApply = function(_, def, _, caster) caster:AddLing(def.LingCost * 0.4) end

-- The bad moods that a tempered body has swallowed turn into the fire of anger, and are gone.
Skills:Quiet("fury").Cast = function(_, _, caster)
  local body = caster.Practice.BodyPracticeData
  if not body or not body.BadMoods then return end
  body:ApplyAngerFire()
  body.BadMoods:Clear()
end
