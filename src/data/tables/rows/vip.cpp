/*
 * Defines the VIP tables; the gift packs and the perk texts are read on first use.
 */
#include "data/tables/rows/vip.h"
#include "data/tables/data_manager.h"

Table<const VipXmlInfo> DataManager::vipXmlInfo("Vip");
Table<const VipExp> DataManager::vipExps("VipExp");
Table<const GiftVIPInfo> DataManager::giftVIPInfo("GiftVip", onFirstUse);
Table<const VIPInfoXml> DataManager::vipAddtionInfoXml("VipInfo", onFirstUse);
