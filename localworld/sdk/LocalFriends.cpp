#include "localworld/sdk/LocalFriends.h"

#include "localworld/data/JsonFile.h"
#include "localworld/data/SheetWriter.h"
#include "platform_sdk/binding/GraphService.h"

namespace localworld {

using Morvath::AuthProvider;
using Morvath::CacheLoadControl;
using Morvath::GraphError;
using Morvath::native::GraphKeyResponse;
using Morvath::native::GraphMessage;
using Morvath::native::GraphProfileResponse;
using Morvath::native::GraphQuery;
using Morvath::native::GraphService;
using Morvath::native::UserProfile;

namespace {

/// The part of a list that one page shows.
template <class T, class Page>
std::vector<T> PageOf(const std::vector<T>& all, const GraphQuery& query, Page& page) {
    const auto total = static_cast<std::int32_t>(all.size());
    const std::int32_t first = std::min(query.offset, total), last = first + std::min(query.limit, total - first);
    page.offset = first, page.limit = query.limit, page.count = last - first, page.total = total;
    return {all.begin() + first, all.begin() + last};
}

/// Only who asks for the provider's fields gets them.
UserProfile Shown(UserProfile profile, const GraphQuery& query) {
    if (!query.isWithProviderInfo) {
        profile.ProviderId = AuthProvider::AuthProviderNone;
        profile.ProviderKey.clear();
    }
    return profile;
}
std::vector<UserProfile> Shown(std::vector<UserProfile> profiles, const GraphQuery& query) {
    for (UserProfile& profile : profiles) profile = Shown(profile, query);
    return profiles;
}

/// In the order of the keys. Nobody has two.
std::vector<UserProfile> FindAll(const std::vector<std::string>& userKeys, const std::vector<UserProfile>& people,
                                 const GraphQuery& query) {
    std::vector<UserProfile> found;
    for (const std::string& key : userKeys)
        if (const auto one = std::ranges::find(people, key, &UserProfile::UserKey); one != people.end())
            found.push_back(Shown(*one, query));
    return found;
}

std::vector<UserProfile> Residents() {
    std::vector<UserProfile> profiles;
    for (const auto& resident : ReadJson(SheetFolder() + "/../game/residents.json")) {
        const std::string key = resident.value("publisherID", "");
        if (!key.empty())
            profiles.push_back({.UserKey = key,
                                .DisplayName = resident.at("user").at("uName"),
                                .ProviderId = AuthProvider::AuthProviderVemo,
                                .ProviderKey = key});
    }
    return profiles;
}

}  // namespace

LocalFriends::LocalFriends(SdkThread& thread, const LocalAccounts& accounts, Profiles notPlaying)
    : LocalService(thread), accounts(accounts), friends{Residents(), std::move(notPlaying)} {}

void LocalFriends::SetFriends(Friends value) {
    const std::lock_guard lock(mutex);
    friends = std::move(value);
}

std::vector<GraphMessage> LocalFriends::SentMessages() const {
    const std::lock_guard lock(mutex);
    return messages;
}

UserProfile LocalFriends::Own() const {
    return {.UserKey = accounts.getUserKey(),
            .DisplayName = "You",
            .ProviderId = accounts.getProviderId(),
            .ProviderKey = accounts.getProviderKey()};
}

template <class T, class Find>
void LocalFriends::Ask(const char* what, Query query, Answer<T> answer, Find find) {
    thread.Later(what, [this, query, answer, find](const Error* failure) {
        const auto refuse = [&](GraphError code, const char* message) {
            const Error error{static_cast<int>(code), message};
            answer(false, false, nullptr, &error);
        };
        if (query.offset < GraphService::offsetMin || query.limit < 1 || query.limit > GraphService::limitMax)
            return refuse(GraphError::GraphInvalidParameterError, "there is no such page");

        std::unique_lock lock(mutex);
        const bool mayCache = query.cachePolicy != CacheLoadControl::AlwaysNetwork,
                   mayNetwork = query.cachePolicy != CacheLoadControl::AlwaysCache,
                   isCacheFirst = !mayNetwork || query.cachePolicy == CacheLoadControl::PreferCache;
        const bool isCached = mayCache && cache && (isCacheFirst || failure);
        if (!isCached && mayNetwork && !failure) cache = friends;
        const std::optional<Friends> known = isCached || (mayNetwork && !failure) ? cache : std::nullopt;
        lock.unlock();

        if (known) {
            const T result = find(*known);
            answer(true, isCached, &result, nullptr);
        } else if (failure) {
            answer(false, false, nullptr, failure);
        } else {
            refuse(GraphError::GraphNoDataError, "nothing is known yet");
        }
    });
}

void LocalFriends::getUserProfiles(const Keys& userKeys, Query query, Answer<Profiles> answer) {
    Ask("getUserProfiles", query, answer, [this, userKeys, query](const Friends& known) {
        Profiles people{Own()};
        for (const Profiles* list : {&known.playing, &known.notPlaying})
            people.insert(people.end(), list->begin(), list->end());
        return FindAll(userKeys, people, query);
    });
}

Morvath::native::GraphProvider* LocalFriends::getCurrentGraphProvider() {
    switch (accounts.getProviderId()) {
        case AuthProvider::AuthProviderVemo: return &graph;
        case AuthProvider::AuthProviderGuest: return &guest;
        default: return nullptr;
    }
}

void LocalFriends::Graph::getProfile(Query query, Answer<Profile> answer) {
    friends.Ask("getProfile", query, answer, [this, query](const Friends&) { return Shown(friends.Own(), query); });
}

void LocalFriends::Graph::getGameFriends(const Keys& userKeys, Query query, Answer<Profiles> answer) {
    friends.Ask("getGameFriends", query, answer,
                [userKeys, query](const Friends& known) { return FindAll(userKeys, known.playing, query); });
}

void LocalFriends::Graph::getGameFriends(Query query, Answer<GraphProfileResponse> answer) {
    friends.Ask("getGameFriends", query, answer, [query](const Friends& known) {
        GraphProfileResponse page;
        page.userProfiles = Shown(PageOf(known.playing, query, page), query);
        return page;
    });
}

void LocalFriends::Graph::getGameFriendUserKeys(Query query, Answer<GraphKeyResponse> answer) {
    friends.Ask("getGameFriendUserKeys", query, answer, [query](const Friends& known) {
        GraphKeyResponse page;
        for (const Profile& profile : PageOf(known.playing, query, page)) page.userKeys.push_back(profile.UserKey);
        return page;
    });
}

void LocalFriends::Graph::getNonGameFriends(Query query, Answer<GraphProfileResponse> answer) {
    friends.Ask("getNonGameFriends", query, answer, [query](const Friends& known) {
        GraphProfileResponse page;
        page.userProfiles = Shown(PageOf(known.notPlaying, query, page), query);
        return page;
    });
}

void LocalFriends::Graph::sendMessage(const GraphMessage& message, Morvath::native::Done answer) {
    friends.thread.Later("sendMessage", [this, message, answer](const Error* failure) {
        const std::lock_guard lock(friends.mutex);
        const auto isFriend = [&](const std::string& key) {
            for (const Profiles* list : {&friends.friends.playing, &friends.friends.notPlaying})
                for (const Profile& profile : *list)
                    if (profile.ProviderKey == key) return true;
            return false;
        };
        const Error noMessage{static_cast<int>(GraphError::GraphEventInvalidParameterError), "it is no message"};
        const Error noFriend{static_cast<int>(GraphError::GraphEventInvalidAccountError), "it goes to nobody's friend"};
        if (!failure && (message.receivers.empty() || !nlohmann::json::accept(message.contentJson)))
            failure = &noMessage;
        if (!failure && !std::ranges::all_of(message.receivers, isFriend)) failure = &noFriend;
        if (!failure) friends.messages.push_back(message);
        answer(!failure, failure);
    });
}

}  // namespace localworld
