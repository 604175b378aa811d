-- A mod's next version gives a region one place more, or one less: what a branch has built stands where it stood.
local mods, regions = require "mods", require "regions"
local POINT = regions.POINT
local file = "Outspread/Region/regions.xml"
local text = mods.read(file)
local first = '<li Point="Point_Field" Place="Place_FertileField1" />'
local function make(name, change)
  local changed, count = text:gsub(first, change)
  assert(count == 1)
  mods.make(name, {["Settings/" .. file] = changed})
end
make("Fewer", "")
make("More", '<li Point="Point_Cliff" />' .. first)
mods.use()

regions.begin(4)
local mgr, field = regions.manager(), regions.settle("FertileField")
local function build(place, name)
  mgr:AddBuildUnlockFlag(field, name, 1)
  assert(mgr:AddBuild(field, place, name, POINT, true), name)
end
local function sites()
  local found = {}
  for i = 0, 9 do
    local waiting, name = field:GetWaitingBuild(i, POINT), field:GetBuild(i, POINT)
    local site = i < field.def.Points.Count and field.def.Points[i]
    if waiting or name then
      local where = site and (site.Place or site.Point):gsub("%a+_", "") or "none"
      found[#found + 1] = ("%s: %s"):format(where, (waiting and waiting.Build or name):gsub("Build_", ""))
    end
  end
  table.sort(found)
  return table.concat(found, ", ")
end
local function check(expected, save, ...)
  mods.use(...)
  game.load(save)
  mgr = regions.manager()
  field = mgr:GetRegion("FertileField")
  assert(sites() == expected, sites())
end

build(0, "Build_Farm")
regions.finish(field, 0, POINT)
build(4, "Build_Workshop") -- not yet finished
local save = game.save("whole")
check("FertileField2: Farm, Market: Workshop", save, "Fewer")
check("FertileField1: Farm, Market: Workshop", save, "More")

-- What can only stand on the cliff waits for the mod's return.
mgr:CancelWaitBuild(field, 5, POINT)
build(0, "Build_Quarry")
regions.finish(field, 0, POINT)
check("FertileField1: Farm, none: Quarry", game.save("quarry"))
check("Cliff: Quarry, FertileField1: Farm", game.save("off"), "More")
