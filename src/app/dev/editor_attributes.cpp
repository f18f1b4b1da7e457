/*
 * Makes the four forms of HideSth, each constructor filling only the fields of its own rule and
 * naming that rule in flagofShow. The other fields keep their defaults, so flagofShow has to be
 * read first.
 */
#include "app/dev/editor_attributes.h"
#include "engine/text/delimited.h"

HideSth::HideSth(std::string name, bool isTrue) : flagofShow("bool"), name(std::move(name)), isTrue(isTrue) {}

HideSth::HideSth(const std::string &names, std::vector<bool> isTrues)
    : flagofShow("bools"), names(split(names, ",")), isTrues(std::move(isTrues))
{
}

HideSth::HideSth(std::string ename, int evalue, bool CheckIs)
    : flagofShow(CheckIs ? "enum_Is" : "enum_Not"), ename(std::move(ename)), evalue(evalue)
{
}

HideSth::HideSth(std::string newename, std::vector<int> evalues, bool CheckIs)
    : flagofShow(CheckIs ? "newenum_Is" : "newenum_Not"), newename(std::move(newename)),
      evalues(std::move(evalues))
{
}
