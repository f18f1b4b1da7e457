#pragma once
#include <map>
#include <string>
#include <vector>

// Some enemies of one kind that come together.
struct EnemyWave {
    std::string enemy; // the model's name
    int count = 0, level = 1, money = 0;
    int Slv = 0; // stars
    int ID = 0;  // an enemy's, or a boss's: those are heroes
    bool isBoss = false;
    float deley = 0; // seconds until they come
    int birthPoint = 0, PointName = 0;
    bool isFinish = false; // spare
};

struct AllWaves {
    std::vector<EnemyWave> waves;
};

// Who attacks in each area of the battle scenes.
class ConfigData {
public:
    static ConfigData &Instance(); // reads the table on first use

    // By stage, scene and area: "12:Harbour:1".
    std::map<std::string, std::vector<AllWaves>> SceneInfoData;

    void LoadSceneInfo();
    void loadConfigData() { LoadSceneInfo(); } // spare

    // A text with commas between its cells: each line by its first cell, and in it the others by the names
    // in the first line.
    using Line = std::map<std::string, std::string>;
    static std::map<std::string, Line> ReadTxt(const std::string &path);
};
