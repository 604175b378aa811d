-- Each thing has its English name and description, also where it inherits them.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
local missing = {}
for _, defs in pairs(T.ThingMgr.s_mapThingDefs) do
  for name, def in pairs(defs) do
    if ((def.ThingName or "") .. (def.Desc or "")):find("[\xE4-\xE9]") then missing[#missing + 1] = name end
  end
end
assert(#missing == 0, "still Chinese: " .. table.concat(missing, ", "))
