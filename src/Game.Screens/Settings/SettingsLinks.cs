namespace Game.Screens.Settings;

/// <summary>The web pages that belong to this edition of the game. Where there is none, the game says it itself, or keeps silent.</summary>
public sealed partial class SettingsLinks : DataAsset
{
    [Field] public string PrivacyPolicy { get; private set; } = "";
    [Field] public string TermsOfService { get; private set; } = "";

    /// <summary>Where the state tells who has registered the game.</summary>
    [Field] public string ChinaPolicy { get; private set; } = "";
}
