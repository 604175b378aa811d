-- What a mod's script may hand to an operation or write into a member, in several ways: ways.WAY(KIND), with the kinds
-- of game.surface(). It runs in the game's own scripts, where `living` (by game.living()) and `ended` must be there.
return [[
  function named(name)
    local found = CS
    for part in name:gmatch("[^.]+") do found = found and found[part] end
    return found
  end
  function made(name)
    local well, object = pcall(function() return named(name)() end)
    return well and object or nil
  end

  ways = {}
  function ways.none() end
  function ways.null() end
  function ways.number(kind)
    return kind == "text" and "-1" or kind == "vector" and CS.Tolvaran.Vector3(-1, 0 / 0, 1e30) or -1
  end
  function ways.large(kind)
    return kind == "text" and ("9"):rep(300) or kind == "vector" and CS.Tolvaran.Vector3(1e9, 1e9, 1e9) or 2147483647
  end
  local function sound(kind)
    if kind == "text" then return "Item_Wood" end
    if kind == "bool" then return true end
    if kind == "function" then return function() end end
    if kind == "list" or kind == "dict" then return {} end
    if kind == "vector" then return CS.Tolvaran.Vector3(1, 1, 1) end
    return 1
  end
  function ways.made(kind)
    local class = kind:match("^object:(.*)")
    return class and made(class) or sound(kind)
  end
  function ways.ended(kind)
    return kind:find("^object") and ended or sound(kind)
  end
  local isSecond = false
  function ways.real(kind)
    local class = kind:match("^object:(.*)")
    if class == "Tolvaran.Object" then  -- any: two that have nothing in common
      isSecond = not isSecond
      class = isSecond and "Tolvaran.Npc" or "Tolvaran.AtkAniData"
    end
    return class and living[class] or sound(kind)
  end

  function argumentsIn(way, parameters)
    local arguments, count = {}, 0
    if way == "none" then return arguments, 0 end
    for parameter in parameters:gmatch("[^,]+") do
      count = count + 1
      arguments[count] = ways[way](parameter)
    end
    return arguments, count
  end
]]
