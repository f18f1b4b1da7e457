// Judges each window that the player looks at while a file of steps is played. tools/gallery gathers what is
// found in all files.
#pragma once
#include <functional>
#include <string>

namespace workshop {

// Plays the file in English and, on fresh saves, in Chinese; false when a step fails or a window has a fault.
// Writes FOLDER/notes/FILE.txt, with lines "shown WINDOW" and "fault TEXT". Pictures go to FOLDER/chosen when
// a step asked for the look, and otherwise to FOLDER/met.
bool playForGallery(const std::string &stepsFile, const std::function<void()> &startGame,
                    const std::string &folder, bool withPictures);

// The name of each window that the game has, one a line.
std::string listOfWindows();

}
