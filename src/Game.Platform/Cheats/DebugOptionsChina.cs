using System.ComponentModel;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Texts;

namespace Game.Platform.Cheats;

/// <summary>What testers set for the edition whose accounts and payments go through the publisher.</summary>
[DebugPage(DebugPages.China)]
[Buttons(China, "BypassChinaLoginVerify")]
[Buttons(Progression, "CompleteTutorial", "CompleteBaseTutorial", "ResetPlayer", "ResetPlayerBackup", "ResetPlayerToken", "RestartGame")]
public sealed partial class DebugOptionsChina
{
    private const string China = "China";
    private const string Progression = "Progression";

    [Dependency] private partial CorvixClient Publisher { get; }

    /// <summary>Whom the publisher's stand-in lets in. The game begins anew with him.</summary>
    [Category(China)]
    public string ChangeAccount
    {
        get => PlayerPreferences.CustomLoginUsername;
        set
        {
            PlayerPreferences.CustomLoginUsername = value;
            Publisher.LogoutAndNotify();
        }
    }

    [Category(China)]
    public int SupportChannelId
    {
        get => PlayerPreferences.SupportChannelId;
        set => PlayerPreferences.SupportChannelId = value;
    }

    [Category(China)]
    public string CustomSDKChannel
    {
        get => PlayerPreferences.CustomSDKChannel;
        set => PlayerPreferences.CustomSDKChannel = value;
    }

    [Category(China)]
    public string CustomSubSDKChannel
    {
        get => PlayerPreferences.CustomSubSDKChannel;
        set => PlayerPreferences.CustomSubSDKChannel = value;
    }

    [Category(China)] public Task ChangeLanguageToChinese() => Speak("zh-CN");
    [Category(China)] public Task ChangeLanguageToPortuguese() => Speak("pt-BR");

    [Category(Progression)] public void ResetAllBackupsInAllStacks() => BackupPrefs.Clear();

    private static Task Speak(string language)
    {
        PlayerPreferences.Language = language;
        return Localization.SetPreferredLanguageAsync(language);
    }
}
