local sum = 1
sum = sum + nothing
