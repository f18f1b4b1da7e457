#include "ui/gear/attribute_item.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"

COMPONENT(EquipmentAttributeItem)

void EquipmentAttributeItem::mark(Mark mark, bool isSelected)
{
    selectBox->setActive(isSelected);
    kept->setActive(mark == Kept);
    swapSign->setActive(mark == Redrawn);
    whiteLight->setActive(false);
    get<Image>()->setAlpha(mark == Kept ? 0 : 1); // nothing to press
}

std::string strengthText(const EquipmentResetAttribute &attribute)
{
    const auto &colours = HubServices::attributeColor;
    const std::string value = "+" + toText(attribute.Value);
    const bool hasColour = attribute.Color > 0 && size_t(attribute.Color) < std::size(colours);
    return hasColour ? formatted("<color={0}>{1}</color>", {colours[attribute.Color], value}) : value;
}

void showGainedAttributes(CellList &lines, const EquipmentData &piece)
{
    constexpr int bestQuality = 6;
    std::vector<int> gained = piece.changeAttributeID;
    if (piece.Quality == bestQuality && piece.AttributeId > 0)
        gained.insert(gained.begin(), piece.AttributeId);
    lines.setVisible(!gained.empty());
    lines.fill<StatLine>(gained, [&](StatLine &line, int id, int place) {
        const auto &attribute = DataManager::GetEquipmentChangeAttribute(id);
        const bool isOwn = place == 0 && id == piece.AttributeId;
        line.show(attribute.Attribute, isOwn ? "+" + toText(piece.AttributeValue) : strengthText(attribute));
    });
}
