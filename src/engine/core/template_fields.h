#pragma once
// The half of the template reader that fills fields. It runs when all objects of a template are there.
#include "engine/core/object.h"
#include <list>
#include <map>
#include <pugixml.hpp>
#include <set>

// The files of one reading, and what did not fit in them.
class TemplateFiles {
public:
    pugi::xml_node open(const std::string &file,
                        std::string text); // none, with a line in the log, when broken
    void gap(pugi::xml_node where, const std::string &what);
    void report();

private:
    struct File {
        std::string name, text;
        pugi::xml_document document;
        size_t line(ptrdiff_t offset) const;
    };
    std::list<File> files;
    std::multimap<std::pair<std::string, size_t>, std::string> gaps; // by file and line
};

class TemplateFields {
public:
    explicit TemplateFields(TemplateFiles &files) : files(files) {}

    Object *outermost = nullptr;
    std::set<const Object *> written; // in this template, not only in its parts

    void read(pugi::xml_node node, Component &component);
    // False when the component has no such field.
    bool set(pugi::xml_node node, Component &component, std::string_view field, std::string_view value);
    void bindByName(Component &component); // the references that are still open

private:
    struct Record {
        Component &component;
        std::vector<const FieldTable *> tables;
        void *owner;
        const Field *find(std::string_view name) const;
    };

    void readRecord(pugi::xml_node node, const Record &record, int depth);
    void readBase(pugi::xml_node node, const Record &record, int depth);
    void readElement(pugi::xml_node node, const Record &record, size_t &nextPlace, int depth);
    void readField(pugi::xml_node node, std::string_view text, Component &component, const FieldType &type,
                   void *field);
    void readCalls(pugi::xml_node node, std::string_view text, Component &component, const FieldType &list,
                   void *field);
    void wire(pugi::xml_node node, std::string_view path, const Object &from, const FieldType &type,
              void *field);
    void checkCall(pugi::xml_node node, const Record &record);
    void bind(const FieldTable &table, void *owner, const Object &above, bool isOwn);
    void bindTo(const Object &object, const FieldType &type, void *field);

    TemplateFiles &files;
};

// Each name of the path may lie anywhere below the one before; the nearest counts.
Object *findNearest(const Object &above, std::string_view path);
