#pragma once
#include <string>

// What the game runs on. All of it are settings of the run, which tests change at will.
struct Device {
    enum Platform { Android, IPhone, Editor, Desktop };
    static inline Platform platform = Android; // the game is at home on Android
    static inline bool online = true;
    static inline int width = 1280, height = 720; // of the screen, in pixels
    static inline float dpi = 96;
    static inline int memory = 4096;                      // in megabytes
    static inline float tiltX = 0, tiltY = -1, tiltZ = 0; // where it feels the earth's pull, in g
    static inline std::string languageCode = "en", countryCode = "US";

    static bool isAndroid() { return platform == Android; }
    static bool isEditor() { return platform == Editor; }
    static bool isOnline() { return online; }
    static int screenWidth() { return width; }
    static int screenHeight() { return height; }
    static float screenDpi() { return dpi; }
    static const std::string &language() { return languageCode; } // ISO 639, lower case
    static const std::string &country() { return countryCode; }   // ISO 3166, upper case

    static const std::string &name();
    static const std::string &identifier(); // the same in every run on this device, and on no other
    static void openWebPage(const std::string &address); // in the browser
};
