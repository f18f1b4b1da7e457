/*
 * Turns the numbers of a FightAttribute into lines of text. One table gives each attribute its
 * member, name key and sign; fill() walks the chosen part of it, lets StatLine::show() set the
 * basic line, and then has the caller's function add a change or a bonus. showEach() goes around
 * the table's order and takes its facts as they come. Values are worded by told(), so that equal
 * numbers read alike.
 */
#include "ui/kit/stat_list.h"
#include "data/tables/table_text.h"
#include "engine/math/vector.h"
#include "ui/kit/kit.h"

COMPONENT(StatLine)
COMPONENT(StatList)

struct StatKind {
    // A pointer to the member, so that one loop can read the same attribute from two different
    // sets of stats.
    float FightAttribute::*stat;
    const char *name, *sign;
    bool isPercent = false; // whatever adds to it
};
// The order here is the order of the lines, and StatList's `from` and `to` count into it. A new
// row shifts the ranges that lists have set, and `to` must not exceed the number of rows.
static constexpr StatKind statKinds[] = {
    {&FightAttribute::HP, "C_Cartt_1572", "heart"},
    {&FightAttribute::Attack, "C_Cartt_1571", "sword"},
    {&FightAttribute::PhysicsDefense, "C_Cartt_1573", "shield"},
    {&FightAttribute::MagicDefense, "C_Cartt_1574", "hood"},
    {&FightAttribute::Dodge, "C_Cartt_1575", "feather"},
    {&FightAttribute::CritChance, "C_Cartt_1576", "eye"},
    {&FightAttribute::CritDamage, "C_Cartt_1579", "fang", true},
    {&FightAttribute::IgnoreDefense, "C_Cartt_1577", "needle"},
    {&FightAttribute::ColdDown, "C_Cartt_1578", "clock"},
    {&FightAttribute::HitRate, "C_Cartt_1583", "target"},
    {&FightAttribute::AntiPd, "C_Cartt_1580", "hammer"},
    {&FightAttribute::AntiMd, "C_Cartt_1581", "scissors"},
    {&FightAttribute::AntiCri, "C_Cartt_1582", "helmet"},
    {&FightAttribute::AntiIgoD, "C_Cartt_1584", "brick"},
    {&FightAttribute::AntiCriDmg, "C_Cartt_1585", "boxing-glove"},
};

// --- One line

void StatLine::show(const std::string &attribute, const std::string &value)
{
    // The stat kept here is what showChange() and showWithGear() read afterwards through
    // line.stat.
    for (const StatKind &kind : statKinds)
        if (kind.name == attribute)
            stat = kind.stat, Sign->setSprite(kind.sign);
    Name->set(tableText(attribute));
    Value->set(value);
    // Takes away the bonus or arrow that an earlier use of this line left.
    setBonus("");
}

void StatLine::setBonus(const std::string &words)
{
    Next->set(words);
    Next->setVisible(!words.empty());
    Next->setColor(Theme::Good);
    Arrow->hide();
}

void StatLine::setNext(const std::string &value, bool isBetter)
{
    setBonus(value);
    Next->setColor(isBetter ? Theme::Good : Theme::Bad);
    Arrow->setColor(Next->color());
    Arrow->object().setLocalRotation(Quat::euler({0, 0, isBetter ? 90.f : -90.f}));
    Arrow->show();
}

// --- All of them

std::string StatList::told(float value, bool isPercent) const
{
    isPercent |= percent;
    // A percentage, or a list with decimals, is rounded to hundredths, anything else to whole
    // numbers: 12.346 becomes 12.35 or 12. The plus goes by the rounded number, so 0.3 shown whole
    // gets none.
    const float rounded = isPercent || decimals > 0 ? std::round(value * 100) / 100 : std::round(value);
    return (plus && rounded > 0 ? "+" : "") +
           (decimals < 0 ? generalText(rounded) : fixedText(value, decimals)) + (isPercent ? "%" : "");
}

template<class Show> void StatList::fill(const FightAttribute &first, const FightAttribute &second, Show show)
{
    std::vector<StatKind> shown;
    // Compares the words, not the numbers, so what would read as zero counts as nothing. One side
    // that is not nothing is enough, so an attribute that is about to vanish keeps its line.
    for (const StatKind &kind : std::span(statKinds).subspan(size_t(from), size_t(to - from)))
        if (nothingToo || told(first.*kind.stat) != told(0) || told(second.*kind.stat) != told(0))
            shown.push_back(kind);
    lines().fill<StatLine>(shown, [&](StatLine &line, const StatKind &kind) {
        const std::string value = told(first.*kind.stat, kind.isPercent);
        line.show(kind.name, value);
        show(line, value, told(second.*kind.stat, kind.isPercent));
    });
}

void StatList::showChange(const FightAttribute &now, const FightAttribute &next)
{
    fill(now, next, [&](StatLine &line, const std::string &from, const std::string &to) {
        if (from == to)
            return;
        const float before = now.*line.stat, after = next.*line.stat;
        if (before == 0 || after == 0) // one number tells it
            line.Value->set("");
        // An attribute that is lost shows its old value as a loss: "+18" becomes "-18", without
        // the plus.
        line.setNext(after == 0 ? "-" + from.substr(from.starts_with('+')) : to, after > before);
    });
}

void StatList::showWithGear(const FightAttribute &own, const FightAttribute &gear)
{
    fill(own, gear, [&](StatLine &line, const std::string &, const std::string &more) {
        // Gear that adds less than a half gets no bonus, rather than one of zero.
        if (std::lround(gear.*line.stat) != 0)
            line.setBonus("(+" + more + ")");
    });
}

void StatList::showEach(const std::vector<StatFact> &facts)
{
    std::vector<StatFact> own = facts;
    if (extra) {
        // Both groups keep their order. `rest` points into `own`, so it is erased only after
        // `extra` has been given its copy.
        const auto rest =
            std::ranges::stable_partition(own, [](const StatFact &fact) { return !fact.isExtra; });
        extra->showEach({rest.begin(), rest.end()});
        extra->setVisible(!rest.empty());
        own.erase(rest.begin(), rest.end());
    }
    lines().fill<StatLine>(
        own, [this](StatLine &line, const StatFact &fact) { line.show(fact.name, told(fact.value)); });
}
