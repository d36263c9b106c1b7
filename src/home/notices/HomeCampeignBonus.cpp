/*
 * Runs the popup for a campaign's login gift. Init builds the icon and the two animations, SetUp
 * fills in one gift and opens the window after a delay, and Close shuts it and then calls back.
 * The button and the window's own close action both end in Close with the callback stored by
 * SetUp. Init has to come before SetUp, which uses the icon, the animations and the home scene.
 */
#include "home/notices/HomeCampeignBonus.h"

#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "ui/ResultAnim.h"
#include "ui/SpriteCollection.h"
#include "webapi/ProgressRecords.h"

REGISTER_TEMPLATE("UI/Home/HomeCampeignBonus", HomeCampeignBonus)

using namespace Ostravins;

void HomeCampeignBonus::SetResolutionScale(float scale) {
    for (const auto& object : scaleObj) object->SetLocalScale({scale, scale, scale});
}

void HomeCampeignBonus::Init(SceneHome* homeScene, const Prefab& itemSetPrefab, const Prefab& shinePrefab,
                             const Prefab& glitterPrefab) {
    Object()->SetActive(false);
    home = homeScene;
    // Each of the three is made only if it is not there yet, so Init may run again without
    // doubling them.
    if (!icon) icon = itemSetPrefab->Make<itemSetIcon>(iconRoot);
    if (!getShineAnim) getShineAnim = shinePrefab->Make<ResultAnim>(shineRoot);
    if (!getGlitterAnim) getGlitterAnim = glitterPrefab->Make<ResultAnim>(glitterRoot);
    btn->SetButtonText(MessageText("Msg_Public_10000100"));
    // Reads onClosedCallback when pressed, so one Setup serves each later SetUp.
    btn->Setup(engine::Bind(this, [this] { Close(onClosedCallback); }));
}

void HomeCampeignBonus::SetUp(const WebApi::Container::CampaignLoginBonus& data, float delay, engine::Action callback) {
    onClosedCallback = std::move(callback);
    const TableContainer& tables = *HomeShare::Tables();
    if (Master::LoginBonusCampaign campaign; tables.Find(data.lcID, campaign)) {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        if (const auto& images = HomeShare::LoginImages(*home))
            images->GetSpriteAndMaterial(
                campaign.TitleImageValue(tables.Sheet<Master::LoginBonusCampaign>()), sprite, material);
        // The sprite stays null when the login images are not there, and the title then keeps its
        // present picture.
        if (sprite) titleImage->SetImageSpriteAndMaterial(sprite, material);
    }
    if (Master::ItemSetData reward; tables.Find(data.isID, reward)) {
        icon->SetIcon(home, reward);
        itemNameText->SetText(MessageText(
            "Msg_Guild_10021400", OstravinsSystemUtil::GetItemSetName(tables, reward, MsgAttribute::Indent),
            icon->GetNum()));
    }
    // Hidden until the window has opened; the callback below shows and starts them.
    for (const auto& anim : {getShineAnim, getGlitterAnim}) anim->Object()->SetActive(false);
    // Taken before the delay begins and released once the window is open, so the lock covers the
    // wait as well. The shared pointer lets the copyable callback keep it alive.
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    const engine::Action close = engine::Bind(this, [this] { Close(onClosedCallback); });
    window.OpenOver(Object(), rect, close,
                    engine::Bind(this,
                                 [this, lock] {
                                     for (const auto& anim : {getShineAnim, getGlitterAnim}) {
                                         anim->Object()->SetActive(true);
                                         anim->StartAnim(false);
                                     }
                                     lock->Release();
                                 }),
                    delay);
}

// `callback` is taken by value because it may lead to another SetUp, which overwrites
// onClosedCallback while the old one is still running.
void HomeCampeignBonus::Close(engine::Action callback) {
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    window.Close(engine::Bind(this, [lock, callback] {
        // Released before the callback, so whatever the callback opens next does not start under
        // this lock.
        lock->Release();
        callback();
    }));
}
