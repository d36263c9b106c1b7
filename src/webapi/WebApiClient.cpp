#include "webapi/WebApiClient.h"

#include <cstdlib>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "app/MaintenanceUI.h"
#include "app/VersionController.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/ConstConfig.h"
#include "gameplay_common/Friendship.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Message.h"
#include "webapi/Serializer.h"
#include "webapi/SocialRecords.h"
#include "webapi/WebApiError.h"
#include "webapi/WebApiManager.h"

namespace Ostravins::WebApi {

using engine::FieldInfo;
using engine::FieldKind;
using engine::RecordTable;
using Quon::Serialization::Message;
using Quon::Serialization::MessageValue;
using Quon::Serialization::MsgPackSerializer;
using Quon::Serialization::Stamp;

namespace {

// --- in requests and answers
constexpr const char *responseName = "res", *errorName = "error", *sessionKeyName = "sk",
                     *maintenanceName = "maintenance", *verupName = "verup", *UnifiedVersionName = "uvID",
                     *ApplicationVersionName = "appver";

bool IsCipherKey(std::string_view key) { return key.size() == 32 && key.find_first_not_of("0123456789") == key.npos; }

std::string& CipherKeyForAes256() {
    static std::string key = [] {
        const char* setting = std::getenv("OSTRAVINS_API_KEY");
        if (setting && IsCipherKey(setting)) return std::string(setting);
        if (setting) engine::LogError("OSTRAVINS_API_KEY must be 32 digits");
        return std::string();
    }();
    return key;
}

}  // namespace

bool WebApiClient::SetCipherKey(std::string_view key) {
    if (!IsCipherKey(key)) return engine::LogError("the key of the game server must be 32 digits"), false;
    CipherKeyForAes256() = key;
    return true;
}

std::int64_t WebApiClient::GetUserSessionID() { return AppDelegator::Instance()->ConfigInstance()->ViewerID(); }

void WebApiClient::SendRequest(const std::string& route, const RecordTable& table, void* record,
                               ReceivedAction receivedAction, ErrorAction errorAction) {
    if (const FieldInfo* viewer = table.Find("viewerID")) *viewer->In<std::int64_t>(record) = GetUserSessionID();
    if (const FieldInfo* key = table.Find(sessionKeyName)) *key->In<engine::MaybeText>(record) = sessionKey;
    Bytes request;
    MsgPackSerializer().Serialize(request, record, table);
    Quon::WebApiManager::RequestPost(route, std::move(request), &WebApiClient::Serialize, std::move(receivedAction),
                                     std::move(errorAction), Quon::WebApiManager::SecurityLevel::Default);
}

bool WebApiClient::Serialize(Bytes& outData, const Bytes& inData, const std::string& sessionKey) {
    outData.clear();
    const AppDelegator* app = AppDelegator::Instance();
    const auto* versions = app->VersionControllerValue();
    const auto* boot = app->ConstConfigInstance();
    const Stamp stamps[] = {{sessionKeyName, sessionKey, {}},
                            {UnifiedVersionName, "", versions ? versions->UnifiedVersion() : 0},
                            {ApplicationVersionName, "", boot ? boot->Current().AppVer : 0}};
    const auto stamped = Quon::Serialization::Restamp(inData, stamps);
    if (!stamped) return false;
    if (CurrentDevelopMode == DevelopMode::Plain) {
        const auto json = Quon::Serialization::ToJson(*stamped);
        if (json) outData.assign(json->begin(), json->end());
        return json.has_value();
    }
    Container::TransferData transfer;
    const Bytes iv = MakeInitialVector();
    transfer.tHeader.iv = iv;
    const auto body = engine::EncryptAes(*stamped, engine::AsBytes(CipherKeyForAes256()), iv);
    if (!body) engine::LogError("a request could not be enciphered: is the game server's key set?");
    else transfer.tBody = *body;
    MsgPackSerializer().Serialize(outData, transfer);
    return true;
}

Bytes WebApiClient::MakeInitialVector() {
    static const Bytes salt = {0x4F, 0x73, 0x74, 0x72, 0x61, 0x76, 0x69, 0x6E};
    const std::string password = std::to_string(engine::RandomNumber() % 0x7FFFFFFF);
    return engine::DeriveKey(engine::AsBytes(password), salt, 1000, 16);
}

namespace {

bool ReadEnvelope(const Bytes& received, Container::TransferData& transfer) {
    return MsgPackSerializer().Deserialize(received, transfer) && !transfer.tHeader.iv.IsAbsent() &&
           !transfer.tBody.IsAbsent();
}

/// None if it was enciphered with another key, or damaged.
std::optional<Bytes> Unseal(const Container::TransferData& transfer) {
    const auto view = [](const engine::List<std::uint8_t>& list) {
        return std::span<const std::uint8_t>(list.begin(), list.size());
    };
    return engine::DecryptAes(view(transfer.tBody), engine::AsBytes(CipherKeyForAes256()), view(transfer.tHeader.iv));
}

/// The companion of an entry, such as "updated" + "items".
const FieldInfo* Companion(const RecordTable& table, std::string_view prefix, std::string_view entry) {
    for (const FieldInfo& field : table.fields) {
        const std::string_view name = field.name;
        if (name.size() == prefix.size() + entry.size() && name.starts_with(prefix) && name.ends_with(entry))
            return &field;
    }
    return nullptr;
}

bool IsCompanion(const RecordTable& table, const FieldInfo& field) {
    for (const std::string_view prefix : {"responsed", "updated", "deleted"}) {
        const std::string_view name = field.name;
        if (name.starts_with(prefix) && table.Find(name.substr(prefix.size()))) return true;
    }
    return false;
}

/// In JSON each value counts by its text.
template <class T>
bool ReadNumber(const MessageValue& value, T& number, bool isJson) {
    return value.Get(number) || (isJson && engine::ParseNumber(value.Text(), number));
}

bool ReadDeleted(const MessageValue& value, engine::List<std::int64_t>& keys, bool isJson) {
    std::int64_t single = 0;
    if (!value.IsArray()) return ReadNumber(value, single, isJson) && (keys = {single}, true);
    engine::List<std::int64_t> all(value.Count());
    for (std::size_t i = 0; i < all.size(); ++i)
        if (!ReadNumber(value.At(i), all[i], isJson)) return false;
    keys = std::move(all);
    return true;
}

bool ReadRecord(const MessageValue& value, const RecordTable& table, void* record, bool isJson) {
    return isJson ? Quon::Serialization::ReadMapLenient(value, table, record)
                  : Quon::Serialization::ReadMap(value, table, record);
}

bool ReadEntry(const MessageValue& value, const FieldInfo& field, void* record, bool isJson) {
    if (field.type.kind != FieldKind::Record) return Quon::Serialization::ReadLenient(value, field, record);
    const RecordTable& element = field.type.record();
    if (field.type.isList) return Quon::Serialization::ReadTable(value, element, *field.In<engine::ListBase>(record));
    engine::ListBase made(*element.element, 1);  // a record that fails half-way must leave nothing behind
    return ReadRecord(value, element, made.Data(), isJson) && ReadRecord(value, element, field.In<>(record), isJson);
}

bool ReadResult(const MessageValue& result, const RecordTable& table, void* record, bool isJson) {
    for (const FieldInfo& field : table.fields) {
        if (IsCompanion(table, field)) continue;
        const MessageValue value = result.Find(field.name);
        if (value.IsMap()) {
            const FieldInfo* updated = Companion(table, "updated", field.name);
            if (const MessageValue flag = value.Find("updated");
                flag && updated && !ReadNumber(flag, *updated->In<std::uint32_t>(record), isJson) && !isJson)
                return false;
            const FieldInfo* deleted = Companion(table, "deleted", field.name);
            if (const MessageValue keys = value.Find("deleted");
                keys && deleted && !ReadDeleted(keys, *deleted->In<engine::List<std::int64_t>>(record), isJson))
                return false;
        }
        const bool isRead = value && ReadEntry(value, field, record, isJson);
        if (!isRead && field.option == engine::FieldOption::Required) return false;
        if (const FieldInfo* responsed = Companion(table, "responsed", field.name))
            *responsed->In<std::uint32_t>(record) = isRead;
    }
    return true;
}

}  // namespace

std::optional<Reply> WebApiClient::Open(const Bytes& received) {
    const auto read = [](Bytes plain, std::int64_t serverTime) -> std::optional<Reply> {
        auto message = Message::Keep(std::move(plain));
        if (!message || !message->Root().IsMap()) return std::nullopt;  // only its end tells whether it deciphers
        const bool hasResult = static_cast<bool>(message->Root().Find(responseName));
        return Reply{.Message = std::make_shared<Message>(std::move(*message)),
                     .IsTrusted = true,
                     .HasResult = hasResult,
                     .ServerTime = static_cast<std::uint32_t>(serverTime)};
    };
    if (CurrentDevelopMode == DevelopMode::Plain) {
        auto converted = Quon::Serialization::FromJson(engine::AsText(received));
        if (!converted) return std::nullopt;
        return read(std::move(*converted), engine::Clock::Get().UnixSeconds());
    }
    if (Container::TransferData transfer; ReadEnvelope(received, transfer)) {
        auto plain = Unseal(transfer);
        if (plain) return read(std::move(*plain), transfer.tHeader.st);
        engine::LogWarning("Decrypt failed.");
        return std::nullopt;
    }
    auto message = Message::Keep(received);
    const auto says = [&](const char* name) { return message && message->Root().Find(name); };
    if (!says(maintenanceName) && !says(verupName) && !says(errorName)) return std::nullopt;
    return Reply{.Message = std::make_shared<Message>(std::move(*message))};
}

void WebApiClient::TakeNotices(Reply& reply) {
    std::int32_t refusal = 0;
    if (reply.ServerTime != 0) AppDelegator::Instance()->UpdateAPITime(reply.ServerTime, reply.Way);
    reply.IsRefused = !IsServed(reply, refusal);
    if (reply.IsRefused) errorCode = refusal;
}

/// Of what could come from anybody the notices are shown, but neither a key nor a result is taken.
bool WebApiClient::IsServed(Reply& reply, std::int32_t& refusal) {
    const bool isPlain = CurrentDevelopMode == DevelopMode::Plain;
    const MessageValue answer = reply.Message->Root();

    if (const MessageValue key = answer.Find(sessionKeyName); key && reply.IsTrusted) {
        std::string_view text;
        if (!key.IsNil() && !key.Get(text)) return false;
        if (!key.IsNil()) sessionKey = text;
    }
    MaintenanceUI* notice = CommonUI::Instance()->MaintenanceUI();
    if (const MessageValue value = answer.Find(maintenanceName)) {
        Container::Maintenance read;
        if (ReadRecord(value, Container::Maintenance::Table(), &read, isPlain)) {
            maintenance = read;
            // For whom the server still answers, the town stays open.
            notice->SetMaintenanceData(reply.HasResult, read.pStart, read.tStart, read.tEnd, read.interval, read.msgP);
            if (!reply.HasResult) {
                notice->DialogOpen();
                reply.WasTold = notice->IsMaintenance();  // before its hour nothing opens
                const auto* boot = AppDelegator::Instance()->ConstConfigInstance();
                if (boot && !isPlain)
                    Quon::WebApiManager::SetDelayTime(boot->Current().WebApiDelayTimeMinAfterMaintenance,
                                                      boot->Current().WebApiDelayTimeMaxAfterMaintenance);
                return false;
            }
        }
    } else if (!isPlain) {
        notice->ResetMaintenance();
    }
    if (const MessageValue value = answer.Find(verupName)) {
        std::uint32_t verup = 0;
        reply.WasTold = engine::ParseNumber(value.Text(), verup);
        if (reply.WasTold) VersionUpDialog(verup);
        return false;
    }
    if (const MessageValue value = answer.Find(errorName)) {
        const bool isKnown = engine::ParseNumber(value.Text(), refusal);
        if (isKnown) WebApiError::ClientDeserializeError(refusal);
        reply.WasTold = isKnown && !WebApiError::IsSupported(refusal);
        return false;
    }
    return reply.HasResult || isPlain;  // without a result, JSON lacks only what must be there
}

bool WebApiClient::Deserialize(const RecordTable& table, void* record, const Reply& reply) {
    if (reply.IsRefused) return false;
    const MessageValue result = reply.Message->Root().Find(responseName);
    const bool isJson = CurrentDevelopMode == DevelopMode::Plain;
    if (result && !result.IsMap()) return true;
    if (!ReadResult(result, table, record, isJson)) {
        errorCode = 0;  // the server has refused nothing
        return false;
    }
    // Whatever tells of other players says also what they are to this one.
    for (const FieldInfo& field : table.fields)
        if (field.type.isList && field.type.record == &Container::UserData::Table)
            KeepFriendStates(*field.In<engine::List<Container::UserData>>(record));
    return true;
}

void WebApiClient::VersionUpDialog(std::uint32_t verup) {
    AppDelegator* app = AppDelegator::Instance();
    CommonUI::Instance()->SetSystemDialogRoot();
    if (verup != 2) {
        Quon::ForceUpdateInfo info;
        if (const auto* boot = app->ConstConfigInstance()) {
            info.AppStoreUrl = boot->Current().AppStoreURI;
            info.GooglePlayUrl = boot->Current().GooglePlayStoreURI;
        }
        return app->ForceUpdate(info);
    }
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        "", BuiltinText("Msg_Buildin_10007900"), BuiltinText("Msg_Public_10000100"),
        engine::Bind(app,
                     [] {
                         if (!engine::World::Get().IsLoaded(WebApiError::TitleSceneName)) WebApiError::JumpToTitle();
                     }),
        0, true);
}

std::string WebApiClient::MakeDebugString(const RecordTable& table, const void* record) {
    const auto text = [&](const FieldInfo& field, bool isIndexed) {
        const std::string name = std::string("    ") + field.name;
        if (!field.type.isList) {
            const bool isRecord = field.type.kind == FieldKind::Record;
            if (field.type.kind == FieldKind::MaybeText && field.In<MaybeText>(record)->IsAbsent())
                return name + " : (null)\n";
            return name + " : " + Quon::Serialization::DebugText(field, record) + (isRecord ? "" : "\n");
        }
        const engine::ListBase& list = *field.In<engine::ListBase>(record);
        if (list.IsAbsent()) return name + " : (null)\n";
        if (list.empty()) return name + " (length=0) \n";
        std::string rows;
        for (std::size_t i = 0; i < list.size() && isIndexed; ++i)
            rows += name + "[" + std::to_string(i) + "] : " +
                    Quon::Serialization::DebugString(
                        field.type.record(), static_cast<const std::byte*>(list.Data()) + i * field.type.element->size);
        return rows;
    };
    std::string all = std::string(table.name) + " : \n";
    for (const FieldInfo& field : table.fields) {
        if (IsCompanion(table, field)) continue;
        const bool isRecord = field.type.kind == FieldKind::Record;
        all += std::string("# ") + field.name + " " +
               (isRecord ? field.type.isList ? "StructArray" : "Struct" : "Variable") + " \n";
        all += text(field, isRecord);
        if (const FieldInfo* updated = Companion(table, "updated", field.name)) all += text(*updated, false);
        if (const FieldInfo* deleted = Companion(table, "deleted", field.name)) {
            const auto& keys = *deleted->In<engine::List<std::int64_t>>(record);
            if (!keys.IsAbsent()) {
                all += std::string("    ") + deleted->name + " : ";
                for (const std::int64_t key : keys) all += std::to_string(key) + ",";
                all += "\n";
            }
        }
        if (const FieldInfo* responsed = Companion(table, "responsed", field.name)) all += text(*responsed, false);
    }
    return all;
}

}  // namespace Ostravins::WebApi
