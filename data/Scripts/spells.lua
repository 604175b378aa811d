-- Cold water puts out the fires over which it flies.
GameMain:GetMod("_SkillScript"):Quiet("quench").FlyCheck = function(_, _, cells, caster)
  local fires, Fire = caster and caster.map.Spread, CS.Tolvaran.g_emSpreadKind.Fire
  for _, cell in pairs(fires and cells or {}) do
    if fires:GetSpreadPower(cell, Fire) > 0 then fires:SetSpread(cell, Fire, 0) end
  end
end
