-- The files of saves, and what may differ between a save and the one made after loading it.
local saves = {}

function saves.read(file)
  local stream = assert(io.open(file, "rb"))
  local bytes = stream:read("a")
  stream:close()
  return bytes
end

function saves.exists(file)
  local stream = io.open(file)
  return stream ~= nil and stream:close()
end

function saves.write(file, bytes) assert(io.open(file, "wb")):write(bytes):close() end

-- The head and the body of a save.
function saves.parts(name)
  local bytes = saves.read(game.file(name))
  local begin = bytes:find("{", 1, true)
  return bytes:sub(1, begin - 1), bytes:sub(begin)
end

-- Replaces in the body of a save what fits the pattern; something has to. Answers how often.
function saves.change(name, pattern, replacement, most)
  local head, body = saves.parts(name)
  local changed, count = body:gsub(pattern, replacement, most)
  assert(count > 0, "the save has no " .. pattern)
  saves.write(game.file(name), head .. changed)
  return count
end

-- All that loading changes on purpose. Any other difference is something lost.
local ChangedByLoading = {
  -- Walkers look for their path anew.
  {',"pathIndex|F":%d+', ""},
  -- The areas where people live and work are not saved but made anew, with new numbers.
  {'"areas":{"MID":%d+', '"areas":{'},
  -- Doors turn to the walls that stand beside them now.
  {'("def|P":{"N":"[%w_]*Door[%w_]*","T":4}.-"Ns":%[%d+,%d+,%d+,4,%d,%d,)%d', "%1"},
  -- What tempering will bring is settled by then.
  {',"NextSeed":%-?%d+', ""},
  -- Qualities that lay open to be chosen wait for that again.
  {',"Choosing":%b[]', ""},
  {'"DidQueching":%b{}', function(results) return results:find '"left"' and '"DidQueching":{}' end},
  -- Who has no weapon for bare hands yet gets that of their race.
  {'"Normal":%d+,"Equips"', '"Equips"'},
  -- Who waits at a bottleneck but has spent of the stage since stands at the bottleneck again.
  {'"StageValue":[%d.e+-]+,([^][{}]-"TouchNeck":true)', "%1"},
  -- What the last moment did to a body reaches its weapons.
  {'("DisName":"[^"]*","Level":%d+,"EKind":%d+,)"Integrity":[%d.e+-]+,', "%1"},
  -- What only a script had ends in the next step.
  {'"D|F":1,', ""}, {',"Unneeded":%b[]', ""},
  -- Classes of a mod scale a rule anew, each from where the others have left it.
  {'("Rule":"%w+",[^{}]-),"Sum":[%d.e+-]+', "%1"},
  -- The mark of a lesson to be given stands where the pupil is now.
  {'("EId|F":"[^"]*","NpcID|F":.-"m_cKey|F":)%d+', "%1"},
  -- A loaded cell holds at most 2500 of ling.
  {'"dataValue":%b[]', function(cells)
    return (cells:gsub("%d%d%d%d+", function(ling) return math.min(tonumber(ling), 2500) end))
  end},
}

local function comparable(name)
  local _, body = saves.parts(name)
  for _, change in ipairs(ChangedByLoading) do body = body:gsub(change[1], change[2]) end
  return body
end

-- Nothing if two saves hold the same game, else the place where they first differ.
function saves.difference(first, second)
  local a, b = comparable(first), comparable(second)
  if a == b then return end
  local at = 1
  while a:sub(at, at + 999) == b:sub(at, at + 999) do at = at + 1000 end
  while a:byte(at) == b:byte(at) do at = at + 1 end
  local from = math.max(1, at - 300)
  return ("\n  saved:       %s\n  saved again: %s"):format(a:sub(from, at + 150), b:sub(from, at + 150))
end

return saves
