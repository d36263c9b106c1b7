/*
 * Asks the server to check the medals and opens the player's own profile once the answer is there.
 * The user and his jobs are read from the client database only then, inside the callback. A lobby
 * below the main UI gets the data if there is one, otherwise the common profile UI does.
 */
#include "social/profile/OwnProfile.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/lobby/HomeLobbyBase.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

void OwnProfile::Open(SceneHome* home) {
    using Ostravins::WebApi::Home::HomeCheckMedalResponse;
    checkMedal.SendAndStore<HomeCheckMedalResponse>(
        home, [](auto received, auto failed) { Ostravins::WebApi::Home::CheckMedal(received, failed); },
        [home](const HomeCheckMedalResponse* answer) {
            // A null answer leaves the profile closed.
            if (!answer) return;
            const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
            Ostravins::WebApi::Container::UserData user;
            engine::List<Ostravins::WebApi::Container::UserJob> jobs{};
            account->GetMyUserData(user);
            account->GetMyUserJobs(jobs);
            // From there the way leads to the equipment and back into the room.
            if (auto* lobby = home->MainUiRoot()->GetInChildren<HomeLobbyBase>())
                return lobby->ToProfile(user, jobs, answer->medals);
            // Reached only without a lobby, as the branch above returns.
            CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
                home, user, jobs, answer->medals, Ostravins::OstravinsSystemUtil::GetUserSkills(), true);
        });
}
