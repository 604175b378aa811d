-- What another process saved is loaded and saved once more: the same body. Two loads go on alike for a day.
local before, after = arg[0], arg[0] .. ".again"

-- Walkers look for their path anew, and loaded cells hold at most 2500 of ling.
local function body(file)
  local text = assert(io.open(file)):read("a")
  text = text:gsub(',"pathIndex|F":%d+', "")
  return (text:gsub('"dataValue":%b[]', function(cells)
    return (cells:gsub("%d+", function(ling) return math.min(tonumber(ling), 2500) end))
  end))
end

game.load("busy")
game.hash(after)
local saved, loaded = body(before), body(after)
for i = 1, math.max(#saved, #loaded) do
  if saved:byte(i) ~= loaded:byte(i) then
    error("saved: " .. saved:sub(i - 200, i + 50) .. "\nsaved again: " .. loaded:sub(i - 200, i + 50))
  end
end

local function nextDay()
  game.run(600)
  return game.hash()
end
local day = nextDay()
game.load("busy")
assert(nextDay() == day, "two loads of one save differ")
