/*
 * Sends the deck requests of the web API. Each function packs its arguments into a request record
 * and hands it, with the path of the call and both callbacks, to WebApiClient::SendRequest.
 * Nothing is checked or stored here, so valid ids and the use of the answer are the caller's
 * concern.
 */
#include "webapi/Deck.h"

namespace Ostravins::WebApi::Deck {

// Each table has to name the same field list as its struct in Deck.h. Requests pass nullptr as the
// last argument, answers a string.
RECORD_TABLE(DeckSetDecksRequest, DECK_SET_DECKS_REQUEST_FIELDS, nullptr)
RECORD_TABLE(DeckSetDecksResponse, DECK_SET_DECKS_RESPONSE_FIELDS, "")
RECORD_TABLE(DeckRemoveSruneRequest, REQUEST_COMMON_FIELDS, nullptr)
RECORD_TABLE(DeckRemoveSruneResponse, DECK_REMOVE_SRUNE_RESPONSE_FIELDS, "")
RECORD_TABLE(DeckSetRequest, DECK_SET_REQUEST_FIELDS, nullptr)
RECORD_TABLE(DeckSetResponse, DECK_SET_RESPONSE_FIELDS, "")
RECORD_TABLE(DeckSetSruneRequest, DECK_SET_SRUNE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(DeckSetSruneResponse, DECK_SET_SRUNE_RESPONSE_FIELDS, "")
RECORD_TABLE(DeckSetSubDeckRequest, DECK_SET_SUB_DECK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(DeckSetSubDeckResponse, DECK_SET_SUB_DECK_RESPONSE_FIELDS, "")

void SetDecks(uint32_t jID, uint32_t dID, const engine::List<Container::DeckInput>& decks,
              const engine::List<Container::SubDeckInput>& subdecks, uint32_t rNum, ReceivedAction receivedAction,
              ErrorAction errorAction) {
    // Designated initializers must keep the order in which the fields are declared. The common
    // request fields aren't named and keep their defaults.
    const DeckSetDecksRequest request{.jID = jID, .dID = dID, .decks = decks, .subdecks = subdecks, .rNum = rNum};
    WebApiClient::SendRequest("deck/setdecks", request, std::move(receivedAction), std::move(errorAction));
}

void SetDecks(uint32_t jID, uint32_t dID, const engine::List<Container::DeckInput>& decks,
              ReceivedAction receivedAction, ErrorAction errorAction) {
    // Marks the sub-decks as absent instead of sending a list, and sets rNum to 0.
    SetDecks(jID, dID, decks, engine::Absent, 0, std::move(receivedAction), std::move(errorAction));
}

void RemoveSrune(ReceivedAction receivedAction, ErrorAction errorAction) {
    // No deck or job id goes along: the request has the common fields and nothing else.
    WebApiClient::SendRequest(
        "deck/removesrune", DeckRemoveSruneRequest{}, std::move(receivedAction), std::move(errorAction));
}

void Set(const Container::Deck& data, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Copies the ids, the name and the seven pieces; other state of a Deck, such as what
    // IsHideHacs reports, isn't sent.
    const DeckSetRequest request{
        .jID = data.jID,
        .dID = data.dID,
        .dName = data.dName,
        .slot1 = data.slot1,
        .slot2 = data.slot2,
        .slot3 = data.slot3,
        .slot4 = data.slot4,
        .ac1 = data.ac1,
        .ac2 = data.ac2,
        .ac3 = data.ac3};
    WebApiClient::SendRequest("deck/set", request, std::move(receivedAction), std::move(errorAction));
}

void SetSrune(uint32_t jID, uint32_t dID, const engine::List<int64_t>& srunes1, const engine::List<int64_t>& srunes2,
              const engine::List<int64_t>& srunes3, const engine::List<int64_t>& srunes4, ReceivedAction receivedAction,
              ErrorAction errorAction) {
    const DeckSetSruneRequest request{
        .jID = jID, .dID = dID, .srunes1 = srunes1, .srunes2 = srunes2, .srunes3 = srunes3, .srunes4 = srunes4};
    WebApiClient::SendRequest("deck/setsrune", request, std::move(receivedAction), std::move(errorAction));
}

void SetSubDeck(uint32_t jID, uint32_t dID, const engine::List<int64_t>& slot, ReceivedAction receivedAction,
                ErrorAction errorAction) {
    // The request is a temporary, which lives until SendRequest has returned.
    WebApiClient::SendRequest("deck/setsubdeck", DeckSetSubDeckRequest{.jID = jID, .dID = dID, .slot = slot},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Deck
