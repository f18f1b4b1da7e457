// A failing test shows a record by its fields: "{RoleID=3, Level=12}".
#pragma once
#include "engine/core/fields.h"
#include <ostream>

template<class Record>
requires requires(const Record &record)
{
    record.fields().size();
}
void PrintTo(const Record &record, std::ostream *out)
{
    std::string text;
    for (const Field &field : record.fields()) {
        (text += text.empty() ? "{" : ", ").append(field.name) += '=';
        field.type->format(field.in(&record), text);
    }
    *out << text << '}';
}
