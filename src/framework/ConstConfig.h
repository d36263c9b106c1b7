#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quon {

/// Against which version an update is forced, and what its notice says.
struct ForceUpdateInfo {
    std::string NeedVersion, AppStoreUrl, GooglePlayUrl, TitleText, BodyText, ButtonText;
};

/// The boot configuration: the server environments, and the effective values of the one that was applied.
class ConstConfig {
public:
    using ForceUpdateInfo = Quon::ForceUpdateInfo;

    /// One environment; what it leaves out comes from the entry "Default".
    struct Body {
        std::string Name, User, ApiServerURI, BillingURI, RelayMasterURI;
        int RelayMasterPort = 0;
        std::optional<std::string> AssetBundleURI;
        float WebApiTimeout = 0, WebApiTimeoutInterval = 0;
        int WebApiRetryCount = 0, DownloadTimeout = 0, DownloadTimeoutInterval = 0, DownloadRetryCount = 0;
        std::string HelpTopUrliOS, HelpUrliOS, HelpTopUrlAndroid, HelpUrlAndroid;
        std::string VEMOToSId, VEMOEBIZRuleId, VEMOAoSId, VEMOToSUrl, VEMOEBIZRuleUrl, VEMOAoSUrl;
        std::string AppStoreURI, GooglePlayStoreURI;
        int AppVer = 0;
        std::string PartyRecruitUrlFormat, InviteUrl, HtmlURI;
        std::shared_ptr<const Quon::ForceUpdateInfo> ForceUpdateInfo;
        int WebApiDelayTimeMinAfterMaintenance = 0, WebApiDelayTimeMaxAfterMaintenance = 0;

        const std::string& HelpTopUrl() const { return HelpTopUrlAndroid; }
        const std::string& HelpUrl() const { return HelpUrlAndroid; }
        void Overwrite(const Body& other);
    };

    /// Throws std::runtime_error for a text that is no boot configuration, one without "Servers" included: the caller
    /// asks the player to try again.
    explicit ConstConfig(std::string_view json);

    /// "Default" overlaid with the entry of that exact name, if there is one.
    void Apply(std::string_view env);
    bool OverwriteCurrent(std::string_view env);

    const Body& Current() const { return current; }
    const std::vector<Body>& Servers() const { return servers; }
    /// The first one that is not "Default"; "" if there is none.
    const std::string& DefaultServerName() const { return defaultServerName; }

    /// Where the boot file of an application version lies. Base address and key are settings of the build, given by the
    /// environment as OSTRAVINS_BOOT_URL and OSTRAVINS_BOOT_KEY or by the local world.
    static std::string GetConstConfigURL(std::string_view version);
    static const std::string& ConstConfigKey();
    static void SetDeployment(std::string baseUrl, std::string key);

private:
    std::vector<Body> servers;
    Body current;
    std::string defaultServerName;
};

}  // namespace Quon
