# The tables, one a line: the file on the content server, and its readable source below Data. See Content.cmake.
served_table(LevelTesting.csv Tables/LevelTesting.csv)
served_table(LocationConfigDatabase.json Resources/LocationConfigDatabase.json)
served_table(NpcItemWumpleberryPrices.csv Tables/NpcItemWumpleberryPrices.csv)
