#pragma once
#include <string>
#include <vector>

class Object;
class Screen;
class Stage;

// Texts of these parts that are hard to read, a line for each. What is painted is measured: the letters, and
// what lies below them. The stage has drawn the screen already.
std::vector<std::string> paleTexts(const std::vector<const Object *> &parts, Stage &stage, Screen &screen);
