#pragma once
#include "engine/core/component.h"
#include "framework/core/state.h"

class Text;

// The login scene, for builds whose saves lie with the player's account: the first scene names it as its next
// one. The game begins with the account's archive, unless that is empty or came from this device: then with
// what the device has.
class PlayerLoad final : public Component, public LoginState {
public:
    Ref<Text> loadButtonTxet, ErrorMsgText;
    Ref<Object> waittingMask, touristsTip, ErrorMsgWindow;
    std::string jsonData; // save entries for developers, by their keys
    FIELDS(loadButtonTxet, ErrorMsgText, waittingMask, touristsTip, ErrorMsgWindow, jsonData)

    void BtnOfLoad(); // through the publisher
    void Login();     // with the game's own account
    void BtnOfTourists();
    void BtnOfCancelTourists();
    void closeNotices();
    void Rgeme(); // restarts
    void Test();
    void CloseWaitting(); // on to the game
    void Fail();
    OPERATIONS(BtnOfLoad, Login, BtnOfTourists, BtnOfCancelTourists, closeNotices, Rgeme, Test, CloseWaitting,
               Fail)

private:
    void loggedIn();
    bool turnTo(const std::string &account, bool isKnownToBeIts);
    void beginArchive(const std::string &account);
    void goOnWithArchive(const std::string &account);
    void giveUp(const std::string &why);
    void refuse(const std::string &why);
    template<class... Args> auto whileWaiting(auto then);

    int question = 0; // the latest, whose answer counts
};
