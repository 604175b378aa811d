-- for class, operations in require("classes").chosen() do: what scripts reach. The program's arguments choose a share
-- of the classes (SHARE SHARES), or some by their names; without any it is all of them.
local classes = {}

function classes.chosen()
  local share, shares = tonumber(arg.Count == 2 and arg[0]), tonumber(arg.Count == 2 and arg[1])
  local names, number = {}, 0
  for _, name in pairs(arg) do names[name] = true end
  local next = game.surface():gmatch("class (%S+)\n(.-)\n\n")
  return function()
    for class, operations in next do
      number = number + 1
      if arg.Count == 0 or names[class] or share and number % shares == share then return class, operations end
    end
  end
end

return classes
