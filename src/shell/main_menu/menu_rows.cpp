#include "shell/main_menu/menu_rows.h"

std::map<MenuFact, std::function<bool()>> MenuRows::facts;
std::map<MenuDuty, MenuRows::Action> MenuRows::duties;

bool MenuRows::holds(MenuFact fact)
{
    const auto row = facts.find(fact);
    return row != facts.end() && row->second();
}

void MenuRows::run(MenuDuty duty)
{
    if (const auto row = duties.find(duty); row != duties.end())
        row->second();
}
