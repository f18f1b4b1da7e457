#pragma once
#include "data/tables/table.h"
#include "framework/core/single_mono.h"

struct FightAttribute;
struct Achievement;
struct AirportData;
struct AnniversaryCake;
struct AnniversaryCheck;
struct AnniversaryPack;
struct AnniversaryWish;
struct BattleHero;
struct BattleTown;
struct BattleTownConfig;
struct BattleTownRoll;
struct BossInfo;
struct BuffData;
struct BuildBreak;
struct BuildCore;
struct BuildEffect;
struct BuildLevel;
struct BuildQuest;
struct BuildReward;
struct CapsuleData;
struct CardAttribute;
struct CardData;
struct ChargingData;
struct DialogueData;
struct DrawShop;
struct EnemyData;
struct EpicMissionInfo;
struct EquipmentData;
struct EquipmentResetAttribute;
struct EquipmentsCombination;
struct FestivalSevenData;
struct GiftBattle;
struct GiftBoxData;
struct GiftData;
struct GiftVIPInfo;
struct GroupMsgData;
struct GroupPrefixsData;
struct GroupRedPacketData;
struct GroupShop;
struct GroupTaskData;
struct GrouptaskRewardData;
struct HeroBreakClass;
struct HeroData;
struct HeroTaskData;
struct HeroTaskRewardData;
struct HerotargetData;
struct IosDailyActivityConfig;
struct ItemData;
struct LegendExchange;
struct LoginItem;
struct MapData;
struct MonthCardData;
struct PlayerDataXml;
struct PowerGemAttributeXML;
struct PowerGemData;
struct PrizeWheelData;
struct RoleQuality;
struct SceneInfoRow;
struct RunesData;
struct SceneBox;
struct SevenDayReward;
struct SevenDayTask;
struct ShopData;
struct SkillData;
struct SkinLevelData;
struct SparkData;
struct SparkLevel;
struct Strengthening;
struct TiesCondition;
struct TiesInfo;
struct TiesPlues;
struct Translate;
struct VIPInfoXml;
struct VideoAds;
struct VipExp;
struct VipXmlInfo;
struct ZecterAttribute;
struct ZectersData;

// Numbers and names that belong to no table.
struct BasicData {
    static constexpr int PackageCapacity = 600, RunePackageCapacity = 60, MaxScene = 99;

    // Under these the oldest saves kept the profile.
    static constexpr const char *PlayerLevle = "PlayerLevle", *PlayerExp = "PlayerExp",
                                *CurrentScene = "CurrentScene", *ELITE_SCENE = "s1c3069k3te80b79zf8juy384";
};

// All static tables of the game. They belong to the class, so rules and tests can read them without a scene;
// the object reads them when the game starts, spread over twelve frames, and the first scene waits for it.
class DataManager final : public SingleMono<DataManager>, public BasicData {
public:
    static Table<const Translate> LanguageXmlConfigdata;
    static Table<const Translate> LanguageCommonConfigdata;
    static Table<const EnemyData> Enemies;
    static TableById<const HeroData> Roles;
    static TableById<const SkillData> Skills;
    static Table<const RoleQuality> RoleQualityDatas;
    static Table<const SkinLevelData> SkinLevel;
    static TableById<const ItemData> Items;
    static Table<const EquipmentData> Equipments;
    static Table<const EquipmentsCombination> EquipmentsCombinations;
    static Table<const RunesData> Runes;
    static Table<const ZectersData> Zecters;
    static Table<const CardData> Cards;
    static TableById<const Strengthening> EquipmentLevelData;
    static Table<const CardAttribute> CardAttributes;
    static Table<const ZecterAttribute> ZecterAttributes;
    static Table<const SparkData> SparkDatas;
    static Table<const SparkLevel> SparkLevels;
    static Table<Achievement> Achievements;
    static Table<const ShopData> ShopSellDatas;
    static TableById<const GiftData> GiftBags;
    static TableById<const MapData> MapDatas;
    static TableById<const BuffData> Buffs;
    static Table<const LegendExchange> LegendExchangeDatas;
    static Table<const SceneBox> SceneBoxes;
    static LevelTable RoleLevelUpExp;
    static LevelTable PlayerLevelUpExp;
    static TableById<const DialogueData> Dialogues;
    static Table<const GroupPrefixsData> GropPrefixs;
    static Table<const GroupMsgData> GroupMsgs;
    static Table<const GroupRedPacketData> GroupRedPackets;
    static Table<const GroupTaskData> GroupTask;
    static Table<const GrouptaskRewardData> GroupTaskReward;
    static Table<const GroupShop> UnionGroupShopData;
    static TableById<const PowerGemData> PowGems;
    static Table<const PowerGemAttributeXML> PowerAttribute;
    static Table<const VipXmlInfo> vipXmlInfo;
    static Table<const BuildBreak> BuildBreakInfo;
    static Table<const BuildLevel> BuildLevelInfo;
    static Table<const BuildEffect> BuildEffectInfo;
    static Table<const VipExp> vipExps;
    static Table<const IosDailyActivityConfig> IosDailyActivityConfigs;
    static Table<const DrawShop> DrawShopData;
    static Table<const PrizeWheelData> PrizeWheels;
    static Table<SevenDayTask> SevenDayTasks;
    static Table<SevenDayReward> SevenDayRewards;

    // Read when a feature first asks for them.
    static Table<const VideoAds> SpecialVideoAdsData;
    static Table<const AirportData> Airport;
    static Table<const PlayerDataXml> playerDataXml;
    static Table<const GiftBoxData> giftBoxData;
    static Table<const HeroBreakClass> heroBreak;
    static Table<const EquipmentResetAttribute> equipmentReset;
    static Table<const LoginItem> loginItem;
    static Table<const GiftVIPInfo> giftVIPInfo;
    static Table<const VIPInfoXml> vipAddtionInfoXml;
    static Table<const BattleTown> battleTownInfo;
    static Table<const BattleTownConfig> battleTownConfigInfo;
    static Table<const BattleTownRoll> battleTownRollInfo;
    static Table<const BattleHero> battleHeroInfo;
    static Table<const GiftBattle> giftBattleInfo;
    static Table<const TiesCondition> tiesCondition;
    static TableById<const TiesInfo> tiesInfo;
    static Table<const TiesPlues> tiesPlues;
    static TableById<const BossInfo> bossInfo;
    static Table<const EpicMissionInfo> emInfo;
    static TableById<const CapsuleData> capsuleInfo;
    static Table<const MonthCardData> monthCardInfo;
    static Table<const BuildReward> BuildRewardInfo;
    static Table<const BuildCore> BuildCoreInfo;
    static Table<const BuildQuest> BuildQuestInfo;
    static Table<const FestivalSevenData> FestivalSevenDatas;
    static Table<const AnniversaryCheck> AnniversaryChecks;
    static Table<const AnniversaryWish> AnniversaryWishes;
    static Table<const AnniversaryCake> AnniversaryCakes;
    static Table<AnniversaryPack> AnniversaryPacks;
    static Table<const HeroTaskRewardData> HeroTaskRewardDatas;
    static Table<const HeroTaskData> HeroTaskDatas;
    static Table<const HerotargetData> HeroTargetLists;
    static Table<const SceneInfoRow> sceneInfo; // see waves.h
    // The charging points by stage and point: "12_3".
    static const OrderedMap<std::string, std::shared_ptr<ChargingData>> &Chargings();

    static inline bool LoadOver = false; // the game may start
    // Why the game cannot start: the damaged file and what is wrong with it. Shown while the game loads.
    static inline std::string LoadFailure;

    static LoadDatas::Rows<const MonthCardData> GetMonthCardDataByType(int type);
    static const EquipmentResetAttribute &GetEquipmentChangeAttribute(int attributeID);

    // A copy that shares nothing with the original: what the player owns begins as a copy of its row.
    template<class M> static std::shared_ptr<M> Clone(const M &obj)
    {
        auto copy = std::make_shared<M>(obj);
        if constexpr (requires { copy->ownPieces(); })
            copy->ownPieces();
        return copy;
    }
    template<class M>
    static std::vector<std::shared_ptr<M>> Clone(const std::vector<std::shared_ptr<M>> &list)
    {
        std::vector<std::shared_ptr<M>> copies;
        for (const auto &obj : list)
            copies.push_back(obj ? Clone(*obj) : nullptr);
        return copies;
    }

    // The rest is written beside the managers that know what the player owns.
    int UsedPackageGrids = 0;
    int getUsedPackageGrids();

    // What a hero is worth in a fight: as it is, or `intoRole` as in the arena, where most of it is halved;
    // with the gems of its skin, as its power counts it; and as it would be in a skin of that level.
    FightAttribute getFightAttribute(const HeroData &hero, bool intoRole, bool includeTies);
    FightAttribute getFightAttributeForpower(const HeroData &hero, bool intoRole, bool includeTies);
    FightAttribute getFightAttributeForpowerWithSkinLevel(const HeroData &hero, int SkinID, int skinLevel,
                                                          bool isPVP, bool includeTies);
    // What it gains by all that it wears: with its own cards, or with those that all heroes wear now.
    FightAttribute getExternalAttribute(const HeroData &hero, bool includeTies);
    FightAttribute getExternalAttributeInRole(const HeroData &hero, bool includeTies); // spare

    void created() override;

private:
    static constexpr auto onFirstUse = TableFile::OnFirstUse;

    Routine LoadData();
    static Table<ChargingData> chargingRows;
};
