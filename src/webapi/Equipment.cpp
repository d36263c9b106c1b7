/*
 * Sends requests about owned equipment to the web API. Each function fills one request record and
 * passes it with the path and both callbacks to WebApiClient::SendRequest. Pieces are named by
 * their eAid, and what is used on them goes along as lists. Nothing here changes the stored
 * equipment; DBMyAccount has the methods for that.
 */
#include "webapi/Equipment.h"

namespace Ostravins::WebApi::Equipment {

// Requests and answers go in pairs, and each table has to use the field list of its own struct.
RECORD_TABLE(EquipmentUpgradeRequest, EQUIPMENT_UPGRADE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(EquipmentUpgradeResponse, EQUIPMENT_UPGRADE_RESPONSE_FIELDS, "")
RECORD_TABLE(EquipmentSynthesisRequest, EQUIPMENT_SYNTHESIS_REQUEST_FIELDS, nullptr)
RECORD_TABLE(EquipmentSynthesisResponse, EQUIPMENT_SYNTHESIS_RESPONSE_FIELDS, "")
RECORD_TABLE(EquipmentCompositeRequest, EQUIPMENT_COMPOSITE_REQUEST_FIELDS, nullptr)
RECORD_TABLE(EquipmentCompositeResponse, EQUIPMENT_COMPOSITE_RESPONSE_FIELDS, "")
RECORD_TABLE(EquipmentSellRequest, EQUIPMENT_SELL_REQUEST_FIELDS, nullptr)
RECORD_TABLE(EquipmentSellResponse, EQUIPMENT_SELL_RESPONSE_FIELDS, "")
RECORD_TABLE(EquipmentLockRequest, EQUIPMENT_LOCK_REQUEST_FIELDS, nullptr)
RECORD_TABLE(EquipmentLockResponse, EQUIPMENT_LOCK_RESPONSE_FIELDS, "")

void Upgrade(int64_t eAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Only eAid is set; the remaining request fields keep their defaults.
    WebApiClient::SendRequest(
        "equipment/upgrade", EquipmentUpgradeRequest{.eAid = eAid}, std::move(receivedAction), std::move(errorAction));
}

void Synthesis(int64_t eAid, const engine::List<int64_t>& material, const engine::List<uint32_t>& sID,
               const engine::List<uint32_t>& sNum, ReceivedAction receivedAction, ErrorAction errorAction) {
    // sID and sNum are passed on as two separate lists, in the caller's order.
    const EquipmentSynthesisRequest request{.eAid = eAid, .material = material, .sID = sID, .sNum = sNum};
    WebApiClient::SendRequest("equipment/synthesis", request, std::move(receivedAction), std::move(errorAction));
}

void Composite(int64_t eAid, const engine::List<int64_t>& material, const engine::List<uint32_t>& abrasiveIDs,
               const engine::List<uint32_t>& abrasiveNums, uint32_t tutorial, ReceivedAction receivedAction,
               ErrorAction errorAction) {
    // The field names differ from the parameters: abrasiveIDs goes into abrasives and abrasiveNums
    // into num. Both parameters are lists of uint32_t, so their types wouldn't reveal a mix-up.
    const EquipmentCompositeRequest request{
        .eAid = eAid, .material = material, .abrasives = abrasiveIDs, .num = abrasiveNums, .tutorial = tutorial};
    WebApiClient::SendRequest("equipment/composite", request, std::move(receivedAction), std::move(errorAction));
}

void Composite(int64_t eAid, const engine::List<int64_t>& material, const engine::List<uint32_t>& abrasiveIDs,
               const engine::List<uint32_t>& abrasiveNums, ReceivedAction receivedAction, ErrorAction errorAction) {
    // Sends tutorial as 0 and moves the callbacks on through the longer form.
    Composite(eAid, material, abrasiveIDs, abrasiveNums, 0, std::move(receivedAction), std::move(errorAction));
}

void Sell(const engine::List<int64_t>& eAid, ReceivedAction receivedAction, ErrorAction errorAction) {
    // eAid is a list here, so one request can name several pieces.
    WebApiClient::SendRequest(
        "equipment/sell", EquipmentSellRequest{.eAid = eAid}, std::move(receivedAction), std::move(errorAction));
}

void Lock(int64_t eAid, bool isLock, ReceivedAction receivedAction, ErrorAction errorAction) {
    // One path serves both directions, with isLock sent as the flag.
    WebApiClient::SendRequest("equipment/lock", EquipmentLockRequest{.eAid = eAid, .flag = isLock},
                              std::move(receivedAction), std::move(errorAction));
}

}  // namespace Ostravins::WebApi::Equipment
