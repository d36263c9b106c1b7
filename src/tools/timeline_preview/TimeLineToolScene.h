/*
 * Declares the scene that owns the preview manager and passes the engine's frame callbacks on to
 * it once loading is over.
 */
#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class PreviewSolid;
class TimeLinePreviewCamera;
class TimeLinePreviewManager;
class TimeLinePreviewScaleBox;

/// The timeline tool's stage; `./play --scene TimeLineTool` opens it.
class TimeLineToolScene : public Tavro::CustomBehaviour {
public:
    TimeLineToolScene();
    ~TimeLineToolScene();
    // Null until StartUp has made it, and it may still be loading after that.
    TimeLinePreviewManager* PreviewMng() const { return previewMng.Get(); }

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnStep();
    void OnLateFrame();
    void OnGui();
    void OnPicture(engine::PictureArea& area);

private:
    engine::Routine StartUp();

    PART(TimeLinePreviewCamera, previewCamera);
    PART(PreviewSolid, stagePlane);
    PART(TimeLinePreviewScaleBox, scaleBox);
    engine::Own<TimeLinePreviewManager> previewMng;
    // Set at the end of StartUp, not when previewMng is made.
    bool isSetUp = false;
};
