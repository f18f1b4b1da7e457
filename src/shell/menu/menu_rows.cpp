#include "shell/menu/menu_rows.h"
#include "economy/adverts/advert_port.h"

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

bool MenuRows::canWatch(MenuVideo video)
{
    return holds(MenuFact::HaveVideo) && AdvertPort::videosLeft(video.position, video.onAndroid) > 0;
}

void MenuRows::watch(MenuVideo video, Action watched)
{
    AdvertPort::playVideo(video.position, std::move(watched), video.onAndroid);
}
