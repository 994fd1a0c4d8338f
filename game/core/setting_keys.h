#pragma once

#include <string>

namespace mirelane {

/// Under which keys the player's settings stand in the parameter store. The scene names them.
struct SettingKeys {
    std::string styleTextAKey;  // what texts put in place of two marks, such as the player's name
    std::string styleTextBKey;
    std::string styleTextCKey;
    std::string bgmVolumeKey;
    std::string voiceVolumeKey;
    std::string seVolumeKey;
    std::string cueVolumeKey;
    std::string soundChoiceKeyA;  // the music steps back while somebody speaks
    std::string soundChoiceKeyB;  // going on cuts the voice off
    std::string messageSpeedKey;  // how fast the letters come
    std::string messageValueKey;
    std::string textColourKey;      // lines that were read before have a colour of their own
    std::string messageFlagKey;     // `GameMain::IsSettingOn`
    std::string markupKeepKey;      // reading aids are shown
    std::string autoWaitKey;        // how soon the story goes on by itself
    std::string messageChoiceKeyA;  // skipping stops at lines that were not yet read
    std::string messageChoiceKeyB;  // choices end skipping
    std::string previewAlphaKey;    // how solid the message window is

    static void Describe(auto& v) {
        v.Field("styleTextAKey", &SettingKeys::styleTextAKey);
        v.Field("styleTextBKey", &SettingKeys::styleTextBKey);
        v.Field("styleTextCKey", &SettingKeys::styleTextCKey);
        v.Field("bgmVolumeKey", &SettingKeys::bgmVolumeKey);
        v.Field("voiceVolumeKey", &SettingKeys::voiceVolumeKey);
        v.Field("seVolumeKey", &SettingKeys::seVolumeKey);
        v.Field("cueVolumeKey", &SettingKeys::cueVolumeKey);
        v.Field("soundChoiceKeyA", &SettingKeys::soundChoiceKeyA);
        v.Field("soundChoiceKeyB", &SettingKeys::soundChoiceKeyB);
        v.Field("messageSpeedKey", &SettingKeys::messageSpeedKey);
        v.Field("messageValueKey", &SettingKeys::messageValueKey);
        v.Field("textColourKey", &SettingKeys::textColourKey);
        v.Field("messageFlagKey", &SettingKeys::messageFlagKey);
        v.Field("markupKeepKey", &SettingKeys::markupKeepKey);
        v.Field("autoWaitKey", &SettingKeys::autoWaitKey);
        v.Field("messageChoiceKeyA", &SettingKeys::messageChoiceKeyA);
        v.Field("messageChoiceKeyB", &SettingKeys::messageChoiceKeyB);
        v.Field("previewAlphaKey", &SettingKeys::previewAlphaKey);
    }
};

}  // namespace mirelane
