#include "data/save/json_fields.h"
#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

static void read(const Json &json, const FieldType &type, void *value)
{
    if (json.is_null())
        return;
    switch (type.kind) {
    case FieldType::Value:
        type.parse(value, json.is_string() ? json.get<std::string>() : json.dump());
        break;
    case FieldType::List:
        type.resize(value, json.size());
        for (size_t i = 0; i < json.size() && i < type.size(value); ++i)
            read(json[i], type.element(), type.at(value, i));
        break;
    case FieldType::Record:
        for (const Field &field : type.fields(value))
            if (const auto member = json.find(std::string(field.name)); member != json.end())
                read(*member, *field.type, field.in(value));
        break;
    case FieldType::Reference:
        break;
    }
}

static Json written(const FieldType &type, const void *value)
{
    Json json;
    std::string text;
    switch (type.kind) {
    case FieldType::Value:
        type.format(value, text);
        return type.name == typeName<std::string>() ? Json(text) : Json::parse(text);
    case FieldType::List:
        json = Json::array();
        for (size_t i = 0; i < type.size(value); ++i)
            json.push_back(written(type.element(), type.at(const_cast<void *>(value), i)));
        break;
    case FieldType::Record:
        json = Json::object();
        for (const Field &field : type.fields(value))
            json[std::string(field.name)] = written(*field.type, field.in(value));
        break;
    case FieldType::Reference:
        break;
    }
    return json;
}

void readJson(const std::string &json, const FieldType &type, void *value)
{
    read(Json::parse(json), type, value);
}

std::string writeJson(const FieldType &type, const void *value)
{
    return written(type, value).dump();
}

std::vector<std::pair<std::string, std::string>> jsonMembers(const std::string &json)
{
    const Json object = Json::parse(json);
    std::vector<std::pair<std::string, std::string>> members;
    for (const auto &[name, value] : object.items())
        members.emplace_back(name, value.dump());
    return members;
}
