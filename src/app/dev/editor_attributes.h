// Marks on the fields of components: how an editor names them, and when it shows them. The game only keeps
// what they were made with.
#pragma once
#include <string>
#include <vector>

struct CNName {
    std::string cnName;
    bool showSaveLoadBtn = false;
    bool enable = true;
    CNName(std::string name, bool showSaveLoadBtn) : cnName(std::move(name)), showSaveLoadBtn(showSaveLoadBtn)
    {
    }
};

struct EditorName {
    std::string m_name;
};

struct RenameAttribute {
    std::string name;
};

// Shown by the value of other fields: of one or several switches, or of a choice.
struct HideSth {
    std::string flagofShow; // which of these rules holds
    std::string name;
    bool isTrue = false;
    std::vector<std::string> names;
    std::vector<bool> isTrues;
    std::string ename;
    int evalue = 0;
    std::string newename;
    std::vector<int> evalues;

    HideSth(std::string name, bool isTrue);
    HideSth(const std::string &names, std::vector<bool> isTrues); // names between commas
    HideSth(std::string ename, int evalue, bool CheckIs);
    HideSth(std::string newename, std::vector<int> evalues, bool CheckIs);
};

struct VisibilityWithBoolAttribute {
    std::string rename, boolName;
    bool isShowWithTrue;
};

struct VisibilityWithBoolsAttribute {
    bool isShowWithTrue;
    std::vector<std::string> boolNames;
};

struct VisibilityWithEnumAttribute {
    std::string rename, enumName;
    bool isShowWithEqual;
    std::vector<int> enumIndexs;
};

struct VisibilityWithBoolAndEnumAttribute {
    std::string boolName;
    bool isShowWithTrue;
    std::string enumName;
    bool isShowWithEqual;
    std::vector<int> enumIndexs;
};
