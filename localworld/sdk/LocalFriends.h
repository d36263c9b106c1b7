#pragma once

#include "localworld/sdk/LocalAccounts.h"
#include "localworld/sdk/LocalServices.h"

namespace localworld {

/// The friends graph. Friends who play are the guild's residents; the others come from the publisher's sample data.
class LocalFriends : public LocalService<Morvath::native::GraphService, Morvath::ServiceType::ServiceGraph> {
    using Query = const Morvath::native::GraphQuery&;
    using Keys = std::vector<std::string>;
    using Profile = Morvath::native::UserProfile;
    using Profiles = std::vector<Profile>;
    using Error = Morvath::native::Error;
    template <class T>
    using Answer = Morvath::native::GraphResult<T>;

public:
    LocalFriends(SdkThread& thread, const LocalAccounts& accounts, Profiles notPlaying);

    struct Friends {
        Profiles playing, notPlaying;
    };
    void SetFriends(Friends value);
    std::vector<Morvath::native::GraphMessage> SentMessages() const;

    void getUserProfiles(const Keys& userKeys, Query query, Answer<Profiles> answer) override;
    Morvath::native::GraphProvider* getCurrentGraphProvider() override;
    Morvath::native::ProfileGraph* getProfileGraph() override { return &graph; }
    Morvath::native::GameFriendsGraph* getGameFriendsGraph() override { return &graph; }
    Morvath::native::NonGameFriendsGraph* getNonGameFriendsGraph() override { return &graph; }
    std::string moduleVersion() const override { return "local"; }

private:
    /// All interfaces know the same people.
    struct Graph : Morvath::native::VemoProviderGraph {
        explicit Graph(LocalFriends& friends) : friends(friends) {}
        Morvath::AuthProvider providerId() const override { return Morvath::AuthProvider::AuthProviderVemo; }
        void getProfile(Query query, Answer<Profile> answer) override;
        void getGameFriends(const Keys& userKeys, Query query, Answer<Profiles> answer) override;
        void getGameFriends(Query query, Answer<Morvath::native::GraphProfileResponse> answer) override;
        void getGameFriendUserKeys(Query query, Answer<Morvath::native::GraphKeyResponse> answer) override;
        void getNonGameFriends(Query query, Answer<Morvath::native::GraphProfileResponse> answer) override;
        void sendMessage(const Morvath::native::GraphMessage& message, Morvath::native::Done answer) override;
        LocalFriends& friends;
    };
    struct GuestProvider : Morvath::native::GraphProvider {
        Morvath::AuthProvider providerId() const override { return Morvath::AuthProvider::AuthProviderGuest; }
    };

    /// Answers with what `find` gives for the friends as the network or the cache knows them.
    template <class T, class Find>
    void Ask(const char* what, Query query, Answer<T> answer, Find find);
    Profile Own() const;

    const LocalAccounts& accounts;
    Friends friends;
    std::optional<Friends> cache;  // as the network last told
    std::vector<Morvath::native::GraphMessage> messages;
    Graph graph{*this};
    GuestProvider guest;
};

}  // namespace localworld
