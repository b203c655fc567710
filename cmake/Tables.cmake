# The tables, one a line: the file on the content server, and its readable source below Data. See Content.cmake.
generated_tables(expand_schedule Tables/LimitedTimeBundles.schedule.json Resources/RemoteVars/LimitedTimeBundles.json)
served_table(IAPBundleDatabase.json Resources/IAPBundleDatabase.json)
served_table(IAPSKUs.json Tables/IAPSKUs.json)
served_table(LevelTesting.csv Tables/LevelTesting.csv)
served_table(LocationConfigDatabase.json Resources/LocationConfigDatabase.json)
served_table(NpcItemWumpleberryPrices.csv Tables/NpcItemWumpleberryPrices.csv)
served_table(QuestDatabaseV2.json Resources/QuestDatabase.json)
served_table(RewardDatabaseV3.json Resources/RewardDatabase.json)
