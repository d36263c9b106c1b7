#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiClient.h"

/// Signs in to a game server and sends it any call of the catalogue; a menu shows what came back.
class SceneWebApiTest : public Tavro::CustomBehaviour {
public:
    enum class TestApiType : int {
        Player, Quest, World, Skill, Job, Equipment, Item, Deck, Pbox, Friend, User, Gacha, Home, Master, Version, Debug
    };
    using Reply = Ostravins::WebApi::Reply;

    /// Sends the call of that number, if there is one and all that it needs is known.
    void testApi(TestApiType type, std::int32_t no);
    void TestQuestCheck();

    void OnMade();
    void OnStart();
    void OnGui();

private:
    struct Call;
    static const std::vector<Call>& Calls();
    engine::Routine StartUp();

    /// Most answers are only read, and told in the menu.
    template <class Answer>
    void ReceivedAction(const Reply& reply);
    template <class Answer>
    bool Read(Answer& answer, const Reply& reply);
    void PlayerLoginOrCreateReceivedAction(const Reply& reply);
    void PlayerLoginReceivedAction(const Reply& reply);
    void PlayerCheckReceivedAction(const Reply& reply);
    void EquipmentSellReceivedAction(const Reply& reply);
    void QuestCheckReceivedAction(const Reply& reply);
    void QuestRoomlistReceivedAction(const Reply& reply);
    void ChooseWeapon();
    void ErrorAction(std::int64_t code, const std::string& text);
    void TakeAccount(std::int64_t installID, std::int64_t viewerID);
    void Tell(const std::string& text);
    /// None while no such room is known.
    const Ostravins::WebApi::Container::QuestRoom* SelectedRoom() const;

    std::int64_t testInstallID = 1, testViewerID = 10001;
    bool isLoginComplete = false, isWebApiQuestCheck = false;
    engine::List<Ostravins::WebApi::Container::QuestBody> testQuests{engine::Absent};
    engine::List<Ostravins::WebApi::Container::QuestRoom> testQuestRooms{engine::Absent};
    std::int32_t selectRoomNo = 0;
    std::uint32_t jID = 110100;
    std::int64_t eAid = 0;

    std::vector<std::string> told;  // line by line
    engine::Vec2 callPosition{0, 0}, toldPosition{0, 0};
};
