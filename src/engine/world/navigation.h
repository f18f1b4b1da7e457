#pragma once
#include "engine/core/object.h"
#include "engine/world/layers.h"

enum class PathKind { None, Partial, Complete };

// Where one can walk: a mesh made from the scene's solid boxes. It is made with the first question, and again
// after such a box came or left. In a scene without any ground one can walk everywhere.
struct Navigation {
    // The corners from one place to the other, both included. When there is no whole way, it ends as near as
    // one can come.
    static PathKind path(Vec3 from, Vec3 to, std::vector<Vec3> &corners);
    static Vec3 slide(Vec3 from, Vec3 to); // a short way, without leaving the mesh
    static Vec3 nearest(Vec3 point);       // on the mesh, if that is near

    static inline float agentRadius = 0.6f, agentHeight = 2, highestStep = 0.4f, steepest = 45;
    // One walks on boxes of these layers, and around those of the others.
    static inline int ground = 1 | 1 << Layer::Scene, walls = 1 << Layer::OnlyWall;
};

// Walks its object to a destination, and turns it to where it goes.
class NavigationAgent final : public Component {
public:
    float speed = 3.5f, acceleration = 100, angularSpeed = 720, radius = 0.5f, stoppingDistance = 0;

    PathKind setDestination(Vec3 point);
    Vec3 destination() const { return goal; }
    void stop(); // forgets the way
    bool isWalking() const { return next < corners.size(); }
    float remaining() const; // along the way

    void shown() override;
    void hidden() override;
    FIELDS(speed, acceleration, angularSpeed, radius, stoppingDistance)

private:
    friend void stepAgents();
    void walk(float seconds);
    Vec3 aroundObstacles(Vec3 direction) const;
    Vec3 apartFromOthers(Vec3 here) const;

    std::vector<Vec3> corners;
    size_t next = 0;
    Vec3 goal, pace;
};

// Agents walk around it.
class NavigationObstacle final : public Component {
public:
    float radius = 0.5f;

    void shown() override;
    void hidden() override;
    FIELDS(radius)
};
