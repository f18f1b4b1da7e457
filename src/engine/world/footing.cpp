#include "engine/world/footing.h"

void Footing::hold(Pose &pose, const Place &place, float legs, float seconds)
{
    constexpr float reach = 0.42f, atRest = 0.12f, most = 0.8f, lift = 0.22f,
                    lasts = 0.13f; // in legs' lengths, and seconds
    const float size = place.scale.y;
    const bool isInAir = pose.travel.y > 2 || std::abs(pose.whole.x) + std::abs(pose.whole.z) > 10;
    const Quat turned = place.rotation * Quat::euler({0, pose.whole.y, 0});
    const Vec3 hips = place.position + place.rotation * Vec3(pose.travel.x, 0, pose.travel.z) * size;
    const Vec3 middle{hips.x, 0, hips.z};
    for (const bool isLeft : {false, true}) {
        Foot &foot = feet[isLeft];
        Vec3 &step = isLeft ? pose.leftFoot : pose.rightFoot;
        const Vec3 mirror{isLeft ? -1.f : 1.f, 0, 1};
        const Vec3 goal = middle + turned * ((Vec3(7, 0, 0) + step * legs) * mirror * size);
        const Vec3 stays = isHeld ? foot.off + foot.goal - goal : Vec3{};
        foot.goal = goal;
        if (isInAir || step.y > 0.02f) { // goes where the motion wants it
            foot.off *= std::exp(-25 * seconds);
            foot.step = 1;
        } else if (foot.step < 1) {
            const float left = 1 - foot.step;
            foot.step = std::min(foot.step + seconds / lasts, 1.f);
            foot.off *= (1 - foot.step) / left;
            step.y = lift * std::sin(Pi * foot.step);
        } else {
            foot.off = stays / std::max(stays.length() / (most * legs * size), 1.f); // and is dragged along
            foot.step += seconds; // past 1, how long he has stood
            const float mayBeOff = foot.step < 1.5f ? reach : atRest;
            if (stays.length() > mayBeOff * legs * size && feet[!isLeft].step >= 1)
                foot.step = 0;
        }
        const Vec3 own = turned.inverse() * foot.off / (legs * size) * mirror;
        step.x += own.x, step.z += own.z;
    }
    isHeld = true;
}
