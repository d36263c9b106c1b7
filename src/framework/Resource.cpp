#include "framework/Resource.h"

namespace Quon::Res {

std::vector<std::string> EngineAsset::Exts() const {
    return {
        "data",   "anim",  "controller", "mask", "wav", "mp3",   "ogg",      "aif",  "aiff",  "mod",  "it",  "s3m",
        "xm",     "mixer", "cubemap",    "ttf",  "otf", "dfont", "template", "mat",  "fbx",   "obj",  "dae", "3ds",
        "dxf",    "blend", "max",        "ma",   "mb",  "mov",   "mp4",      "m4v",  "mpg",   "mpeg", "avi", "physics",
        "shader", "txt",   "html",       "htm",  "xml", "json",  "csv",      "yaml", "bytes", "png",  "jpg", "jpeg",
        "tga",    "psd",   "gif",        "bmp",  "tif", "exr",   "asset",    "scene"};
}

}  // namespace Quon::Res
