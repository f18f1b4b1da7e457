#pragma once

// Whose services the game runs on. Every part of the SDK picks its own implementation by this.
enum class SdkPlatform { Editor, Domestic, Overseas };

// Chosen with the first request after the facade was created, and kept for the run.
SdkPlatform sdkPlatform();
void chooseSdkPlatformAnew(); // for tests, where one process holds many runs

// The one implementation of this run.
template<class Interface, class Editor, class Domestic, class Overseas> Interface &ofThisPlatform()
{
    static Editor editor;
    static Domestic domestic;
    static Overseas overseas;
    Interface *const all[] = {&editor, &domestic, &overseas}; // in the order of SdkPlatform
    return *all[int(sdkPlatform())];
}
