#pragma once

#include "battle/menus/board/BoardEditAreas.h"
#include "engine/Clock.h"
#include "gameplay_common/ServerCall.h"

class FlipButton;
class PressUpWindow;

/// Where the player arranges the four shortcuts of his palette: he holds an action to read of it, and drags it on to a
/// shortcut. Shortcuts are swapped likewise.
class BoardEditUI : public Tavro::CustomBehaviour {
public:
    enum class BoardType : int { Home, Battle };
    enum class DragState : int { None, ShowDetail, Drag, ShortcutDrag };
    using ShortCuts = BoardEditUIShortCutArea::ShortCuts;
    using CloseCallback = engine::Callback<void(const ShortCuts&)>;
    using SpriteTable = BoardEditUIArea::SpriteTable;

    /// What the board is filled with.
    static constexpr auto CreateButtonActionDatasFromAPIResponse =
        &BattleActionDatas::CreateButtonActionDatasFromAPIResponse;

    void Init();
    void SetSpriteDatas(SpriteTable skillIcon, SpriteTable skillName, SpriteTable itemIcon);
    void DataSetup(BattleActionButtonDatas skillList, BattleActionButtonDatas portableList, const ShortCuts& shortCuts);
    /// That of the town is saved on the game server; a battle is only told of the new arrangement.
    void Open(BoardType type, CloseCallback callback);
    void Close();
    bool IsOpen() const { return rootObject->IsActiveSelf(); }
    const ShortCuts& GetAfterShortCutDatas() const { return shortCutArea->GetShortcutDatas(); }
    void SetSeal(bool isActive);
    void SetSilence(bool isActive);
    void ChangeSeal();

    // --- for its areas
    void SetImageAndMaterial(const BattleActionButtonData& data);
    void SetSkillInfo(BoardEditButton& editButton, const SkillButtonBase::Data& sourceData, float scale);
    void OpenDetailWindow(BoardEditButton* button);
    void DragShortCut(BoardEditButton* button);
    const engine::SpritePtr& Image() const { return image; }
    const engine::SpritePtr& NameImage() const { return nameImage; }
    const engine::MaterialPtr& ImageMaterial() const { return imageMaterial; }
    const engine::MaterialPtr& NameMaterial() const { return nameMaterial; }

    void OnFrame();

private:
    engine::Vec2 ConvertPositionToUIScreenPos() const;
    void UpdateDragLogic();
    void UpdateDragShortcutLogic();
    void MoveDragItem();
    void DragStart();
    void SetDragItem(BoardEditButton& button, bool isShortCut);
    void DragFinish();
    void DropAction();
    void OnPushDecideButton();
    void Save();

    PART(engine::Image, maskObject);
    PART(engine::SceneObject, rootObject);
    PART(engine::Image, background, "rootObject");
    PART(engine::Text, titleText, "rootObject/");
    PART(engine::Text, skillLabelText, "rootObject/");
    PART(engine::Text, itemLabelText, "rootObject/");
    PART(BoardEditUISkillArea, skillArea, "rootObject/");
    PART(BoardEditUIItemArea, itemArea, "rootObject/");
    PART(BoardEditUIShortCutArea, shortCutArea, "rootObject/");
    PART(FlipButton, decideButton, "rootObject/");
    PART(BoardEditButton, dragItem, "rootObject/");  // follows the finger

    DragState dragState = DragState::None;
    BoardType boardType = BoardType::Home;
    engine::Time prevDragTime;  // of the long press
    engine::Ref<BoardEditButton> dragSourceItem, reserveDragItem;
    int onDropIndex = -1, dragSourceIndex = -1;
    SpriteTable skillSpriteScriptable, skillNameSpriteScriptable, itemSpriteScriptable;
    BattleActionButtonDatas skillDatas, portableItemDatas;
    ShortCuts shortCutDatas;
    engine::SpritePtr image, nameImage;
    engine::MaterialPtr imageMaterial, nameMaterial;
    CloseCallback closeCallback;
    engine::Ref<PressUpWindow> pressupWindow;
    ServerCall saving;
};
