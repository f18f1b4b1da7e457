// Who can be struck, and striking them, the same for both sides.
#pragma once
#include "combat/core/actors/role_base.h"

namespace combat {

// The lists of a fight. The heroes are the whole line-up, of which those in reserve are not active. Trees are
// enemies, too.
enum class Group { Heroes, ActiveHeroes, Enemies, ActiveEnemies, Trees, Boxes, Nonlivings };

// Of the heroes only the active ones count here.
inline Group foesOf(const RoleBase &actor)
{
    return actor.isHero() ? Group::Enemies : Group::ActiveHeroes;
}
inline Group friendsOf(const RoleBase &actor)
{
    return actor.isHero() ? Group::ActiveHeroes : Group::Enemies;
}

// Those of a group as they stand now, in the order of their list. A hit may kill, and so change that list,
// while this is walked:
//
//     for (RoleBase &foe : Targets(foesOf(caster), centre, radius))
//         strike(foe, hit, &caster);
//
// All share one stack, so that none allocates: they are locals, and do not last over a wait.
class Targets {
public:
    explicit Targets(Group group);
    Targets(Group group, Vec3 centre, float radius); // whose position is nearer than that
    Targets(const Targets &) = delete;
    ~Targets() { stack.resize(first); }

    bool empty() const { return first == last; }
    int size() const { return int(last - first); }
    RoleBase &operator[](int i) const { return *stack[first + size_t(i)]; }
    RoleBase *any() const; // one draw; none, and no draw, when it is empty

    struct Walk {
        size_t at;
        RoleBase &operator*() const { return *stack[at]; }
        void operator++() { ++at; }
        bool operator==(const Walk &) const = default;
    };
    Walk begin() const { return {first}; }
    Walk end() const { return {last}; }

private:
    // The memory of an actor that is destroyed lasts until the frame ends.
    static inline std::vector<RoleBase *> stack;
    size_t first, last;
};

// Heroes and enemies receive the whole hit, boxes and what does not live its bare damage. A hero can be
// struck by nobody.
void strike(RoleBase &target, const AttackParam &hit, RoleBase *attacker, const Ref<Object> &hurtEffect = {},
            const ConditionData *data = nullptr);

// In degrees, between where an actor looks and the way to a point.
float angleTo(const RoleBase &actor, Vec3 point);

} // namespace combat
