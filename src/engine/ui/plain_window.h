#pragma once
#include "engine/core/fields.h"
#include "engine/core/operations.h"
#include <array>
#include <vector>

class Button;
class Component;
class Object;
struct ClassInfo;

// What a class lists and its template does not give: a widget for each field, a button for each operation, in
// groups that are laid out like a window. So each window can be opened, read and pressed from the day on
// which its class exists.
class PlainWindow {
public:
    explicit PlainWindow(Component &owner, int depth = 0);
    void complete();

private:
    static constexpr float Flow = 8; // the cells of a grid whose children take as many as they need

    // From top to bottom.
    enum Section { Pictures, Facts, Lists, Switches, Controls, Marks, Groups, Buttons, Sections };

    void makeWindow();
    void arrange();
    Object &section(Section section);

    void completeField(const FieldType &type, void *field, const std::string &name);
    void completeList(const FieldType &type, void *field, const std::string &name);
    Object &place(Section section) { return row ? *row : this->section(section); }
    std::string label(const std::string &name) const;
    Component *make(const ClassInfo &info, const std::string &name);
    Component *makeText(const ClassInfo &info, const std::string &name);
    Component *makePicture(const ClassInfo &info, const std::string &name);
    Component *makeControl(const ClassInfo &info, const std::string &name);
    Component *makePart(const ClassInfo &info, const std::string &name);
    Object &cell(Section section, const std::string &name);
    Object &box(Section section, const std::string &name);
    Object &mark(const std::string &name);
    bool isFrame(const std::string &name) const;
    Object &frame(const std::string &name);

    void completeOperations();
    void completeOperation(const Operation &operation);
    void completeChoice(const Choice &choice);
    Button &button(const std::string &name, const std::string &label);
    template<class Control> Control &control(const std::string &name);

    Component &owner;
    const int depth; // how many others it lies in
    const bool isBare;
    Object *content = nullptr, *header = nullptr;
    Object *row = nullptr; // takes what a list holds, while that is made
    std::array<Object *, Sections> sections{};
    std::vector<Button *> buttons; // they serve the operations of the same name
};
