/*
 * Defines the tables declared in EventTables, each with its row type and table name, and all
 * marked OnFirstUse. The rows are const, so events can only read them. A new table needs a line in
 * both places.
 */
#include "features/events/event_tables.h"

Table<const Festival> EventTables::Festivals("Festival", TableFile::OnFirstUse);
Table<const Activity> EventTables::Activities("Activity", TableFile::OnFirstUse);
Table<const ActivityInvest> EventTables::ActivityInvestDatas("ActivityInvest", TableFile::OnFirstUse);
Table<const ActivityContinu> EventTables::ActivityContinuDatas("ActivityContinu", TableFile::OnFirstUse);
Table<const Draw> EventTables::DrawDatas("Draw", TableFile::OnFirstUse);
Table<const DrawWeek> EventTables::DrawWeekDatas("DrawWeek", TableFile::OnFirstUse);
Table<const LotteryItemInfo> EventTables::LotteryBoxes("LotteryBox", "Box", TableFile::OnFirstUse);
