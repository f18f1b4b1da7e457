#pragma once
#include "framework/core/single_mono.h"
#include <array>
#include <memory>
#include <string>
#include <vector>

struct PowerGemAttributeXML;
struct PowerGemData;
struct SkinPowerGemData;

enum class PowerGemAttributeType { 全部, 攻击力, 生命值, 闪避, 魔法防御, 物理防御, 暴击率, 暴击伤害 };

// The power gems that are set into no skin. Three of one kind fuse into a new one.
class PowerGemDataManager final : public SingleMono<PowerGemDataManager> {
public:
    using Gem = std::shared_ptr<SkinPowerGemData>;
    using Gems = std::vector<Gem>;

    Gems skinPowerGemList;                                // in the order in which they came
    Gems &SkinPowerGemList() { return skinPowerGemList; } // spare

    void created() override;

    static std::shared_ptr<const PowerGemData> FindPowerGem(int id);
    static std::shared_ptr<const PowerGemAttributeXML> FindPowerGemAttribute(int id);
    static Gem CreatePowerGem(int id); // without attributes; a blank one for an id that no row has
    static Gem CreateNewPowerGem(int id);
    static float getRandomMainAttribute(const std::string &range); // "0.5,1.2"

    void AddPowerGemToPackage(const Gem &gem);
    void RemovePowerGems(Gem gem); // spare
    static int GetPowerGemSellPrice(const SkinPowerGemData &gem);

    // None when the three do not fit together; nothing is used up then. GemFusion takes the price.
    Gem FusionPowerGem(const std::array<Gem, 3> &picks);
    static int getFusionPrice(int Level, int Rarity);

    static std::string PowerGemRarityName(int rarity);
    static std::string powGemAttributeName(int attributeId); // spare
    static std::vector<int> FindPowGemAttributeWithType(PowerGemAttributeType type);
    // Spare.
    static float FindTotalPowerGemAttributeValue(const SkinPowerGemData &gem, PowerGemAttributeType type);
    static std::vector<int> GetSameLevelID(int level);
    // By the sum of one kind of attribute, then by level and rarity, or the other way round.
    static Gems JointsortPowerGemList(Gems gems, PowerGemAttributeType type, int isRarityFirst);

    void ResetSaveList(); // spare
    void TestCreatePowerGem();
    void TestCreateTwoPowerGem(); // spare
};
