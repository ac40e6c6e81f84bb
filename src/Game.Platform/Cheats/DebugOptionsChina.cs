/*
 * Lets testers change the account, the channels and the language, and clear backups, from the
 * debug console. The settings live in PlayerPreferences, so the properties keep no copy and show
 * what is stored there. The names in the two Buttons attributes have no code here and depend on a
 * listening method, while the public methods do their work themselves.
 */
using System.ComponentModel;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Platform.Texts;

namespace Game.Platform.Cheats;

/// <summary>Settings for testers of the edition with the publisher's login and payments.</summary>
[DebugPage(DebugPages.China)]
[Buttons(China, "BypassChinaLoginVerify")]
[Buttons(Progression, "CompleteTutorial", "CompleteBaseTutorial", "ResetPlayer", "ResetPlayerBackup", "ResetPlayerToken", "RestartGame")]
public sealed partial class DebugOptionsChina
{
    private const string China = "China";
    private const string Progression = "Progression";

    [Dependency] private partial CorvixClient Publisher { get; }

    /// <summary>The user name that the test login accepts. Changing it restarts the game with that account.</summary>
    [Category(China)]
    public string ChangeAccount
    {
        get => PlayerPreferences.CustomLoginUsername;
        set
        {
            // Stored before the logout, so that code which reacts to the logout already reads the
            // new name. Setting the same name logs out as well.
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
        // Written before the switch starts, so the choice is already stored even if the returned
        // task fails.
        PlayerPreferences.Language = language;
        return Localization.SetPreferredLanguageAsync(language);
    }
}
